/*
 * Checks the research panel, where fragments first begin a person's research and then pay for
 * awards. The fixture completes two buildings, gives Girl and Witch five fragments each and opens
 * the panel. The tests press its buttons and compare the player's data and the save.
 */
#include "home/HomeGame.h"
#include "home/research/UpgradeResearchFragmentItem.h"
#include "home/windows/UpgradeZombieBuildingWindow.h"

namespace Dusktide {
namespace {

using enum DrawIdeaPerson;

struct ResearchGame : HomeGame {
    ResearchGame() : HomeGame({}) {
        for (const auto building : {MotherBaseBuildingType::UpgradeZombie, MotherBaseBuildingType::DrawIdea})
            Player().ConstructionComplete(building);
        for (const DrawIdeaPerson person : {Girl, Witch}) Player().DrawIdeaFragments[person] = 5;
        BuildingWindow::Open(MotherBaseBuildingType::UpgradeZombie);
        EXPECT_TRUE(Until([] { return Windows::IsActive<UpgradeZombieBuildingWindow>(); }));
        Window().ResearchCenterBtn->Invoke();
    }
    static UpgradeZombieBuildingWindow& Window() { return *Windows::Active<UpgradeZombieBuildingWindow>(); }
    static void Tap(DrawIdeaPerson person) {
        Window().Research->ResearchSouls[static_cast<size_t>(person)]->Get<Button>()->Invoke();
    }
    static UpgradeResearchFragmentItem& Row(const char* award) {
        return *Window().Research->ScrollContent->Find(award)->Get<UpgradeResearchFragmentItem>();
    }
};

TEST(Research, BeginsWithOnePersonAfterTheOtherForFiveFragments) {
    const ResearchGame game;
    UserData& player = game.Player();
    game.Tap(Witch);
    EXPECT_EQ(player.DrawIdeaFragments[Witch], 5) << "it is the girl's turn";
    EXPECT_EQ(game.Window().Research->Hint->Content, "The Girl comes first.");
    game.Tap(Girl);
    EXPECT_EQ(player.DrawIdeaFragments[Girl], 0);
    game.Tap(Witch);
    EXPECT_EQ(player.DrawIdeaFragments[Witch], 5) << "somebody is still thinking";
    const auto saved = game.Saved();
    EXPECT_TRUE(saved->SoulResearchs[Girl].IsUnLock);
    // Girl's research and the turn of Witch are saved before the wait below is over, so closing
    // the game meanwhile loses neither.
    EXPECT_EQ(saved->CurrentUnLockDrawPerson, Witch) << "also when the game ends meanwhile";
    // Long enough for the thinking to end; until then a tap on Witch is refused and costs nothing.
    game.Frames(70);
    game.Tap(Witch);
    EXPECT_TRUE(player.SoulResearchs[Witch].IsUnLock);
}

TEST(Research, TheLastFragmentGrantsTheAwardOnce) {
    const ResearchGame game;
    UserData& player = game.Player();
    player.SoulResearchs[Girl] = {true, {{}, {299, false}}}; // the table has more by now
    player.DrawIdeaFragments[Girl] = 2;
    game.Window().Research->UpdateResearchData();
    // Row 1 stands at 299, one fragment short of its award.
    UpgradeResearchFragmentItem& row = game.Row("1");
    constexpr int cook = 10008;
    EXPECT_FALSE(player.HasUnlockZombie(cook));
    // The presses go on after the award. One of them counts, so the fragments fall from 2 to 1 and
    // not to 0.
    for (int press = 0; press < 3; ++press) row.ResearchBtn->OnPress.Raise();
    EXPECT_TRUE(player.HasUnlockZombie(cook));
    EXPECT_EQ(player.DrawIdeaFragments[Girl], 1);
    EXPECT_FALSE(row.ResearchBtn->Owner().IsActive());
    // One fragment is left: the first press raises row 0 to 1, and the other two find nothing to
    // spend.
    for (int press = 0; press < 3; ++press) game.Row("0").ResearchBtn->OnPress.Raise();
    EXPECT_EQ(player.DrawIdeaFragments[Girl], 0);
    EXPECT_EQ(player.SoulResearchs[Girl].researchDatas[0].ResearchValue, 1);
}

} // namespace
} // namespace Dusktide
