/*
 * Uses the skills one after another on a handful of units and checks what becomes of them: their
 * health, their place and the components they carry. Each test spawns its units, lets a frame or
 * more pass, arms the skill in place A and, where it needs a target, taps the field. Some skills
 * take a second tap for the destination, and stay armed between the two. Cool-downs are waited out
 * with Seconds or cut short with ShowColdDown(0).
 */
#include "skills/SkillGame.h"

#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Armor.h"
#include "battle/map/MapSystem.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/Collider2D.h"
#include "skills/SkillLogic.h"
#include "tables/ConfigComponent.h"

// What each skill does to a few units.

namespace Dusktide {
namespace {

Float2 At(Entity unit) { return Get<Translation>(unit).Value.Xy(); }
float Hp(Entity unit) { return Get<HPData>(unit).Hp.CurrentValue; }

TEST(AddEnergySkill, GivesEnergyAtOnceUpToTheLimit) {
    SkillGame game(3);
    Currency& energy = game.Player().GetCurrency(CurrencyType::Energy);
    energy.MaxLimitValue = 30;
    // With no income of its own, the energy can change through the skill alone and may be compared
    // exactly.
    game.Player().EnergyIncreasePerSecond = 0;
    // From 5 the skill leads to 25; from 20 it would lead to 40 and is cut to the limit of 30.
    for (const double had : {5.0, 20.0}) {
        game.Player().SetCurrencyValue(CurrencyType::Energy, had);
        game.Tap(game.A);
        game.Frames(2);
        EXPECT_EQ(game.Player().GetCurrencyValue(CurrencyType::Energy), std::min(had + 20, 30.0));
        EXPECT_FALSE(game.IsArmed(game.A) || game.IsReady(game.A));
        game.Seconds(46);
    }
    // The second pass left the energy at its limit of 30. A use that gives nothing must end in the
    // short rest and not in the long cool-down, so the button is back after 1.2 seconds.
    game.Tap(game.A); // with no room for more
    game.Seconds(1.2f);
    EXPECT_TRUE(game.IsReady(game.A)) << "it isn't spent on nothing";
}

TEST(FanaticSkill, ExcitesTheHordeInTheCircle) {
    SkillGame game(1);
    const Entity near = game.Zombie(), alsoNear = game.Zombie(game.Middle + Float2{1, 0});
    // The human stands inside the circle but on the other side, and the far zombie is on the right
    // side but 3.2 away. So both conditions, team and distance, are tested.
    const Entity human = game.Human(game.Middle + Float2{0, 1}), far = game.Zombie(game.Middle + Float2{0, 3.2f});
    game.Frames(2);
    game.Tap(game.A);
    game.Tap(game.Middle);
    for (const Entity excited : {near, alsoNear})
        EXPECT_TRUE(Has<Sprint>(excited) && Has<AdjustAttackInterval>(excited));
    for (const Entity other : {human, far}) EXPECT_FALSE(Has<Sprint>(other));
    EXPECT_FALSE(game.IsReady(game.A));
    game.Seconds(8.3f);
    EXPECT_FALSE(Has<Sprint>(near));
}

// Flies carry their breeder for life; what ends must not take that away.
TEST(FanaticSkill, LeavesWhatAZombieIsBornWith) {
    SkillGame game(1);
    const Entity zombie = game.Zombie();
    game.Frames(2);
    // The zombie has this Sprint before the skill reaches him. The skill's own
    // AdjustAttackInterval must go when its time is up, while the Sprint stays.
    World::Current().Add(zombie, Sprint{zombie, -1, {1, 0}});
    game.Tap(game.A);
    game.Tap(game.Middle);
    EXPECT_TRUE(Has<AdjustAttackInterval>(zombie));
    game.Seconds(8.3f);
    EXPECT_FALSE(Has<AdjustAttackInterval>(zombie));
    EXPECT_TRUE(Has<Sprint>(zombie));
}

TEST(MoveToTargetPoint, WaitsForAPlaceWhereSomebodyCanStand) {
    SkillGame game(0);
    const Entity chosen = game.Zombie();
    game.Frames(2);
    // The skill takes two taps: the first chooses who is in the circle, the second names the place
    // to go.
    game.Tap(game.A);
    game.Tap(game.Middle);
    const Float2 there = game.Middle + Float2{0, 3};
    auto& grid = MapSystem::PathFindingGrid;
    const Int2 cell = grid.GetXY({there.X, there.Y, 0});
    // The node is a copy, so the change counts only once SetGridObject has written it back.
    GridNode blocked = grid.GetGridObject(cell);
    blocked.IsWalkable = false;
    grid.SetGridObject(cell.X, cell.Y, blocked);
    game.Tap(there);
    // A place that can't be walked on is refused without ending the skill: it stays armed for
    // another tap and nobody has been sent.
    EXPECT_TRUE(game.IsArmed(game.A));
    EXPECT_FALSE(Has<ActionTrend>(chosen));
}

TEST(MoveToTargetPoint, SendsOnlyTheChosen) {
    SkillGame game(0);
    const Float2 there = game.Middle + Float2{0, 5};
    const Entity chosen = game.Zombie(), other = game.Zombie(game.Middle + Float2{0, -4});
    // The order has to work inside this collider too, since only walking there is asked for.
    Object& closed = SkillLogicBase::Scene().AddChild("Closed"); // where nobody may be summoned
    closed.Add<BoxCollider2D>().Size = {3, 3};
    closed.SetWorldPosition({there.X, there.Y, 0});
    game.Frames(2);
    game.Tap(game.A);
    game.Tap(game.Middle);
    // A tap on the same spot right after the choice must not be taken for the destination, or a
    // double tap would use up the skill for nothing.
    game.Tap(game.Middle); // a double tap
    EXPECT_TRUE(game.IsArmed(game.A)) << "it waits for the place";
    game.Tap(there);
    EXPECT_TRUE(Has<ActionTrend>(chosen));
    EXPECT_FALSE(Has<ActionTrend>(other));
    EXPECT_FALSE(game.IsReady(game.A));
    EXPECT_TRUE(game.Until([&] { return Distance(At(chosen), there) < 1; }));
}

TEST(MoveToTargetPoint, TakesThemAwayFromAFightAndFromAnEarlierOrder) {
    SkillGame game(0);
    const Entity chosen = game.Zombie(), human = game.Human(game.Middle + Float2{0.1f, 0}); // the nearer, the dearer
    // Enough health for both to live through the fight, however long the two orders take.
    for (const Entity fighter : {chosen, human}) Edit<HPData>(fighter)->Hp = Value(10000);
    game.Seconds(1);
    EXPECT_TRUE(Has<AttackAction>(chosen));
    for (const Float2 way : {Float2{0, 6}, Float2{0, -3}}) {
        const Float2 from = At(chosen);
        game.Tap(game.A);
        game.Tap(from);
        game.Tap(game.Middle + way);
        game.Seconds(2);
        // The product is positive when he has moved towards the place at all: a step of {0, -1} on
        // the way {0, -3} gives 3. He needn't have arrived after 2 seconds.
        EXPECT_GT(Dot(At(chosen) - from, way), 0);
        // Frees the button for the second order, which has to replace the first while he may still
        // be following it.
        game.A.ShowColdDown(0);
    }
}

TEST(ShareOfBlood, EvensOutHealthOnce) {
    SkillGame game(2);
    const Entity hurt = game.Zombie(), well = game.Zombie(game.Middle + Float2{1, 0});
    Edit<HPData>(hurt)->Hp.CurrentValue = 10;
    Edit<HPData>(well)->Hp.CurrentValue = 90;
    game.Frames();
    game.Tap(game.A);
    game.Tap(game.Middle);
    // The sum is shared equally: 10 and 90 make 50 for each.
    EXPECT_EQ(Hp(hurt), 50);
    // Hurt again while the effect may still be seen. The next tap on the field must not share the
    // health a second time.
    Edit<HPData>(hurt)->Hp.CurrentValue = 10;
    game.Frames(15);
    game.Tap(game.Middle);
    EXPECT_EQ(Hp(hurt), 10);
}

TEST(EntangleResentSoul, SendsAGhostAfterAnEnemy) {
    SkillGame game(4);
    const Entity human = game.Human();
    game.Frames();
    game.Tap(game.A);
    game.Tap(game.Middle + Float2{0, 1});
    EXPECT_TRUE(game.Until([&] { return Has<Poison>(human); }, 90));
}

TEST(TemporaryArmorSkill, ShieldsAsManyAsItCanAndHurtsTheRest) {
    SkillGame game(5);
    std::vector<Entity> zombies;
    for (int i = 0; i < 14; ++i) zombies.push_back(game.Zombie());
    const Entity human = game.Human(game.Middle + Float2{0, 1});
    Edit<HPData>(human)->Hp = Value(500);
    const auto shields = [] { return World::Current().Values<DefenseShield>(); };
    game.Frames();
    const float before = Hp(human);
    game.Tap(game.A);
    game.Tap(game.Middle);
    game.Frames(2);
    EXPECT_LE(Hp(human), before - 150);
    // Fourteen stand in the crowd, but twelve is the most the skill shields.
    ASSERT_EQ(shields().size(), 12u);
    EXPECT_FLOAT_EQ(shields()[0].MaxHpProportion, 0.6f);
    // Fourteen zombies make four full threes, so the expected share is 0.3 + 4 * 0.05 = 0.5, with
    // 0.2 to either side allowed.
    EXPECT_NEAR(shields()[0].CurrentHpProportion, 0.3f + 4 * 0.05f, 0.2f) << "more with each three of the crowd";

    // Enough damage for every zombie to use up the shields, so that the second use finds broken
    // ones to mend.
    for (const Entity zombie : zombies) World::Current().Append(zombie, DamageEvent{.Damage = 80});
    game.Frames(15);
    EXPECT_TRUE(shields()[0].IsProportionZero);
    game.A.ShowColdDown(0);
    game.Tap(game.A);
    game.Tap(game.Middle);
    game.Frames(2);
    const auto isWhole = [](const DefenseShield& shield) { return !shield.IsProportionZero; };
    EXPECT_EQ(std::ranges::count_if(shields(), isWhole), 12) << "the next use mends them";
}

// Seven zombies stand in a row, 0.2 apart, and the constructor has already armed the skill and
// made the first tap. Each test therefore begins with some of them held and the second tap still
// to come; Held counts them by their Dizziness.
struct Delivery : testing::Test {
    SkillGame Game{6};
    std::vector<Entity> Zombies;

