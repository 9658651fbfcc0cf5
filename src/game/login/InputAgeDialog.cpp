/*
 * Stores the entered number as the player's age if it lies between 1 and 199. Otherwise it shows a
 * tip and stays open.
 */
#include "game/login/InputAgeDialog.h"

#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

#include <charconv>

namespace Dusktide {

void InputAgeDialog::Init(const std::any&) {
    Confirm->Clicked.Add(this, [this] {
        constexpr int oldest = 199;
        const auto refuse = [](const char* key) { TipDialog::Show(TipType::Tip, Words(key)); };
        const std::string& text = AgeInputField->Content;
        int age = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), age);
        // The number must fill the whole text, so 12a is refused, as are empty input and values
        // too large for an int.
        if (error != std::errc() || end != text.data() + text.size())
            return refuse("[InputAgeDialog.InputAge.NotCorrect]");
        if (age < 1 || age > oldest) return refuse("[InputAgeDialog.InputAge.NotInRange]");
        UserData::Instance().PlayerAge = age;
        Dispose();
    });
}

} // namespace Dusktide
