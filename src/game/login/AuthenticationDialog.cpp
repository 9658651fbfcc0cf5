/*
 * Checks an identity number by its form and, on one channel, also the age that follows from it,
 * then notes the success in the settings. CheckIDCard and CheckAge both get the birthday from
 * BirthdayIn. A malformed number leaves the dialog open for another try, while a refused age
 * closes it just as success does.
 */
#include "game/login/AuthenticationDialog.h"

#include "engine/core/Format.h"
#include "framework/build/ChannelSetting.h"
#include "framework/net/ServerComponent.h"
#include "framework/storage/SettingComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

#include <algorithm>

namespace Dusktide {

namespace {

constexpr size_t LongForm = 18, ShortForm = 15;

// In the short form the year has two digits; nobody who has one was born after 1999.
std::optional<DateTime> BirthdayIn(std::string_view idNumber) {
    // The digits 900307 of a short number become 19900307, the shape that a long number has
    // already, and are parsed as 1990-03-07.
    const std::string date = idNumber.size() == LongForm    ? std::string(idNumber.substr(6, 8))
                             : idNumber.size() == ShortForm ? "19" + std::string(idNumber.substr(6, 6))
                                                            : "";
    if (date.empty()) return {};
    return DateTime::Parse(Format("{0}-{1}-{2}", date.substr(0, 4), date.substr(4, 2), date.substr(6)));
}

bool IsProvince(std::string_view code) {
    constexpr std::string_view provinces = "11 12 13 14 15 21 22 23 31 32 33 34 35 36 37 41 42 43 44 45 46 50 51 52 53 "
                                           "54 61 62 63 64 65 71 81 82 91";
    // Relies on getting two digits: a digit and a space would match across two entries.
    // CheckIDCard tests for digits first.
    return provinces.find(code) != provinces.npos;
}

char CheckCharacter(std::string_view digits) { // ISO 7064 MOD 11-2
    // The sum stays between 0 and 10 and so picks one of the eleven characters. For the digits 11
    // it goes from 0 to 2 to 6, which gives 6.
    int sum = 0;
    for (const char digit : digits) sum = (sum + digit - '0') * 2 % 11;
    return "10x98765432"[sum];
}

} // namespace

bool AuthenticationDialog::CheckIDCard(std::string_view idNumber) {
    if (idNumber.size() != LongForm && idNumber.size() != ShortForm) return false;
    // Of a long number the first 17 characters must be digits, as the last may be an x; of a short
    // one all 15.
    const std::string_view digits = idNumber.substr(0, std::min(idNumber.size(), LongForm - 1));
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    if (!std::ranges::all_of(digits, isDigit) || !IsProvince(digits.substr(0, 2)) || !BirthdayIn(idNumber))
        return false;
    if (idNumber.size() == ShortForm) return true;
    const char last = idNumber.back() == 'X' ? 'x' : idNumber.back();
    return last == CheckCharacter(digits);
}

bool AuthenticationDialog::CheckAge(std::string_view idNumber) {
    constexpr int grownUp = 18;
    const auto birthday = BirthdayIn(idNumber);
    // The time comes from the server component, not from the device's clock. Only years are
    // subtracted: born in December 2000, one passes from January 2018 on.
    return birthday && Game::Server->NetworkTime().Year() - birthday->Year() >= grownUp;
}

void AuthenticationDialog::Init(const std::any&) {
    CancelBtn->Clicked.Add(this, [this] { Dispose(); });
    EnterBtn->Clicked.Add(this, [this] { Submit(); });
}

void AuthenticationDialog::Submit() {
    const auto tell = [](const char* key) { TipDialog::Show(TipType::Tip, Words(key)); };
    const std::string idNumber = IdCardInput->Content;
    if (!CheckIDCard(idNumber)) return tell("[AuthenticationDialog.IdIsIllegal]");
    const bool asksForAge = KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name == "ZizEruDavuZor";
    const bool isAllowed = !asksForAge || CheckAge(idNumber);
    if (isAllowed) {
        Game::Setting->SetBool("Setting.IsAuthenticationSuccess", true);
        Game::Setting->Save();
    }
    tell(isAllowed ? "[AuthenticationDialog.IdIsLegal]" : "[AuthenticationDialog.AgeIsIllegal]");
    Dispose();
}

} // namespace Dusktide
