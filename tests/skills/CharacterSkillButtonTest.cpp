/*
 * Plays short battles and checks when a skill button can be pressed, when it is armed and what
 * gives it back. A tap on a button arms its skill and a tap on the field uses it; the tests then
 * move the clock and look at the button again. Two locks are at work, the cool-down and the seal,
 * and several tests set one against the other. The last test follows a boss's seal over unit
 * slots, skills and energy together. The buttons are reached through SkillBar::Current and the
 * armed one through a static, so a SkillGame has to exist before anything else is touched.
 */
#include "skills/SkillGame.h"

#include "battle/bosses/Boss.h"
#include "battle/buffs/Buffs.h"
#include "engine/app/Elements.h"
#include "levels/hud/Main.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {
namespace {

// There are two ways to take a skill back: arming the other one, as happens to A, and tapping the
// same button again, as happens to B. Both leave the button locked for about a second, which is
// why 1.1 seconds are enough for both.
TEST(CharacterSkillButton, OnlyOneSkillIsArmedAndTakingItBackCostsASecond) {
    SkillGame game(1, 0);
    game.Tap(game.A);
    EXPECT_TRUE(game.IsArmed(game.A));
    game.Tap(game.B);
    EXPECT_FALSE(game.IsArmed(game.A));
    EXPECT_FALSE(game.IsReady(game.A));
    EXPECT_TRUE(game.IsArmed(game.B));
    game.Tap(game.B);
    EXPECT_FALSE(game.IsArmed(game.B));
    EXPECT_FALSE(game.IsReady(game.B));
    game.Seconds(1.1f);
    EXPECT_TRUE(game.IsReady(game.A) && game.IsReady(game.B));
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("UseSkill"), 0);
}

// On a slow phone the tap called a zombie, as the skill was still loading.
TEST(CharacterSkillButton, TakesTheNextTapOnTheFieldHoweverSlowThePhoneIs) {
    SkillGame game;
    Assets::MostDelay = 2000;
    // Invoked directly, since game.Tap(game.A) would wait until the skill's logic is there and so
    // hide the very case under test. After two frames the tap on the field may come before the
    // skill has loaded, and it still has to count as its use.
    game.A.Button->Invoke();
    game.Frames(2);
    game.Tap(game.Middle);
    // The delay is static and outlives this game, so it goes back to 0 before the test ends;
    // otherwise later tests would load slowly too.
    Assets::MostDelay = 0;
    EXPECT_FALSE(game.IsReady(game.A)) << "it rests after its use";
}

TEST(CharacterSkillButton, CoolsDownOnTheClockOfTheBattle) {
    // The expected time is the 10 seconds asked for, times the stat, times the ratio of this
    // attempt: 10 * 0.6 * 0.5 = 3. A stat below zero must give no wait at all, not a negative one.
    const struct {
        const char* Why;
        float Stat, Ratio, Seconds;
    } cases[] = {{"as the table says", 1, 1, 10},
                 {"upgraded", 0.6f, 1, 6},
                 {"after an offer for this battle", 0.6f, 0.5f, 3},
                 {"nothing left of it", -0.5f, 1, 0}};
    SkillGame game;
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Why);
        // ModifyStatValue adds to the stat, so the difference is passed: to get from 1 to 0.6 it
        // is given -0.4.
        game.Player().ModifyStatValue(StatType::SkillColdDown,
                                      test.Stat - game.Player().GetStatValue(StatType::SkillColdDown));
        LevelAttempt::Current().SkillColdDownRatio = test.Ratio;
        game.A.ShowColdDown(10);
        if (test.Seconds > 0) {
            // Frames that pass while the game is paused must not count, or the shorter cool-downs
            // would be over before the first check.
            TimeSystem::Pause();
            game.Frames(600);
            TimeSystem::Resume();
            // The end is caught from both sides: for 3 seconds the button must still be locked at
            // 2.7 and open at 3.2.
            game.Seconds(test.Seconds - 0.3f);
            EXPECT_FALSE(game.IsReady(game.A));
            game.Seconds(0.5f);
        }
        EXPECT_TRUE(game.IsReady(game.A));
    }
    // The last case left the stat at -0.5, so adding 1.5 makes it 1 again and the two counts below
    // last as long as they say.
    game.Player().ModifyStatValue(StatType::SkillColdDown, 1.5f);
    game.A.ShowColdDown(10);
    game.A.ShowColdDown(1);
    game.Seconds(1.1f);
    EXPECT_TRUE(game.IsReady(game.A)) << "the shorter of two counts";
}

