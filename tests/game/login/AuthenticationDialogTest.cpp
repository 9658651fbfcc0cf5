/*
 * Checks which identity card numbers are accepted, by form, province, date and check character.
 */
#include "game/login/AuthenticationDialog.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(AuthenticationDialog, KnowsRealNumbers) {
    // In the first number the digits times their weights add up to 167, which is 2 modulo 11, and
    // to 2 belongs the check character X. The short form has a year of two digits and no check
    // character, so only its other parts can be wrong.
    const struct {
        const char* Number;
        bool IsValid;
        const char* Why;
    } cases[] = {{"11010519491231002x", true, "the check character is ten"},
                 {"11010519491231002X", true, "in either case"},
                 {"110105194912310021", false, "another check character"},
                 {"440308201803010019", true, "a check digit"},
                 {"440308201803010018", false, "another check digit"},
                 {"110105194902310029", false, "30 days in February"},
                 {"19010519491231002X", false, "a province that isn't there"},
                 {"1101051949123x002X", false, "letters between the digits"},
                 {"110105491231002", true, "the short form"},
                 {"110105491331002", false, "a thirteenth month"},
                 {"11010519491231002", false, "a length between the two"},
                 {"", false, "nothing"}};
    for (const auto& [number, isValid, why] : cases)
        EXPECT_EQ(AuthenticationDialog::CheckIDCard(number), isValid) << number << ": " << why;
}

} // namespace
} // namespace Dusktide
