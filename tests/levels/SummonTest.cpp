/*
 * Drives summoning from both ends: straight through SpawnQuad::SpawnZombie for the rules on place,
 * energy, rest and limits, and through simulated fingers for taps, holding, dragging and pinching.
 * The shared fixture starts a battle and chooses a unit slot, from which the summoning takes its
 * unit. Most checks compare the number of living zombies or the camera before and after an action.
 * Many of the finger tests depend on frame counts, at 30 frames a second.
 */
#include "levels/BattleFlow.h"
#include "levels/LevelGame.h"

#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "battle/world/LevelAttempt.h"
#include "engine/app/Elements.h"
#include "engine/draw/Camera.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/Collider2D.h"
#include "levels/hud/ChallengeHud.h"
#include "levels/hud/Main.h"
#include "levels/scene/DeployAreaSlice.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "levels/touch/UnitSlot.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"
#include "ui/StoryLock.h"

#include <set>

namespace Dusktide {
namespace {

// A running battle with a slot of its own that is chosen and filled, and with 1000 energy. The
// base is built first, so the root object is there by the time the slot is hung on it.
struct Summoner : LevelGame {
    // The middle of a cell that reaches from 0 to 1 across and from -11 to -10 upwards.
    static constexpr Float2 Free{0.5f, -10.5f};
    UnitSlot& Slot;