TEST(CharacterSkillButton, TakingBackASkillThatHasStruckDoesntShortenItsCoolDown) {
    constexpr int shareOfBlood = 2;
    SkillGame game(shareOfBlood, 0);
    // The skill needs somebody in its circle to work on, and the street is empty at the start.
    game.Zombie();
    game.Frames(2);
    game.Tap(game.A);
    game.Tap(game.Middle);
    game.Frames(10);
    ASSERT_EQ(CharacterSkillButton::Armed.Get(), &game.A) << "its effect is still to be seen";
    // Arming B takes A back after A has struck. Were the short rest for taking back to replace the
    // long cool-down, A would be ready after about a second; it has to stay locked for 38 more and
    // open within the next 2.
    game.Tap(game.B);
    ASSERT_TRUE(game.IsArmed(game.B));
    game.Seconds(38);
    EXPECT_FALSE(game.IsReady(game.A));
    game.Seconds(2);
    EXPECT_TRUE(game.IsReady(game.A));
}

TEST(CharacterSkillButton, ASkillThatRestsDoesSoInTheOtherPlaceToo) {
    constexpr int bell = 1;
    SkillGame game(bell, 0);
    game.Tap(game.A);
    game.Tap(game.Middle);
    game.Seconds(2);
    EquipCharacterSkill& equipped = game.Player().EquipCharacterSkill;
    for (const int other : {-1, 2}) { // as the upgrades let him in mid-battle
        // Place B gets skill 0 first, so that the bell comes into it anew on both passes. Its
        // cool-down has to follow the skill and not the button.
        equipped = {other, 0};
        SkillBar::Current->RefreshSkill();
        equipped = {other, bell};
        SkillBar::Current->RefreshSkill();
        game.Frames(2);
        EXPECT_FALSE(game.IsReady(game.B));
    }
    // Skill 2 already stands in place A since the last pass, but is unlocked just now. After the
    // refresh A shows a skill that hasn't been used, so nothing of the bell's rest may remain on
    // it.
    game.Player().UnlockSkill(2);
    SkillBar::Current->RefreshSkill();
    EXPECT_TRUE(game.IsReady(game.A)) << "who takes its place is fresh";
    game.Seconds(43.5f);
    EXPECT_TRUE(game.IsReady(game.B));
}

TEST(CharacterSkillButton, IsLockedWhileItIsSealedOrCoolsDown) {
    SkillGame game;
    game.Tap(game.A);
    game.A.SetSealState(true);
    EXPECT_FALSE(game.IsArmed(game.A)) << "taps belong to the field again";
    // The short rest for the disarmed skill is over by now, so what still locks the button is the
    // seal alone.
    game.Seconds(1.1f);
    EXPECT_FALSE(game.IsReady(game.A));
    const Float2 button = Elements::PlaceOf(game.A.Owner()).Center();
    // Pressed through the event system, because Tap leaves out a button that isn't interactable. A
    // tap on a sealed button must bring up a tip.
    EventSystem::Press(0, button);
    EventSystem::Release(0, button);
    const auto isToldWhy = [] { return Game::SpawnTip->Owner().GetInChildren<Text>() != nullptr; };
    EXPECT_TRUE(game.Until(isToldWhy, 10));
    // The count starts under the seal. Lifting the seal must not open the button before the count
    // has ended as well.
    game.A.ShowColdDown(1);
    game.A.SetSealState(false);
    EXPECT_FALSE(game.IsReady(game.A));
    game.Seconds(1.1f);
    EXPECT_TRUE(game.IsReady(game.A));
}

