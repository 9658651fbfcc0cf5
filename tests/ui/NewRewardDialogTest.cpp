/*
 * Opens two announcements back to back and checks that the second comes only once the first is
 * disposed; both are found as NewRewardDialog, though the second is opened as NewSkinDialog.
 */
#include "ui/announcements/NewRewardDialog.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(NewRewardDialog, ShowsWhatItIsToldOneAfterTheOther) {
    LevelGame game;
    Dialog::OpenDialog<NewRewardDialog>(NewRewardDialog::Data{nullptr, 2, "Ten coins", "In a jar."});
    Dialog::OpenDialog<NewSkinDialog>(NewSkinDialog::Data{nullptr, 1, "Sunday best", "Nearly clean."});
    // Searched anew at each call, since the first card is gone when the second is checked.
    const auto card = [] { return FindInScene<NewRewardDialog>(); };
    ASSERT_TRUE(game.Until(card));
    EXPECT_EQ(card()->Owner().Find<Text>("Dialog/Name")->Content, "Ten coins");
    // The 2 given in Data is the scale of the icon.
    EXPECT_EQ(card()->Owner().Find("Dialog/Icon")->LocalScale.X, 2);
    EXPECT_FALSE(CanvasGroup::AllowsInteraction(*card()->Owner().Find("Dialog/Continue"))) << "nobody closes it unread";
    card()->Dispose();
    game.Frames(2);
    ASSERT_TRUE(game.Until(card));
    EXPECT_EQ(card()->Owner().Find<Text>("Dialog/Name")->Content, "Sunday best");
}

} // namespace
} // namespace Dusktide
