/*
 * Checks home as the player finds it: ruins and building sites, construction, the people who speak
 * there, signs, and the windows that raise buildings. Each test starts from a HomeGame with chosen
 * areas, changes the player's data and then acts through a site, a person, a button or a raw
 * touch. Home is built from that data in Enter, so several tests complete a building and call
 * Enter again before they look at the yard. StoryLock ties the parts together: construction,
 * dialogs and talks hold it, and the tests check that it is released.
 */
#include "battle/map/Map.h"
#include "engine/app/Elements.h"
#include "engine/draw/Camera.h"
#include "framework/localization/LocalizationComponent.h"
#include "home/BulidingDataDialog.h"
#include "home/HomeGame.h"
#include "home/HomeMenu.h"
#include "home/NewBuildingDialog.h"
#include "home/SitePointer.h"
#include "home/items/SelectUpgradeBuildingDialog.h"
#include "home/people/MotherBaseFreePerson.h"
#include "home/windows/BuildingWindow.h"
#include "home/windows/UpgradeItem.h"
#include "levels/hud/Main.h"
#include "levels/touch/SpawnQuad.h"
#include "story/flowchart/Flowchart.h"
#include "tables/ConfigComponent.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/announcements/NewUpgradeEffectDialog.h"

namespace Dusktide {
namespace {

using enum MotherBaseAreaSwitchType;
constexpr auto Blood = MotherBaseBuildingType::Blood, Brain = MotherBaseBuildingType::Brain;

TEST(MotherBase, AnAreaIsARuinUntilItBelongsToThePlayer) {
    const HomeGame game({LeaderBuilding, BloodBuilding});
    const Object& home = MotherBaseController::Current()->Owner();
    // Asks for the whole hierarchy, since a part that is active itself is still hidden when a
    // parent is switched off.
    const auto isShown = [&](const char* path) { return home.Find(path)->IsActiveInHierarchy(); };
    EXPECT_TRUE(isShown("Yard/Blood/Site") && !isShown("Yard/Blood/Ruin") && !isShown("Yard/Blood/Building"));
    EXPECT_TRUE(isShown("Yard/Brain/Ruin") && !isShown("Yard/Brain/Site"));
    // EnableArea changes the player's data, and RefreshMotherBase carries the change over to the
    // yard that already stands.
    game.Player().EnableArea(BrainBuilding);
    MotherBaseController::Current()->RefreshMotherBase();
    EXPECT_TRUE(isShown("Yard/Brain/Site") && !isShown("Yard/Brain/Ruin"));
}

// The pier alone reaches into the sea.
TEST(MotherBase, StandsOnDryLandOnTheIslandToo) {
    const HomeGame game({});
    // The chapter decides where home stands, and Enter has to run again for the move to take
    // place.
    game.Player().CurrentChapterIndex = 3;
    game.Enter();
    const Object& home = MotherBaseController::Current()->Owner();
    const auto& map = *home.Get<Map>()->MapData;
    int standing = 0;
    for (const auto& thing : home.Find("Yard")->Children()) {
        const bool isBuilding = thing->Get<AreaSwitch>() != nullptr;
        // Leaves out the pier and whatever has neither an AreaSwitch nor an Image, as such things
        // have no foot to test.
        if (thing->Name == "BlackMarket" || (!isBuilding && !thing->Get<Image>())) continue;
        const float half = isBuilding ? 4 : 1; // of its foot
        // Tests the ground at both ends of the foot. A building at x = 10 is checked at 6 and 14,
        // any other thing at 9 and 11. The map marks the sea with '~'.
        for (const float side : {-half, half}) {
            const Float3 foot = thing->WorldPosition() + Float3{side, 0, 0};
            EXPECT_NE(map.GroundAt(map.Grid.GetXY(foot)), '~') << thing->Name << " at " << foot.X << ", " << foot.Y;
        }
        ++standing;
    }
    // Keeps the test from passing because the loop skipped everything.
    EXPECT_GT(standing, 10);
}

TEST(MotherBase, ABuildingIsPaidOnceAndAnnouncedWheneverThePlayerComesBack) {
    HomeGame game({BrainBuilding});
    UserData& player = game.Player();
    constexpr int blueprint = 4;
    player.SetCurrencyValue(CurrencyType::Money, 600);
    // One short of the price of 30. Money and the blueprint suffice from the start, so the first
    // refusal is due to this alone.
    player.SetCurrencyValue(CurrencyType::BiologicalMaterial, 29);
    player.ClaimItem(blueprint, 1);

    MotherBaseEmptyBuilding* site = game.Site(Brain);
    EXPECT_FALSE(site->TryConstruct()) << "a bit of tissue is missing";
    EXPECT_TRUE(site->Board->IsActive()) << "a refusal changes nothing";
    player.AddCurrency(CurrencyType::BiologicalMaterial, 1);
    EXPECT_TRUE(site->TryConstruct());
    // A second attempt while the building goes up must be refused. The amounts below show that the
    // price was taken once: 600 - 600 = 0, and the blueprint is used up.
    EXPECT_FALSE(site->TryConstruct());
    EXPECT_EQ(player.GetCurrencyValue(CurrencyType::Money), 0);
    EXPECT_EQ(player.GetItemCount(blueprint), 0);
    game.Frames(30);
    EXPECT_TRUE(StoryLock::Holds(StoryLock::Buildings));

    // The game ends while it is built.
    player.MotherBaseBuildingLevelDic.clear();
    // The levels in memory were cleared just before, so what home shows after Enter has to come
    // from the saved copy. From here on the test asks game.Player() and no longer uses the
    // reference it took before loading.
    UserData::Load(game.Saved());
    game.Enter();
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Buildings));
    // No site is left, so the building that was paid for counts as finished although the game
    // ended during the work.
    EXPECT_FALSE(game.Site(Brain));
    ASSERT_TRUE(game.Until([&] { return game.Opened<NewBuildingDialog>(); }));
    game.Frames(45);
    game.Opened<NewBuildingDialog>()->Owner().Find<Button>("Dialog/Continue")->Invoke();
    game.Frames(5);
    // The announcement is settled by Continue. An entry left here would bring the dialog up again
    // at the next return.
    EXPECT_TRUE(game.Player().UnannouncedBuildings.empty());
}

