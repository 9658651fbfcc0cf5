/*
 * Checks the team window, where zombies are put into the places of a team, and the profile dialog,
 * where a zombie gains levels, experience and skins. Gestures on cards and places are played as
 * pointer events, while buttons are invoked directly. The tests then read the player's data, the
 * save and the battle's HUD. A team is six zombie ids in order of place, with -1 for a free one.
 */
#include "engine/ui/InputField.h"
#include "framework/localization/LocalizationComponent.h"
#include "home/HomeGame.h"
#include "home/team/EditTeamWindow.h"
#include "home/team/UnitProfileDialog.h"
#include "home/team/ZombieUpGradeShowDialog.h"
#include "levels/hud/Main.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/units/UnitDatabase.h"
#include "ui/TipDialog.h"

namespace Dusktide {
namespace {

constexpr int Zombie = 10000, Miner = 10001, Mudman = 10005;

struct TeamGame : HomeGame {
    TeamGame() : HomeGame({}) {
        Player().UnlockZombie(Miner);
        Player().UnlockZombie(Mudman);
    }
    static EditTeamWindow& Open() {
        Windows::OpenWindowsAsync<EditTeamWindow>();
        EXPECT_TRUE(Until([] { return Windows::IsActive<EditTeamWindow>(); }));
        return *Windows::Active<EditTeamWindow>();
    }
    // Searches the cards of the open window. A missing card ends the test with an exception that
    // names the id, as there is nothing a reference could point to.
    static UnitProfileItem& Card(int id) {
        for (auto* card : Windows::Active<EditTeamWindow>()->Owner().GetAllInChildren<UnitProfileItem>())
            if (card->UnitDataConfig->UnitId == id) return *card;
        throw std::runtime_error("no card of " + std::to_string(id));
    }
    // Plays a whole drag. Drop comes before EndDrag, so the place hears of the card while it is
    // still carried. The movement is vertical; a sideways one turns the page, as a test below
    // plays it.
    static void Drag(int id, int slot) {
        PointerEvent event;
        event.Dragged = &Card(id).Owner();
        event.Position = {0, -100};
        EventSystem::Deliver(event.Dragged.Get(), PointerEventKind::BeginDrag, event);
        auto& place = Windows::Active<EditTeamWindow>()->UnitSlots[static_cast<size_t>(slot)]->Owner();
        EventSystem::Deliver(&place, PointerEventKind::Drop, event);
        EventSystem::Deliver(event.Dragged.Get(), PointerEventKind::EndDrag, event);
    }
    UnitProfileDialog& Profile(int id) {
        Dialog::OpenDialog<UnitProfileDialog>(id);
        EXPECT_TRUE(Until([&] { return Opened<UnitProfileDialog>(); }));
        return *Opened<UnitProfileDialog>();
    }
    // Proves that a tip was shown, then presses its first button. The two frames let it go, so
    // that the next call does not find the same tip.
    void CloseTip() {
        ASSERT_TRUE(Until([&] { return Opened<TipDialog>(); }));
        Opened<TipDialog>()->BtnGroup->GetInChildren<Button>()->Invoke();
        Frames(2);
    }
};

TEST(EditTeamWindow, AZombieStandsInOnePlaceAtMost) {
    TeamGame game;
    const auto& team = game.Player().Teams[0].UnitIds;
    const EditTeamWindow& window = game.Open();
    game.Drag(Miner, 0);
    EXPECT_EQ(team, (std::vector{Miner, -1, -1, -1, -1, -1})) << "takes the place of who was there";
    game.Drag(Miner, 3);
    EXPECT_EQ(team[3], -1) << "is in the team already";
    game.Drag(Zombie, 3);
    // Switching off the toggle of a place sends its zombie away, and his card must lose its mark
    // too.
    window.UnitSlots[0]->Toggle->SetOn(false);
    EXPECT_EQ(team, (std::vector{-1, -1, -1, Zombie, -1, -1}));
    EXPECT_FALSE(game.Card(Miner).Selected->IsActive());

    // One finger carries him, another one calls him.
    PointerEvent drag, tap;
    drag.Dragged = &game.Card(Miner).Owner();
    drag.Position = {0, -100};
    EventSystem::Deliver(drag.Dragged.Get(), PointerEventKind::BeginDrag, drag);
    // Mudman is free as well and may be called first, so places are tapped in turn until Miner is
    // in the team.
    for (size_t slot = 0; std::ranges::count(team, Miner) == 0; ++slot)
        EventSystem::Deliver(&window.UnitSlots[slot]->Owner(), PointerEventKind::Click, tap);
    // The tap has placed Miner meanwhile, so the drop that ends his drag must not place him a
    // second time.
    EventSystem::Deliver(&window.UnitSlots[5]->Owner(), PointerEventKind::Drop, drag);
    EXPECT_EQ(std::ranges::count(team, Miner), 1);
}

TEST(EditTeamWindow, CallsATeamByItsNumberUntilThePlayerHasNamedIt) {
    TeamGame game;
    const EditTeamWindow& window = game.Open();
    auto& field = *window.TeamToggles[0]->Owner().Find<InputField>("InputField");
    // Ending the input unchanged must not turn the default into a name of the team's own, or it
    // would not follow the change of language below.
    field.Ended.Raise(field.Content);
    bool isChanged = false;
    Game::Localization->ChangeLanguage(KorvaneFramework::Runtime::Language::ChineseSimplified, nullptr,
                                       [&] { isChanged = true; });
    ASSERT_TRUE(game.Until([&] { return isChanged; }));
    EXPECT_EQ(field.Content, "尸群1");
    field.Ended.Raise("Grue");
    EXPECT_EQ(field.Content, "Grue");
    // If nothing was saved, the empty name below fails the comparison instead of a null being
    // read.
    const SavedPlayer saved = PlayerSave::LoadUserData(game.Player().PlayerId);
    EXPECT_EQ(saved ? saved->Teams[0].Name : "", "Grue") << "if the game is closed now";
    // Blanks count as no name and bring the numbered default back.
    field.Ended.Raise("  ");
    EXPECT_EQ(field.Content, "尸群1");
}

TEST(EditTeamWindow, ATapOnAFreePlaceCallsWhoHasNone) {
    TeamGame game;
    // Miner is no longer new, so Mudman goes before him: place 2 gets Mudman, place 4 gets Miner,
    // and at place 5 nobody is left, so it stays -1.
    game.Player().ZombieDetailDic[Miner].IsNew = false;
    const auto& team = game.Player().Teams[0].UnitIds;
    const EditTeamWindow& window = game.Open();
    const auto tap = [&](size_t slot) {
        PointerEvent event;
        EventSystem::Deliver(&window.UnitSlots[slot]->Owner(), PointerEventKind::Click, event);
    };
    for (const size_t slot : {2, 0, 4, 5}) tap(slot);
    EXPECT_EQ(team, (std::vector{Zombie, -1, Mudman, -1, Miner, -1})) << "the new one first, and nobody twice";
}

TEST(EditTeamWindow, KeepsEachTeamWhenThePlayerGoesOn) {
    TeamGame game;
    game.Open();
    game.Drag(Mudman, 1);
    // Going to another team must save the first one, and the next drag must change Teams[1] alone.
    Windows::Active<EditTeamWindow>()->TeamToggles[1]->SetOn(true);
    const auto saved = game.Saved();
    EXPECT_EQ(saved->Teams[0].UnitIds[1], Mudman);
    game.Drag(Zombie, 5);
    EXPECT_EQ(game.Player().Teams[1].UnitIds, (std::vector{-1, -1, -1, -1, -1, Zombie}));

    // Opened again while it slides out, it is a window that lives.
    Windows::CloseWindows<EditTeamWindow>();
    // Two frames are too few for the closing to finish. Opening must call it off, so the window is
    // still active 15 frames later.
    game.Frames(2);
    game.Open();
    game.Frames(15);
    ASSERT_TRUE(Windows::IsActive<EditTeamWindow>());
    game.Drag(Mudman, 4);
    Windows::CloseWindows<EditTeamWindow>();
    game.Frames(15);
    const auto& slots = Game::MainHUD->Slots;
    EXPECT_EQ(slots[5]->UnitId, Zombie) << "fights with the team that was chosen last";
    // Places 4 and 5 are taken, and the lower of them becomes the selected slot in the battle.
    EXPECT_EQ(Main::SelectUnitSlot, slots[4]);
    EXPECT_TRUE(slots[4]->Toggle->IsOn && !slots[5]->Toggle->IsOn) << "only whom a tap summons is marked";
}

TEST(EditTeamWindow, ShowsNineZombiesAPage) {
    TeamGame game;
    // With Zombie, Miner and Mudman these seven make ten: nine on the first page and one on the
    // second, which has index 1.
    for (const int id : {10002, 10003, 10004, 10006, 10007, 10008, 10009}) game.Player().UnlockZombie(id);
    EditTeamWindow& window = game.Open();
    EXPECT_EQ(window.UnitScrollView->Count(), 2);
    EXPECT_EQ(window.Pages->Children().size(), 2);
    window.UnitScrollView->JumpTo(1);
    game.Frames(2);
    EXPECT_EQ(window.Owner().GetAllInChildren<UnitProfileItem>().size(), 1u);
}

TEST(EditTeamWindow, OpensNoProfileForAFingerThatTurnsThePage) {
    using enum PointerEventKind;
    TeamGame game;
    game.Open();
    PointerEvent swipe;
    swipe.Dragged = &game.Card(Zombie).Owner();
    swipe.Position = {-100, 0};
    // The finger lets go over the card it began on, so a Click comes before EndDrag. As a drag is
    // under way, it must not open the profile.
    for (const PointerEventKind kind : {BeginDrag, Click, EndDrag}) // the page took the card along
        EventSystem::Deliver(swipe.Dragged.Get(), kind, swipe);
    game.Frames(5);
    EXPECT_FALSE(game.Opened<UnitProfileDialog>());
}

TEST(UnitProfile, ALevelTakesItsExactPriceAndIsSavedAtOnce) {
    TeamGame game;
    UserData& player = game.Player();
    ZombieDetailData& zombie = *player.GetZombieDetailData(Mudman);
    zombie.Level = 4;
    player.SetCurrencyValue(CurrencyType::Inspiration, 4);
    player.SetCurrencyValue(CurrencyType::Stardust, 9);
    player.StatValueDic[StatType::ZombieMaxLevel] = 4;
    const auto& levelUp = *game.Profile(Mudman).UpgradePanel->Find<Button>("Button");

    // Three reasons for a refusal are met and removed in turn: experience, the level limit of 4,
    // and stardust, of which 9 are there and 10 are needed.
    levelUp.Owner().Get<Button>()->Invoke();
    game.CloseTip(); // it lacks experience
    zombie.AddExp(100000);
    levelUp.Owner().Get<Button>()->Invoke();
    game.CloseTip(); // nobody may be so good yet
    player.StatValueDic[StatType::ZombieMaxLevel] = 10;
    levelUp.Owner().Get<Button>()->Invoke();
    game.CloseTip(); // a bit of stardust is missing
    // There was enough inspiration, but a price that cannot be paid in full must take nothing.
    EXPECT_EQ(zombie.Level, 4);
    EXPECT_EQ(player.GetCurrencyValue(CurrencyType::Inspiration), 4);

    player.AddCurrency(CurrencyType::Stardust, 1);
    // The first tap pays 4 inspiration and 10 stardust for level 5 and leaves 0 of both. The
    // second must neither buy nor bring up a tip.
    for (int tap = 0; tap < 2; ++tap) levelUp.Owner().Get<Button>()->Invoke();
    const auto saved = game.Saved();
    EXPECT_EQ(saved->ZombieDetailDic.at(Mudman).Level, 5);
    EXPECT_EQ(saved->GetCurrencyValue(CurrencyType::Inspiration), 0);
    EXPECT_EQ(saved->GetCurrencyValue(CurrencyType::Stardust), 0);
    EXPECT_TRUE(saved->IsZombieSkinUnLock(Mudman, 1)) << "came with level 5";
    ASSERT_TRUE(game.Until([&] { return game.Opened<ZombieUpGradeShowDialog>(); }));
    game.Frames(120);
    EXPECT_FALSE(game.Opened<TipDialog>()) << "the second half of a double tap is refused over the feast";
    game.Opened<ZombieUpGradeShowDialog>()->Owner().Find<Button>("GetNewSkinPanel/EnterBtn")->Invoke();
    EXPECT_TRUE(game.Until([&] { return !game.Opened<ZombieUpGradeShowDialog>(); }));
}

TEST(UnitProfile, WhoComesAlongWithAZombieChangesInItsWardrobe) {
    constexpr int runner = 10010, brute = 10011, sundayBest = 1, beach = 2;
    TeamGame game;
    UserData& player = game.Player();
    player.UnLockZombieSkin(runner, beach);
    const Object& wardrobe = *game.Profile(Zombie).SkinPanel;
    const auto* name = wardrobe.Find<Text>("Name");
    // The loop steps right until the wanted skin is shown or the button disappears at the end. The
    // choice must be stored for runner and leave Zombie's own skin at 0.
    const auto* next = wardrobe.Find("RightBtn");
    while (next->IsActive() && name->Content != "Runner · Beach") next->Get<Button>()->Invoke();
    wardrobe.Find<Button>("EnterBtn")->Invoke();
    const auto saved = game.Saved();
    EXPECT_EQ(saved->ZombiesSkinDataDic.at(runner).UsingSkinId, beach);
    EXPECT_EQ(saved->ZombiesSkinDataDic.at(Zombie).UsingSkinId, 0);

    // The level is raised on Zombie, yet the update must unlock the skin of brute, who comes along
    // with him.
    player.GetZombieDetailData(Zombie)->Level = 5;
    player.IncrementalUpdateSkinData();
    EXPECT_TRUE(player.IsZombieSkinUnLock(brute, sundayBest)) << "grows with the zombie";
}

TEST(UnitProfile, ABottleIsOpenedOnlyForWhoCanLearn) {
    TeamGame game;
    UserData& player = game.Player();
    ZombieDetailData& zombie = *player.GetZombieDetailData(Mudman);
    zombie.Level = 1;
    player.ClaimItem(Constant::ExpBottleId, 2);
    auto* bottle = game.Profile(Mudman).UpgradePanel->Find<Button>("ExpProgress/AddExp");
    bottle->Invoke();
    game.CloseTip();
    EXPECT_GT(zombie.CurrentExp, 0);
    EXPECT_EQ(player.GetItemCount(Constant::ExpBottleId), 1);
    // With this much experience he can take no more, so the bottle must be refused and kept.
    zombie.AddExp(100000);
    bottle->Invoke();
    game.CloseTip();
    EXPECT_EQ(player.GetItemCount(Constant::ExpBottleId), 1);
    zombie.Level = 10; // the last
    // Emptied, so that the last level is the reason for the refusal and not a full measure of
    // experience.
    zombie.CurrentExp = 0;
    bottle->Invoke();
    game.CloseTip();
    EXPECT_EQ(player.GetItemCount(Constant::ExpBottleId), 1);
}

} // namespace
} // namespace Dusktide