    Delivery() {
        for (int i = 0; i < 7; ++i)
            Zombies.push_back(Game.Zombie(Game.Middle + Float2{0, 0.2f * static_cast<float>(i)}));
        Game.Frames();
        Game.Tap(Game.A);
        Game.Tap(Game.Middle);
    }
    auto Held() const {
        return std::ranges::count_if(Zombies, [](Entity zombie) { return Has<Dizziness>(zombie); });
    }
};

TEST_F(Delivery, BringsAFewToTheSecondTap) {
    const Float2 there = Game.Middle + Float2{0, 6};
    EXPECT_EQ(Held(), 5);
    Game.Tap(there);
    EXPECT_FALSE(Game.IsReady(Game.A));
    // The journey takes about a second and a half: at 1.4 they are still held, at 1.6 they are
    // free and within 1 of the place.
    Game.Seconds(1.4f);
    EXPECT_EQ(Held(), 5);
    Game.Seconds(0.2f);
    EXPECT_EQ(Held(), 0);
    EXPECT_EQ(std::ranges::count_if(Zombies, [=](Entity zombie) { return Distance(At(zombie), there) < 1; }), 5);
}

TEST_F(Delivery, LetsEverybodyGoWhenNothingComesOfIt) {
    const struct {
        const char* Why;
        // The three ways to fail: a second tap 12.5 away, the button tapped again, and no second
        // tap for 8.1 seconds. After each of them nobody may stay held and the skill may not stay
        // armed.
        std::function<void()> End;
    } cases[] = {{"too far",
                  [&] {
                      Game.Tap(Game.Middle + Float2{0, 12.5f});
                  }},
                 {"taken back", [&] { Game.Tap(Game.A); }},
                 {"too late", [&] { Game.Seconds(8.1f); }}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Why);
        EXPECT_EQ(Held(), 5);
        test.End();
        Game.Frames(2);
        EXPECT_EQ(Held(), 0);
        EXPECT_FALSE(Game.IsArmed(Game.A));
        // Waits out the rest, then arms the skill and taps at the first zombie, so that the next
        // case again starts with five held.
        Game.Seconds(41);
        Game.Tap(Game.A);
        Game.Tap(At(Zombies[0]));
    }
}

TEST(ThunderAreaSkill, StrikesFriendAndFoeAndIsSeenAsLongAsItStrikes) {
    SkillGame game(7, 1);
    game.Player().AnalyzeData.Enable = true;
    const Entity struck = game.Human(), zombie = game.Zombie(game.Middle + Float2{2, 0});
    const Entity outside = game.Human(game.Middle + Float2{0, 6});
    // With so much health nobody dies, and the loss can be read off: at least 800 for the human
    // struck first, and nothing for the one who stands 6 away.
    for (const Entity unit : {struck, zombie, outside}) Edit<HPData>(unit)->Hp = Value(10000);
    game.Frames();
    game.Tap(game.A);
    game.Tap(game.Middle);
    game.Frames(2);
    EXPECT_LE(Hp(struck), 9200);
    const float before = Hp(zombie);
    game.Seconds(1);
    EXPECT_LE(Hp(zombie), before - 150);
    EXPECT_EQ(Hp(outside), 10000);

    // Another skill changes nothing.
    const auto isSeen = [] { return SkillLogicBase::Scene().Find("Weather") != nullptr; };
    // The skill is disarmed while its storm goes on. Arming B now must neither stop the strikes
    // nor take away the weather.
    EXPECT_FALSE(game.IsArmed(game.A));
    game.Tap(game.B);
    const auto strikes = [&] {
        const float before = Hp(zombie);
        game.Seconds(1);
        return Hp(zombie) < before;
    };
    EXPECT_TRUE(isSeen());
    // Each call of strikes lets a second pass and tells whether the zombie lost health in it. The
    // loop ends with the first quiet second, and by then the weather must be gone; the limit of 10
    // keeps a storm without end from hanging the test.
    for (int seconds = 0; strikes(); ++seconds) ASSERT_LT(seconds, 10);
    EXPECT_FALSE(isSeen());
    EXPECT_FALSE(game.IsReady(game.A));
    // B was armed but not used on the field, so one use is counted.
    EXPECT_EQ(game.Player().AnalyzeData.GetInt("UseSkill"), 1);
}

} // namespace
} // namespace Dusktide