TEST(MotherBase, ThePierPromisesNoShipWhileItIsBuilt) {
    HomeGame game({MotherBaseAreaSwitchType::BlackMarket});
    MotherBaseEmptyBuilding* site = game.Site(MotherBaseBuildingType::BlackMarket);
    constexpr int blueprint = 7;
    game.Player().ClaimItem(blueprint, 1);
    // Supplies the materials that are missing. The blueprint is claimed separately above.
    site->MaterialsSupplement();
    ASSERT_TRUE(site->TryConstruct());
    game.Frames(2);
    const Object& sign = *site->Building->Owner().Find("Sign");
    // The pier is already visible during the work and only its sign is held back. Once the sign
    // appears, IsInWork must be false.
    EXPECT_TRUE(site->Building->Owner().IsActive() && !sign.IsActive());
    EXPECT_TRUE(game.Until([&] { return sign.IsActive(); }));
    EXPECT_FALSE(site->Building->IsInWork);
}

TEST(MotherBase, ATapOnTheSiteShowsWhatIsMissing) {
    HomeGame game({BloodBuilding});
    game.Player().SetCurrencyValue(CurrencyType::Money, 149);
    game.Site(Blood)->Tap();
    ASSERT_TRUE(game.Until([&] { return game.Opened<BulidingDataDialog>(); }));
    EXPECT_FALSE(game.Opened<BulidingDataDialog>()->ConstructBtn->Interactable);
    EXPECT_TRUE(game.Opened<BulidingDataDialog>()->Tip->IsActive());
    game.Opened<BulidingDataDialog>()->Dispose();
    game.Frames(30);
    // Closing the dialog must give the HUD back, or the player could do nothing more at home.
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
    game.Site(Blood)->MaterialsSupplement();
    EXPECT_TRUE(game.Site(Blood)->TryConstruct());
}

TEST(MotherBase, ANewSiteOutOfSightIsPointedAt) {
    HomeGame game({BrainBuilding});
    const auto& pointer = *Game::MainHUD->Owner().GetInChildren<SitePointer>();
    ASSERT_TRUE(pointer.Sign->Owner().IsActive());
    pointer.Sign->Invoke();
    // The sign leads the view to the site, which takes some frames. It hides once the site is in
    // sight.
    game.Frames(60);
    EXPECT_FALSE(pointer.Sign->Owner().IsActive()) << "the player has been led there";
}

