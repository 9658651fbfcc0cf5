/*
 * Checks the pulling game first as bare logic, then through the windows of the home. The logic is
 * driven by hand: Pass feeds it frames of 1/60 second, and AbsorbBtnClick makes a pull and reports
 * its wear and whether it was critical. Progress rises with the attack and falls with pulls. Fixed
 * random seeds make the runs repeatable.
 */
#include "framework/ads/AdsComponent.h"
#include "home/HomeGame.h"
#include "home/ideas/ConceptGameDialog.h"
#include "home/ideas/DrawIdeaFragmentBlanketDialog.h"
#include "home/windows/DrawIdeaBuildingWindow.h"

namespace Dusktide {
namespace {

using Duel = DrawIdeaConceptGameLogic;
// Without attack, progress changes by pulls alone, so their strength can be measured.
constexpr Duel::Setup Weak{.Attack = 0, .Interval = 0.2f};

// Seconds of 60 frames.
void Pass(Duel& duel, float seconds, bool isHeld = false) {
    // Seconds are rounded to whole frames: 0.35 gives 21 and 0.34 gives 20.
    for (int frame = static_cast<int>(std::lround(seconds * 60)); frame > 0; --frame)
        duel.Update(1 / 60.0f, 1 / 60.0f, isHeld);
}
void PassUntil(Duel& duel, ButtonStyle style) {
    while (duel.Style() != style) Pass(duel, 1 / 60.0f);
}

TEST(DrawIdeaGame, BeginsWithTheFirstPullWhichCountsThreeTimes) {
    Duel duel({.Attack = 2}, Random(1));
    Pass(duel, 60);
    EXPECT_EQ(duel.TimeLeft(), 30) << "nothing moves before";
    EXPECT_TRUE(duel.AbsorbBtnClick().IsCritical);
    // Progress is a part of 125 and begins at 100: one attack adds 2, and a pull of 6 counted
    // three times takes 18, which leaves 84.
    EXPECT_FLOAT_EQ(duel.Progress() * 125, 100 + 2 - 18);
    EXPECT_FALSE(duel.CanTap());
    Pass(duel, 0.35f);
    EXPECT_FALSE(duel.AbsorbBtnClick().IsCritical);
}

TEST(DrawIdeaGame, HammeringBreaksTheMachineWhichThenPullsWeakly) {
    Duel duel(Weak, Random(1));
    int wear = 0;
    // Pulls in quick succession wear the machine more and more, here by 37 in all, which leaves 63
    // of 100.
    for (const int expected : {1, 2, 2, 6, 6, 10, 10}) {
        EXPECT_EQ(duel.AbsorbBtnClick().Wear, expected);
        wear += expected;
        Pass(duel, 0.34f);
    }
    EXPECT_EQ(duel.Durable(), 100 - wear);
    // Together with the 0.34 seconds after the last pull this makes a rest of 0.54, and wear
    // starts again at 1.
    Pass(duel, 0.2f);
    EXPECT_EQ(duel.AbsorbBtnClick().Wear, 1) << "a breath is enough";

    // The setup is added to the usual 100, so 1 is left, and the first pull uses it up.
    Duel broken({.Durable = -99}, Random(1));
    broken.AbsorbBtnClick();
    EXPECT_EQ(broken.Style(), ButtonStyle::ZeroDurable);
    Pass(broken, 0.35f);
    // Taken after the pause, so that what the attack did meanwhile doesn't count.
    const float before = broken.Progress();
    broken.AbsorbBtnClick();
    EXPECT_NEAR((before - broken.Progress()) * 125, 6 * 0.75f, 1e-3f);
}

TEST(DrawIdeaGame, APullOnGoldCountsThreeTimesHoweverLongItIsHeld) {
    Duel duel(Weak, Random(1));
    duel.AbsorbBtnClick();
    PassUntil(duel, ButtonStyle::White);
    EXPECT_EQ(duel.CountDown(), 3);
    PassUntil(duel, ButtonStyle::Yellow);
    // The button goes down on gold, and that is what counts: the pull stays critical though gold
    // has long passed when it is let go.
    Pass(duel, 0.05f, true);
    EXPECT_TRUE(duel.IsCritical());
    Pass(duel, 4, true); // through another window
    const float before = duel.Progress();
    EXPECT_TRUE(duel.AbsorbBtnClick().IsCritical);
    // An ordinary pull is 6, so three times that is 18.
    EXPECT_NEAR((before - duel.Progress()) * 125, 18, 1e-3f);

    Pass(duel, 0.35f);
    EXPECT_FALSE(duel.AbsorbBtnClick().IsCritical);
    PassUntil(duel, ButtonStyle::Yellow);
    // Here no frame has seen the button held, so the pull itself must look at the style.
    EXPECT_TRUE(duel.AbsorbBtnClick().IsCritical) << "a tap that is over before the next frame";
    EXPECT_NE(duel.Style(), ButtonStyle::Yellow);
}

TEST(DrawIdeaGame, IsWonAtTheBottomLostAtTheTopAndOverWithTheTime) {
    struct Case {
        Duel::Setup Setup;
        ConceptGameOverAward Award;
        int Least, Most;
    };
    for (const auto& [setup, award, least, most] :
         {Case{{.Attack = 0, .Power = 100}, ConceptGameOverAward::Winner, 30, 60},
          {{.Attack = 60}, ConceptGameOverAward::Loser, 0, 0},
          {Weak, ConceptGameOverAward::TimeOut, 10, 10}}) {
        Duel duel(setup, Random(1));
        duel.AbsorbBtnClick();
        // One second more than a game lasts, so each of the three is over by then.
        Pass(duel, 31);
        EXPECT_EQ(duel.Award(), award);
        const int fragments = duel.RollFragments();
        EXPECT_TRUE(fragments >= least && fragments <= most) << fragments;
    }
    Random random(1);
    std::map<int, int> rolls;
    for (int i = 0; i < 20000; ++i) ++rolls[Duel::RollOfWin(0.96f, 0.03f, random)];
    // 20000 rolls divided by 200 are per cent. The weights add up to 100, and chance moves a share
    // by about 0.3, well within 1.5.
    for (const auto& [fragments, weight] : {std::pair{30, 30}, {40, 20}, {45, 15}, {50, 10}, {60, 25}})
        EXPECT_NEAR(rolls[fragments] / 200.0, weight, 1.5) << fragments;
}

TEST(DrawIdeaBuilding, AGamePaysAndRestsInOneStepUntilTheNextNight) {
    HomeGame game({});
    Game::Ads->RemoveAds(); // a film is offered against the rest, and nobody has to see it
    UserData& player = game.Player();
    player.ConstructionComplete(MotherBaseBuildingType::DrawIdea);
    player.DrawIdeaFragments[DrawIdeaPerson::Girl] = 5;
    player.HasPlayConceptGame = true;
    // Enough power for a single pull to win.
    player.StatValueDic[StatType::DrawIdeaPower] = 100;
    BuildingWindow::Open(MotherBaseBuildingType::DrawIdea);
    ASSERT_TRUE(game.Until([] { return Windows::IsActive<DrawIdeaBuildingWindow>(); }));
    auto& window = *Windows::Active<DrawIdeaBuildingWindow>();
    window.DrawideaButton->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<DrawIdeaFragmentBlanketDialog>(); }));
    game.Opened<DrawIdeaFragmentBlanketDialog>()->Cards->Find<Button>("Girl/Start")->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<ConceptGameDialog>(); }));

    game.Opened<ConceptGameDialog>()->GameButton->OnClick.Raise();
    game.Frames(3);
    const auto saved = game.Saved();
    // The 5 from before and at least 30 for a win. It is read from the save, as is the rest below,
    // so neither can be stored without the other.
    EXPECT_GE(saved->DrawIdeaFragments[DrawIdeaPerson::Girl], 35);
    EXPECT_FALSE(saved->UserWorld.IsDrawIdeaCDEnd);
    EXPECT_FALSE(window.DrawideaButton->Interactable);
    EXPECT_TRUE(window.ResetCdButton->Owner().IsActive());
    // A day later the rest is over.
    player.UserWorld.ModifyDateTime(TimeSpan::Days(1));
    EXPECT_TRUE(player.UserWorld.IsDrawIdeaCDEnd);
}

} // namespace
} // namespace Dusktide