TEST(CharacterSkillButton, AnArmedSkillLetsTheCameraMove) {
    SkillGame game;
    const Entity zombie = game.Zombie();
    game.Frames(2);
    game.Tap(game.A);
    const Float2 from = Camera::Main()->WorldToScreen({game.Middle.X, game.Middle.Y, 0});
    const Float3 before = SpawnQuad::Instance().CameraTarget->WorldPosition();
    EventSystem::Press(0, from);
    // The finger is released 300 away from where it went down, which makes this a drag: the
    // camera's target moves and the skill isn't used on the zombie beneath.
    EventSystem::Release(0, from + Float2{0, 300});
    EXPECT_NE(SpawnQuad::Instance().CameraTarget->WorldPosition().Y, before.Y);
    EXPECT_TRUE(game.IsArmed(game.A)) << "a drag is no tap";
    EXPECT_FALSE(World::Current().Has<Sprint>(zombie));
}

TEST(CharacterSkillButton, NothingStaysArmedWhenTheBattleIsDecided) {
    SkillGame game;
    game.Tap(game.A);
    BattleFlow::BattleFailed("");
    game.Frames(2);
    EXPECT_FALSE(game.IsArmed(game.A));
    EXPECT_FALSE(SkillBar::Current->Group->IsActive());
    SkillBar::Current->RefreshSkill();
    EXPECT_FALSE(SkillBar::Current->Group->IsActive()) << "whoever changes them at home wants none there";
}

TEST(SkillBar, SealsWhatBossesWantToSealForAWhile) {
    SkillGame game;
    const auto& slots = Game::MainHUD->Slots;
    // The slots need a unit in them before the boss can seal any.
    for (size_t i = 0; i < 4; ++i)
        slots[i]->UpdateData(ConfigComponent::Get<UnitDatabase>()->FindUnit(Constant::DefaultZombieUnitId));
    const auto countSealed = [&] {
        return std::ranges::count_if(slots, [](auto& slot) { return slot->GetSealState(); });
    };
    const auto energy = [&] { return game.Player().GetCurrencyValue(CurrencyType::Energy); };
    constexpr StatType difficulty = StatType::HumanBasicAttributesTimes;
    LevelAttempt::Current().StatValueDic[difficulty] = 3;
    // Read back after it is set, so that the last check compares two values that went through the
    // same calculation.
    const float hard = LevelAttempt::Current().GetStatValue(difficulty);
    game.Seconds(1.5f);
    SealControls{.Slots = 2, .Skills = 1, .Seconds = 2, .StopsEnergy = true}.Action();
    game.Frames();
    EXPECT_EQ(countSealed(), 2);
    // One skill of two is sealed, whichever it is, so the two buttons must differ.
    EXPECT_NE(game.IsReady(game.A), game.IsReady(game.B));
    game.Player().Upgrade(0); // which can be bought meanwhile
    // Taken after the upgrade, so that a purchase which set the flow of energy going again would
    // show as a difference below.
    const double sealed = energy();
    TimeSystem::Pause();
    game.Frames(600);
    TimeSystem::Resume();
    // The seal lasts 2 seconds of battle: after 1 it holds in spite of the 600 paused frames, and
    // after 2.5 it is gone.
    game.Seconds(1);
    EXPECT_EQ(countSealed(), 2) << "no menu sits it out";
    EXPECT_EQ(energy(), sealed);
    game.Seconds(1.5f);
    EXPECT_EQ(countSealed(), 0);
    EXPECT_TRUE(game.IsReady(game.A) && game.IsReady(game.B));
    EXPECT_GT(energy(), sealed);
    EXPECT_EQ(LevelAttempt::Current().GetStatValue(difficulty), hard) << "the battle is as hard as before";
}

} // namespace
} // namespace Dusktide