    Summoner() : Slot(Object::Root().AddChild("Slot").Add<UnitSlot>()) {
        AddGoal("never", {{"never", "", GoalType::Comment, {}}});
        Start();
        Frames(60);
        Slot.UnitId = Constant::DefaultZombieUnitId;
        Main::SelectUnitSlot = &Slot;
        Energy(1000);
    }
    static void Energy(double value) {
        // The limit is raised before the value is set, so that it leaves room for 1000.
        Player().GetCurrency(CurrencyType::Energy).MaxLimitValue = 1000;
        Player().SetCurrencyValue(CurrencyType::Energy, value);
    }
    static double Energy() { return Player().GetCurrencyValue(CurrencyType::Energy); }
    static size_t Zombies() { return World::Current().Entities(With<UnitData, ZombieData>, Without<Dead>).size(); }
    // Goes by way of the screen, as a finger would, and returns how many living zombies were
    // added. No frame runs in between, so nobody can die or arrive for another reason.
    static size_t Summon(Float2 at = Free) {
        const size_t before = Zombies();
        SpawnQuad::Instance().SpawnZombie(Camera::Main()->WorldToScreen({at.X, at.Y, 0}));
        return Zombies() - before;
    }
};

TEST(Summon, NobodyComesForNothingOrToPlacesThatAreTaken) {
    Summoner game;
    const float cost = ConfigComponent::Get<UnitDatabase>()->FindUnit(game.Slot.UnitId)->EnergyCost;
    // One summon that works comes first, so that the refusals below can't be blamed on the slot or
    // the place.
    EXPECT_EQ(game.Summon(), 1u);
    EXPECT_EQ(game.Energy(), 1000 - cost);
    // The cases build on each other: from "no energy" on, each first mends what the one before had
    // spoiled and then spoils one thing of its own. Changing their order would mix the reasons.
    const struct {
        const char* Why;
        std::function<void()> Prepare;
        Float2 At;
    } cases[] = {
        {"beyond the map", [] {}, {500, 0}},
        {"in a wall", [] {}, {7.5f, 10.5f}},
        {"in a house with humans", [] {}, {6, 10.5f}},
        {"not ready", [&] { game.Slot.CurrentTime() = 1; }, game.Free},
        {"no energy",
         [&] {
             game.Slot.CurrentTime() = 0;
             game.Energy(cost - 0.5);
         },
         game.Free},
        {"too many",
         [&] {
             game.Energy(1000);
             LevelAttempt::Current().PlayerEntityCount = 5001;
         },
         game.Free},
        {"nobody chosen",
         [] {
             LevelAttempt::Current().PlayerEntityCount = 0;
             Main::SelectUnitSlot = nullptr;
         },
         game.Free},
    };
    for (const auto& [why, prepare, at] : cases) {
        prepare();
        // Read after the preparation, which may itself change the energy. A refusal must cost
        // nothing.
        const double before = game.Energy();
        EXPECT_EQ(game.Summon(at), 0u) << why;
        EXPECT_EQ(game.Energy(), before) << why;
    }
}

TEST(Summon, GroupsStayInTheCellAndLuckDoublesThem) {
    Summoner game;
    game.Player().ModifyStatValue(StatType::AdditionalSummon, 1);
    game.Player().ModifyStatValue(StatType::SummonNoCost, 1);
    // The point lies 0.02 from two edges of its cell, so a group spread around it would spill
    // over. The bounds below are the cell's edges drawn in by 0.01.
    EXPECT_EQ(game.Summon({0.02f, -10.98f}), 2u);
    EXPECT_EQ(game.Energy(), 1000);
    EXPECT_EQ(LevelAttempt::Current().LevelAnalyzeData.SummonCount, 2);
    EXPECT_EQ(LevelAttempt::Current().SpawnCount[game.Slot.UnitId], 1) << "one tap";
    for (const Entity zombie : World::Current().Entities(With<ZombieData>)) {
        const Float3 at = Get<Translation>(zombie).Value;
        EXPECT_TRUE(at.X >= 0.01f && at.X <= 0.99f && at.Y >= -10.99f && at.Y <= -10.01f) << at.X << "," << at.Y;
    }
}

TEST(Summon, WhoeverWaitsInOnePlaceIsSeenBesideTheOthers) {
    Summoner game;
    World::Current().Destroy(game.Humans());
    // With neither people nor doors to go for, the zombies stay about where they were put, and the
    // distances below show how they were placed.
    World::Current().Destroy(World::Current().Entities(With<DoorData>)); // nothing to run to
    constexpr int crowd = 9;
    for (int i = 0; i < crowd; ++i) {
        EXPECT_EQ(game.Summon(), 1u);
        game.Frames(10);
    }
    std::vector<Float2> places;
    for (const Entity zombie : World::Current().Entities(With<ZombieData>, Without<Dead>))
        places.push_back(Get<Translation>(zombie).Value.Xy());
    ASSERT_EQ(places.size(), static_cast<size_t>(crowd));
    // Compares each pair once, which makes 36 for nine zombies.
    for (size_t i = 0; i < places.size(); ++i)
        for (size_t j = 0; j < i; ++j) EXPECT_GT(Distance(places[i], places[j]), 0.1f) << i << ", " << j;
}

TEST(Summon, SomeUnitsAreLimitedAndSomeBringOthers) {
    Summoner game;
    const auto summonedKinds = [&](int unit, int taps) {
        game.Slot.UnitId = unit;
        size_t came = 0;
        for (int tap = 0; tap < taps; ++tap) came += game.Summon();
        return came;
    };
    constexpr int witch = 10009;
    EXPECT_EQ(summonedKinds(witch, 4), 2u) << "two a level";

    // This step of the upgrade names a number of ordinary summons, after which the next one brings
    // another unit. Were the number 3, taps one to three would bring no special and the fourth
    // would bring one.
    const UpgradeConfig& step = *ConfigComponent::Get<UnitDatabase>()->FindUnit(10000)->GetUpgradeConfig(1);
    ASSERT_GT(step.SummonCountBeforeSwitch, 0);
    const UnitDataConfig* special = ConfigComponent::Get<UnitDatabase>()->FindUnit(step.SwitchUnitId);
    // Specials are told by their energy cost, so only the difference to the count before means
    // anything, in case others cost the same.
    const auto specials = [&] {
        return std::ranges::count_if(World::Current().Values<UnitData>(With<ZombieData>),
                                     [&](const UnitData& unit) { return unit.EnergyCost == special->EnergyCost; });
    };
    const auto before = specials();
    summonedKinds(10000, step.SummonCountBeforeSwitch);
    EXPECT_EQ(specials(), before);
    summonedKinds(10000, 1);
    EXPECT_EQ(specials(), before + 1);
}

// A beginner who taps out one after the other never has much energy.
TEST(Summon, WhoeverLosesOneAfterTheOtherIsToldToKeepTheFingerDown) {
    Summoner game;
    const auto isTold = [&] {
        PointerEvent tap;
        tap.Position = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0});
        // Goes through the click handler rather than SpawnZombie, then gives the hint three frames
        // to appear. The wording matches because the fixture sets the language to English.
        SpawnQuad::Instance().OnPointer(PointerEventKind::Click, tap);
        game.Frames(3);
        const auto words = Game::SpawnTip->Owner().GetAllInChildren<Text>();
        return std::ranges::count(words, "Keep your finger down", &Text::Content) > 0;
    };
    game.Energy(500);
    for (int i = 0; i < 8; ++i) EXPECT_FALSE(isTold()) << "they are a crowd";
    // The eight earlier taps brought no hint while their zombies lived. Now that all of them are
    // dead, one more tap is enough.
    game.Kill(World::Current().Entities(With<ZombieData>, Without<Dead>));
    EXPECT_TRUE(isTold());
}

