/*
 * Keeps a title as three positions in the user table's word lists and joins the words only when
 * asked, so the text follows the table.
 */
#include "playerdata/UserTitle.h"

#include "framework/debug/Log.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/utility/Random.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/UserDatabase.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

void UserTitle::Random() {
    const auto& words = *ConfigComponent::Get<UserDatabase>();
    const auto draw = [](const auto& list) { return Utility::Random::GetRandom(0, static_cast<int>(list.size())); };
    FirstNameIndex = draw(words.FirstName);
    SecondNameIndex = draw(words.SecondName);
    ThirdNameIndex = draw(words.ThirdName);
}

std::string UserTitle::GetValue() const {
    const auto& words = *ConfigComponent::Get<UserDatabase>();
    const auto* texts = Game::Localization;
    // English needs spaces between the words, and so does a title asked for before there is a
    // localization; in other languages the words are joined directly.
    const char* space = !texts || texts->Language() == Language::English ? " " : "";
    try {
        // at() throws for a position past the end of a list, and for a negative one too, since it
        // turns into a huge unsigned number.
        return words.FirstName.at(FirstNameIndex) + space + words.SecondName.at(SecondNameIndex) + space +
               words.ThirdName.at(ThirdNameIndex);
    } catch (const std::out_of_range&) {
        Log::Warning("A title is made of words that the user table doesn't have; it stays empty.");
        return {};
    }
}

} // namespace Dusktide