TEST(MotherBase, SomebodySaysEachThingOnce) {
    HomeGame game({});
    UserData& player = game.Player();
    const MotherBaseFreePersonData record{10000, {1, 2, 0}, 1, ChatPersonStyle::Zombie, false, {"ZombieMoon"}};
    // The reference points into the player's own dictionary, so the checks below see what the talk
    // writes back to the data that is saved.
    auto& person = player.MotherBaseFreePersonChatDic.try_emplace(10000, record).first->second;
    MotherBaseController::Current()->AddFreePerson(person);
    game.Frames(2);
    auto* zombie = MotherBaseController::Current()->Owner().GetInChildren<MotherBaseFreePerson>();
    ASSERT_TRUE(zombie);
    EXPECT_TRUE(zombie->CanChatTip->IsActive());
    Object* bubble = zombie->CanChatTip->Find("Mark");
    const Float2 place = Camera::Main()->WorldToScreen(bubble->WorldPosition());
    // Asks the EventSystem what lies under the mark's place on the screen. The bubble must be
    // among it, or a touch there would miss.
    EXPECT_TRUE(std::ranges::count(EventSystem::ObjectsAt(place), bubble)) << "it is what a finger goes for";
    zombie->Tap();
    // The finished chat is taken out of Guids. With the list empty the bubble goes and there is
    // nothing to repeat.
    EXPECT_TRUE(game.Until([&] { return person.HasChatting && person.Guids.empty(); }));
    EXPECT_FALSE(zombie->CanChatTip->IsActive());
}

TEST(MotherBase, OneSpeaksAfterTheOtherAndNobodyToWhoLeaves) {
    HomeGame game({});
    for (const auto& [unit, chat] : {std::pair(10000, "ZombieMoon"), std::pair(74, "JoeFish")}) {
        const MotherBaseFreePersonData record{unit, {1, 2, 0}, 1, ChatPersonStyle::Zombie, false, {chat}};
        MotherBaseController::Current()->AddFreePerson(
            game.Player().MotherBaseFreePersonChatDic.try_emplace(unit, record).first->second);
    }
    game.Frames(2);
    const auto people = MotherBaseController::Current()->Owner().GetAllInChildren<MotherBaseFreePerson>();
    Button& map = *FindInScene<HomeMenu>()->LevelMapButton;
    EXPECT_TRUE(map.IsInteractable());
    {
        // While another story holds the lock, a tap must neither start the chat nor use it up. The
        // lock ends with this block.
        const StoryLock call;
        people[0]->Tap();
        EXPECT_TRUE(people[0]->CanChatTip->IsActive()) << "two would speak at once";
    }
    // No frame passes between the two taps, so the first person must take the lock at once for the
    // second tap to be turned away.
    for (MotherBaseFreePerson* person : people) person->Tap(); // with two fingers
    EXPECT_FALSE(people[0]->CanChatTip->IsActive());
    EXPECT_TRUE(people[1]->CanChatTip->IsActive());
    EXPECT_FALSE(map.IsInteractable()) << "he would speak there, beside whoever waits";

    // The map button works again when the first talk is over. Once it has been pressed the player
    // is leaving, and the second person must keep his chat for later.
    game.Until([&] { return map.IsInteractable(); });
    map.Invoke();
    people[1]->Tap();
    EXPECT_TRUE(people[1]->CanChatTip->IsActive());
}

TEST(MotherBase, NobodyStopsInTheFire) {
    HomeGame game({});
    const MotherBaseFreePersonData record{10000, {0, 2, 0}, 0, ChatPersonStyle::Zombie, false, {}};
    auto& person = game.Player().MotherBaseFreePersonChatDic.try_emplace(10000, record).first->second;
    MotherBaseController::Current()->AddFreePerson(person);
    game.Frames(2);
    const auto* zombie = MotherBaseController::Current()->Owner().GetInChildren<MotherBaseFreePerson>();
    ASSERT_TRUE(zombie);
    const RectTransform& at = *zombie->Owner().Rectangle;
    // Looks 200 times, 30 frames apart. Whoever has not moved between two looks is standing, and
    // he may not do so within 100 across and 40 up or down of the middle: resting at (50, 10)
    // fails, while passing through it or resting at (150, 10) is fine.
    for (int second = 0; second < 200; ++second) {
        const Float2 before = at.AnchoredPosition;
        game.Frames(30);
        const bool stands = before == at.AnchoredPosition;
        ASSERT_FALSE(stands && std::abs(before.X) < 100 && std::abs(before.Y) < 40) << second;
    }
}