TEST(Summon, WhoeverWasJustSummonedRestsForAsLongAsTheBattleRuns) {
    Summoner game;
    game.Slot.ColdDownTime = 5;
    EXPECT_EQ(game.Summon(), 1u);
    TimeSystem::Pause();
    // Ten seconds of frames, twice the rest of 5, but none of it is battle time, so the slot must
    // still be resting.
    game.Frames(300);
    TimeSystem::Resume();
    EXPECT_FALSE(game.Slot.CanSpawn());
    game.Seconds(5.1f);
    EXPECT_EQ(game.Summon(), 1u);

    BattleFlow::RestartLevel();
    // Waits for the old battle to end before waiting for the new one. Asking only for a started
    // level would succeed at once with the old one.
    EXPECT_TRUE(game.Until([&] { return !LevelAttempt::Current().IsLevelStart; }));
    EXPECT_TRUE(game.Until([&] { return LevelAttempt::Current().IsLevelStart; }));
    EXPECT_TRUE(game.Slot.CanSpawn()) << "a new battle knows nothing of the last";
}

TEST(SpawnQuad, FingersSummonHoldPanAndZoom) {
    Summoner game;
    const Float2 at = Camera::Main()->WorldToScreen({0.5f, -4, 0});
    const int first = LevelAttempt::Current().LevelAnalyzeData.SummonCount;
    const auto count = [&] { return LevelAttempt::Current().LevelAnalyzeData.SummonCount - first; };
    EventSystem::Press(0, at);
    game.Frames(2);
    EventSystem::Release(0, at);
    EXPECT_EQ(count(), 1) << "a tap answers at once";

    EventSystem::Press(0, at);
    // So small a move must not turn the press into a drag, or holding would never begin to summon.
    EventSystem::Move(0, at + Float2{3, -2}); // as every finger does
    // 27 frames are 0.9 seconds, too short to count as holding, and the press alone has summoned
    // nobody. With the next 15 it is 1.4 seconds and the stream has begun.
    game.Frames(27);
    EXPECT_EQ(count(), 1);
    game.Frames(15);
    EXPECT_GT(count(), 5) << "holding still goes on summoning";
    // The lock works for as long as it lives, so it is kept in a pointer that can be reset while
    // the finger is still down.
    auto lock = std::make_unique<StoryLock>();
    const int whileLed = count();
    game.Frames(5);
    EXPECT_EQ(count(), whileLed) << "the story leads";
    lock.reset();
    EventSystem::Release(0, at);
    game.Frames(2);

    const int before = count();
    const Float3 from = SpawnQuad::Instance().CameraTarget->WorldPosition();
    EventSystem::Press(0, at);
    for (int step = 1; step <= 10; ++step) {
        // Ten steps of 20, 200 in all. The screen's y goes down while the camera's target rises by
        // more than 1.
        EventSystem::Move(0, at + Float2{0, -20.0f * static_cast<float>(step)});
        game.Frames();
    }
    EventSystem::Release(0, at - Float2{0, 200});
    game.Frames(2);
    EXPECT_GT(SpawnQuad::Instance().CameraTarget->WorldPosition().Y, from.Y + 1);
    EXPECT_EQ(count(), before) << "a drag summons nobody";

    Game::MainHUD->Observer->SetActive(true);
    const float rested = SpawnQuad::Instance().CameraTarget->WorldPosition().Y;
    EventSystem::Press(0, at);
    // Long enough to have begun summoning otherwise. With the observer active, the same finger can
    // still move the camera afterwards.
    game.Frames(40);
    EventSystem::Move(0, at + Float2{0, 200});
    EventSystem::Release(0, at + Float2{0, 200});
    EXPECT_LT(SpawnQuad::Instance().CameraTarget->WorldPosition().Y, rested) << "whoever looks around may rest";
    Game::MainHUD->Observer->SetActive(false);

    for (const auto& [notch, bound] : {std::pair(1.0f, 7.0f), {-1.0f, 13.5f}}) {
        // Forty notches are more than the range needs, so the size must stop exactly at its bound:
        // 7 when closest and 13.5 when farthest.
        for (int i = 0; i < 40; ++i) EventSystem::Wheel(at, notch);
        EXPECT_EQ(SpawnQuad::Instance().VirtualCamera->OrthographicSize, bound);
    }
}

TEST(SpawnQuad, PoursOutAsManyHoweverFewFramesThereAre) {
    const auto summoned = [](float frame) {
        Summoner game;
        const Float2 at = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0});
        EventSystem::Press(0, at);
        // Calls Application::Frame itself because Frames has a fixed length. Three seconds are
        // about 90 short frames or 30 long ones, so a long frame has to bring several zombies at
        // once to keep up.
        for (float time = 0; time < 3; time += frame) Application::Frame(frame, false);
        EventSystem::Release(0, at);
        return static_cast<float>(game.Zombies());
    };
    const float usual = summoned(1 / 30.0f);
    EXPECT_GT(usual, 50);
    EXPECT_NEAR(summoned(0.1f), usual, 0.1f * usual);
}

TEST(SpawnQuad, PoursOutUnderTheFingerWhileAnotherOneTapsAButton) {
    Summoner game;
    const Float2 at = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0});
    const Float2 team = Elements::PlaceOf(Game::MainHUD->Slots[0]->Owner()).Center();
    EventSystem::Press(0, at);
    game.Frames(40);
    // With 0 frames, press and release fall between the same two frames. Neither kind of tap may
    // interrupt the finger that is already summoning.
    for (const int frames : {0, 3}) { // a slow phone sees nothing of a quick tap
        EventSystem::Press(1, team);
        game.Frames(frames);
        EventSystem::Release(1, team);
        const size_t before = game.Zombies();
        game.Frames(10);
        EXPECT_GT(game.Zombies(), before + 5) << frames;
    }
    Game::MainHUD->SettingsButton->Invoke();
    const size_t before = game.Zombies();
    game.Frames(20);
    EXPECT_EQ(game.Zombies(), before) << "behind the menu";
    EventSystem::Release(0, at);
}

TEST(SpawnQuad, PoursOutUnderEachOfTwoThumbs) {
    Summoner game;
    const Float2 left = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0}), right = left + Float2{250, 0};
    const auto come = [&](int frames) {
        // Refilled each time, so that a count of 0 can't come from a lack of energy.
        game.Energy(1000);
        const size_t before = game.Zombies();
        game.Frames(frames);
        return game.Zombies() - before;
    };
    EventSystem::Press(0, left);
    game.Frames(40);
    EventSystem::Press(1, right);
    game.Frames(3);
    EventSystem::Release(1, right);
    EXPECT_GT(come(10), 5u) << "the other one has only tapped";

    EventSystem::Press(1, right);
    game.Frames(1);
    EventSystem::Release(0, left);
    // The right thumb has been down for 21 frames by the end of this, 0.7 seconds, which isn't yet
    // holding. After 20 more it is past the mark and summons by itself.
    EXPECT_EQ(come(20), 0u);
    EXPECT_GT(come(20), 5u) << "the other one has taken over";

    EventSystem::Press(0, left);
    for (int step = 1; step <= 5; ++step) EventSystem::Move(0, left - Float2{20.0f * static_cast<float>(step), 0});
    EventSystem::Release(0, left - Float2{100, 0});
    // The left thumb is gone and the right one stays down for 40 frames, which would otherwise do,
    // but having been part of a pinch it must not go back to summoning.
    EXPECT_EQ(come(40), 0u) << "both have zoomed";
    EventSystem::Release(1, right);
}

TEST(SpawnQuad, PoursOutWhileARaceWaitsForItsStart) {
    Summoner game;
    ChallengeHud::Current->AskForStart();
    const Float2 at = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0});
    EventSystem::Press(0, at);
    game.Frames(40);
    EXPECT_GT(game.Zombies(), 5u);
    // Waiting for the start lets zombies come, the menu doesn't, so the two halts have to be told
    // apart even when both apply.
    Game::MainHUD->SettingsButton->Invoke();
    const size_t before = game.Zombies();
    game.Frames(20);
    EXPECT_EQ(game.Zombies(), before) << "behind the menu";
    EventSystem::Release(0, at);
}