TEST(MotherBase, NobodySpeaksOfWhatIsGoneOrYetToCome) {
    HomeGame game({});
    auto& people = game.Player().MotherBaseFreePersonChatDic;
    people[74] = {74, {1, 2, 0}, 1, ChatPersonStyle::Human, false, {"JoeRoof"}};
    people[75] = {75, {1, 2, 0}, 1, ChatPersonStyle::Girl, false, {"GirlMother"}};
    // Adds the person once more on each call, so that his chats are judged by the progress made so
    // far. Those added earlier stay in the yard, and back() picks the newest.
    const auto hasSomethingToSay = [&](int unit) {
        MotherBaseController::Current()->AddFreePerson(people[unit]);
        game.Frames(2);
        return MotherBaseController::Current()
            ->Owner()
            .GetAllInChildren<MotherBaseFreePerson>()
            .back()
            ->CanChatTip->IsActive();
    };
    EXPECT_TRUE(hasSomethingToSay(74));
    EXPECT_FALSE(hasSomethingToSay(75)) << "nobody has heard of Mother";
    // Naming the key is enough: operator[] adds an empty entry, and the level counts as completed.
    game.Player().CompleteLevelDetailDic[2006]; // and home moves to the island, under another roof
    EXPECT_FALSE(hasSomethingToSay(74));
    game.Player().CompleteLevelDetailDic[3003]; // and the doctor has told of her
    EXPECT_TRUE(hasSomethingToSay(75));
}

TEST(MotherBase, WhoeverSpeaksIsTappedBeforeTheHouseThatStandsBeforeHim) {
    HomeGame game({BloodBuilding});
    game.Player().ConstructionComplete(Blood);
    game.Enter();
    constexpr Float3 behindTheHouse{-9.6f, 8, 0};
    const MotherBaseFreePersonData record{10000, behindTheHouse, 1, ChatPersonStyle::Zombie, false, {"ZombieMoon"}};
    auto& person = game.Player().MotherBaseFreePersonChatDic.try_emplace(10000, record).first->second;
    MotherBaseController::Current()->AddFreePerson(person);
    game.Frames(2);
    const auto& speaker = *MotherBaseController::Current()->Owner().GetInChildren<MotherBaseFreePerson>();
    // Worked out anew on each call, because the camera moves during the talk and the mark moves on
    // the screen with it.
    const auto at = [&] { return Camera::Main()->WorldToScreen(speaker.CanChatTip->Find("Mark")->WorldPosition()); };
    // The front of the list is what lies on top at that place. The house covers the mark there,
    // which is the case this test needs.
    const auto isHouseOnTop = [at] { return EventSystem::ObjectsAt(at()).front()->Get<MotherBaseBuilding>(); };
    ASSERT_TRUE(game.Until(isHouseOnTop)) << "the splash goes away";
    // Goes through the EventSystem at a place on the screen, since the question is who gets the
    // touch. Calling Tap on the person would skip it.
    const auto tap = [at] {
        EventSystem::Press(0, at());
        EventSystem::Release(0, at());
    };
    tap();
    game.Frames(10);
    EXPECT_FALSE(speaker.CanChatTip->IsActive());
    // The touch may serve one of the two, so the talk begins and the window of the house stays
    // shut.
    EXPECT_FALSE(Windows::IsActive<BloodBuildingWindow>());
    const auto talk = [] { return FindInScene<Flowchart>(); };
    ASSERT_TRUE(game.Until(talk));
    talk()->IsSkipped = true;
    // Waits for the talk to end and for the house to be on top again, so that the second tap meets
    // the same situation as the first.
    ASSERT_TRUE(game.Until([&] { return !talk() && isHouseOnTop(); }));
    game.Frames(15); // or it would be a double tap
    tap();           // he has nothing more to say
    EXPECT_TRUE(game.Until([] { return Windows::IsActive<BloodBuildingWindow>(); }));
}