TEST(SpawnQuad, IsNotTappedThroughTheCounters) {
    Summoner game;
    for (const float counter : {195.0f, 473.0f, 685.0f}) // energy, blood and brains
        EXPECT_FALSE(EventSystem::HandlerOf(EventSystem::ObjectsAt({counter, 1846}).at(0), PointerEventKind::Click));
}

TEST(DeployAreaSlice, RefusesTapsAndLetsTheCameraMove) {
    Summoner game;
    // Put together in full before it joins the scene. Its 30 by 30 around (0, -10) covers the free
    // cell, where a tap would otherwise summon.
    auto closed = Object::Prepare("Closed");
    closed->Add<BoxCollider2D>().Size = {30, 30};
    closed->Add<DeployAreaSlice>();
    closed->LocalPosition = {0, -10, 0};
    Object::Root().Adopt(std::move(closed));
    game.Frames(2);
    const auto isRefused = [&] {
        game.Frames(5);
        return Game::SpawnTip->Owner().Find("SpawnTip") != nullptr;
    };
    const Float2 at = Camera::Main()->WorldToScreen({game.Free.X, game.Free.Y, 0});
    const float before = SpawnQuad::Instance().CameraTarget->WorldPosition().Y;
    EventSystem::Press(0, at);
    EventSystem::Move(0, at + Float2{0, 200});
    EventSystem::Release(0, at + Float2{0, 200});
    EXPECT_NE(SpawnQuad::Instance().CameraTarget->WorldPosition().Y, before);
    const float size = SpawnQuad::Instance().VirtualCamera->OrthographicSize;
    EventSystem::Wheel(at, 1);
    EXPECT_LT(SpawnQuad::Instance().VirtualCamera->OrthographicSize, size);
    // Neither the drag nor the wheel counts as an attempt to summon, so only the plain tap below
    // brings the tip.
    EXPECT_FALSE(isRefused());
    EventSystem::Press(0, at);
    EventSystem::Release(0, at);
    EXPECT_TRUE(isRefused());
    EXPECT_EQ(game.Zombies(), 0u);
}

TEST(SpawnQuad, ZoomsWithTwoFingersAndDoesNotJumpWhenAThirdOneComesOrGoes) {
    Summoner game;
    const float& size = SpawnQuad::Instance().VirtualCamera->OrthographicSize;
    // Between the bounds of 7 and 13.5, so that the zoom has room both ways.
    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(10);
    EventSystem::Press(1, {400, 900});
    EventSystem::Press(2, {600, 900});
    game.Frames(3);
    const float before = size;
    // From 200 apart to 150: fingers that close in widen the view.
    EventSystem::Move(2, {550, 900});
    game.Frames();
    const float together = size;
    EXPECT_GT(together, before);
    EventSystem::Press(3, {600, 1300});
    game.Frames(3);
    // The pair left over is about 403 apart instead of 150. Measured against the old distance, the
    // view would leap, so a new pair has to start from its own. The next move takes it to about
    // 453, which zooms in.
    EventSystem::Release(1, {400, 900});
    game.Frames(3);
    EXPECT_EQ(size, together);
    EventSystem::Move(3, {600, 1350});
    game.Frames();
    EXPECT_LT(size, together);
    EventSystem::LetGo();

    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(10);
    EventSystem::Press(1, {400, 900});
    EventSystem::Press(2, {600, 900});
    game.Frames();
    // No move was reported, so the way from 200 to 300 apart is known only from where the finger
    // was lifted.
    EventSystem::Release(2, {700, 900});
    EXPECT_LT(size, 10) << "a pinch that is over before the next frame";
    // Only 100 from the first finger, where the last pinch ended at 300. Coming down there must
    // not pass for closing in.
    EventSystem::Press(2, {500, 900});
    EventSystem::Release(2, {500, 900});
    const float over = size;
    game.Frames();
    EXPECT_EQ(size, over) << "a thumb that taps elsewhere";
    EventSystem::LetGo();
}

} // namespace
} // namespace Dusktide