TEST(MotherBase, SpeaksTheLanguageThatIsChosenThere) {
    HomeGame game({BloodBuilding, BrainBuilding, BlackMarket});
    game.Player().ConstructionComplete(Blood);
    game.Player().ConstructionComplete(MotherBaseBuildingType::BlackMarket);
    game.Enter();
    const Object& yard = *MotherBaseController::Current()->Owner().Find("Yard");
    const auto texts = [&] {
        std::vector<std::string> all;
        // Takes signs of finished buildings as well as the board of a site that is still empty.
        for (const char* sign : {"Blood/Building/Plate/Text", "Brain/Site/Board/Plate/Text",
                                 "BlackMarket/Building/Plate/Text", "BlackMarket/Building/Sign/Text"})
            all.push_back(yard.Find<Text>(sign)->Content);
        return all;
    };
    const std::vector<std::string> english = texts();
    bool isChanged = false;
    // The change takes some time and reports its end through the callback. Enter is not called
    // afterwards, so the signs that already stand must take the new language themselves.
    Game::Localization->ChangeLanguage(KorvaneFramework::Runtime::Language::ChineseSimplified, nullptr,
                                       [&] { isChanged = true; });
    ASSERT_TRUE(game.Until([&] { return isChanged; }));
    game.Frames(2);
    const std::vector<std::string> chinese = texts();
    for (size_t i = 0; i < english.size(); ++i) EXPECT_NE(english[i], chinese[i]);
}

TEST(MotherBase, WhoHasForgottenWhatToSayLetsThePlayerGo) {
    HomeGame game({});
    const MotherBaseFreePersonData record{10000, {1, 2, 0}, 1, ChatPersonStyle::Zombie, false, {"Forgotten"}};
    auto& person = game.Player().MotherBaseFreePersonChatDic.try_emplace(10000, record).first->second;
    MotherBaseController::Current()->AddFreePerson(person);
    game.Frames(2);
    MotherBaseController::Current()->Owner().GetInChildren<MotherBaseFreePerson>()->Tap();
    // A chat that can't be told must still be struck from the list, or the person would offer it
    // for ever.
    EXPECT_TRUE(game.Until([&] { return person.Guids.empty(); }));
    const auto& view = SpawnQuad::Instance().VirtualCamera->OrthographicSize;
    // The view must come back to its usual size, to within 0.01, even though no talk took place.
    EXPECT_TRUE(game.Until([&] { return std::abs(view - LevelSystem::MotherBaseView) < 0.01f; }));
}

TEST(BuildingWindow, EachLevelOpensUpgradesAndRaisesTheLimitOfTheOthers) {
    HomeGame game({BloodBuilding});
    UserData& player = game.Player();
    player.ConstructionComplete(Blood);
    // Exactly the price of one upgrade, so a second attempt fails for want of money.
    player.SetCurrencyValue(CurrencyType::Money, 800);
    player.SetCurrencyValue(CurrencyType::BiologicalMaterial, 20);
    BuildingWindow::Open(Blood);
    ASSERT_TRUE(game.Until([] { return Windows::IsActive<BloodBuildingWindow>(); }));
    const Object& window = Windows::Active<BloodBuildingWindow>()->Owner();
    // Null when the upgrade has no row in the window. A row that is there may still be locked.
    const auto row = [&](const char* id) { return window.Find(std::string("Items/Viewport/Content/") + id); };
    const auto isLocked = [&](const char* id) { return row(id)->Get<UpgradeItem>()->UnLockMask->IsActive(); };
    EXPECT_TRUE(row("22") && !isLocked("22"));
    EXPECT_TRUE(row("24") && isLocked("24"));
    EXPECT_FALSE(row("42")) << "two levels away";

    game.Frames(6);
    const Float2 at = Elements::PlaceOf(*window.Find("Upgrade/Button")).Center();
    EventSystem::Press(0, at);
    EventSystem::Release(0, at);
    // The touch comes 6 frames after the window was found active and must be ignored. Invoke below
    // calls the button directly and is not held back.
    EXPECT_EQ(player.MotherBaseBuildingLevelDic[Blood], 1) << "it was meant for the map, whose button it covers";

    window.Find<Button>("Upgrade/Button")->Invoke();
    EXPECT_EQ(player.MotherBaseBuildingLevelDic[Blood], 2);
    EXPECT_EQ(player.GetCurrencyValue(CurrencyType::Money), 0);
    EXPECT_FALSE(isLocked("24"));
    // The row that was two levels away is now one away, so it appears but stays locked.
    EXPECT_TRUE(row("42") && isLocked("42"));
    window.Find<Button>("Upgrade/Button")->Invoke();
    EXPECT_EQ(player.MotherBaseBuildingLevelDic[Blood], 2) << "nothing is left to pay with";

    const Text& button = *window.Find<Text>("Upgrade/Button/Text");
    EXPECT_EQ(button.Content, "Not enough yet");
    for (const auto paid : {CurrencyType::Money, CurrencyType::BiologicalMaterial, CurrencyType::BuildingMaterial})
        player.AddCurrency(paid, 100'000); // as for a film, while he looks
    // The window stays open meanwhile, so the button has to notice the fuller purse by itself.
    game.Frames(2);
    EXPECT_EQ(button.Content, "Upgrade");

    const auto card = [&] { return game.Opened<NewUpgradeEffectDialog>(); };
    ASSERT_TRUE(game.Until(card));
    card()->Dispose();
    game.Frames(2);
    // Set back to 1 with plenty in the purse, so money can't be what stops the second press. No
    // frame passes between the two, and the level must end at 2, not 3.
    player.MotherBaseBuildingLevelDic[Blood] = 1;
    for (int tap = 0; tap < 2; ++tap) window.Find<Button>("Upgrade/Button")->Invoke();
    EXPECT_EQ(player.MotherBaseBuildingLevelDic[Blood], 2) << "a double tap, quicker than the card that covers it";
}

TEST(MotherBase, SignsFollowWhatThePlayerCanPay) {
    HomeGame game({BloodBuilding});
    UserData& player = game.Player();
    player.ConstructionComplete(Blood);
    player.SetCurrencyValue(CurrencyType::Money, 0);
    player.SetCurrencyValue(CurrencyType::BiologicalMaterial, 20);
    // Home is entered with the building complete and no money, so the sign starts hidden.
    game.Enter();
    const Object& yard = *MotherBaseController::Current()->Owner().Find("Yard");
    const Object& sign = *yard.Find("Blood/Building")->Get<MotherBaseBuilding>()->UpgradeSign;
    EXPECT_FALSE(sign.IsActive());
    player.AddCurrency(CurrencyType::Money, 800); // for a quest, on the phone
    // No frame passes before this check, so the sign must follow the purse at once. Spending 1
    // afterwards leaves 799 of the 800 needed, and the sign goes again.
    EXPECT_TRUE(sign.IsActive());
    player.Afford(CurrencyType::Money, 1);
    EXPECT_FALSE(sign.IsActive());
}

TEST(BuildingUpgradeItem, RaisesTheChosenBuildingOnceForEachPiece) {
    HomeGame game({BloodBuilding});
    UserData& player = game.Player();
    player.ConstructionComplete(Blood);
    player.ConstructionComplete(MotherBaseBuildingType::WareHouse); // has no second level
    player.ClaimItem(Constant::BuildingUpgradeApplyId, 1);
    int closed = 0;
    // The callback counts how often the use of the item is reported as over. It must be exactly
    // once, after the choice has been confirmed.
    ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Constant::BuildingUpgradeApplyId)->OnUse({}, [&] {
        ++closed;
    });
    ASSERT_TRUE(game.Until([&] { return game.Opened<SelectUpgradeBuildingDialog>(); }));
    const auto cards =
        game.Opened<SelectUpgradeBuildingDialog>()->Owner().Find("Dialog/Buildings")->GetAllInChildren<Button>();
    // Of the two buildings that stand, only the one with a further level may be offered.
    ASSERT_EQ(cards.size(), 1u);
    cards[0]->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<TipDialog>(); }));
    // The choice needs a confirmation, given by the first button of the tip. Then the level rises
    // and the single piece is gone.
    game.Opened<TipDialog>()->BtnGroup->GetInChildren<Button>()->Invoke();
    EXPECT_EQ(player.MotherBaseBuildingLevelDic[Blood], 2);
    EXPECT_FALSE(player.HasItem(Constant::BuildingUpgradeApplyId));
    EXPECT_EQ(closed, 1);
}

} // namespace
} // namespace Dusktide
