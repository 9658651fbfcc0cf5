/*
 * Lets units choose their actions on small drawn maps and checks what has come of it some frames
 * later: where they stand, what they are doing and who is left. Think adds to a plain unit what it
 * needs to decide; units without it serve as prey or targets, or get their action from the test.
 * Run counts 30 frames to a second, and the frame numbers here follow from that.
 */
#include "battle/Battle.h"
#include "battle/ai/ActionSystem.h"
#include "battle/ai/BehaviorSystem.h"
#include "battle/ai/EvaluateSystem.h"
#include "battle/ai/PlanActionSystem.h"
#include "battle/ai/ProtectSystem.h"
#include "battle/combat/Dead.h"
#include "battle/map/RectArea.h"
#include "game/CenterControlComponent.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// A battle whose units think for themselves.
struct Minds : Battle {
    using Battle::Battle;
    // Called on a unit that Battle has already made, and hands it back so that the calls can be
    // nested. The two components that only humans get depend on HumanData, which Add has set by
    // then.
    Entity Think(Entity unit) {
        World.Add(unit, AI::ActionHub{});
        World.Add(unit, IdleEvaluate{0.1f, false});
        World.Add(unit, ObeyEvaluate{});
        World.Add(unit, ProtectEvaluate{});
        if (World.Has<HumanData>(unit)) {
            World.Add(unit, AlertEvaluate{});
            World.Add(unit, BelongBuilding{});
        }
        return unit;
    }
    // Each Has counts as 0 or 1, so the sum says how many actions the unit holds at once. A kind
    // that isn't listed here goes unnoticed by the test that allows only one.
    int Actions(Entity unit) const {
        return World.Has<IdleAction>(unit) + World.Has<AttackAction>(unit) + World.Has<AlertAction>(unit) +
               World.Has<ObeyAction>(unit) + World.Has<ProtectAction>(unit) + World.Has<BehaviorAction>(unit);
    }
    // Only a place and a type. The test adds the behaviour's own data later, since nodes that name
    // each other must all exist first.
    Entity Node(Float2 at, BehaviorType type) {
        return World.Create(Translation{{at.X, at.Y}}, BehaviorTypeData{type});
    }
};

TEST(Evaluate, NearAndImportantTargetsScoreHigh) {
    const struct {
        // Divided by the weight, the scores are 100 at a distance of 0.5, 3 at 3, 3.5 at 3.5, 2 at
        // 5 and 1 at 10. So they don't simply fall with the distance: 3.5 beats 3.
        float Distance, Weight, Score;
    } cases[] = {{0.5f, 2, 200}, {3, 2, 6}, {3.5f, 2, 7}, {10, 2, 2}, {5, 3, 6}};
    for (const auto& test : cases)
        EXPECT_FLOAT_EQ(EvaluateSystem::GetTargetFinalScore(test.Distance, test.Weight), test.Score) << test.Distance;
    // The two human teams are enemies of each other, while zombies have nothing against the static
    // team.
    EXPECT_TRUE(EvaluateSystem::IsAgainst(Constant::HumanTeamId, Constant::Human2TeamId));
    EXPECT_FALSE(EvaluateSystem::IsAgainst(Constant::PlayerZombieTeamId, Constant::StaticTeamId));
}

TEST(Minds, GuardsNoticeTheirEnemyInTimeHoweverFewFramesThereAre) {
    // The same 1.2 seconds are some 36 frames at the usual length but only about 8 at the slow
    // one. Whatever counts frames instead of time would fail in the second round.
    for (const float frame : {Battle::UsualFrame, Battle::SlowFrame}) {
        Minds battle;
        const Entity guard = battle.Think(battle.Human({.At = {2.5f, 5.5f}}));
        battle.World.Edit<UnitData>(guard)->Offensive = 1;
        battle.RunFor(0.5f, frame); // he has just looked round
        // It can't move, so the guard has to notice it from three units away and not because it
        // walks into him.
        battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0});
        battle.RunFor(1.2f, frame);
        EXPECT_TRUE(battle.World.Has<AttackAction>(guard)) << frame;
    }
}

TEST(Minds, ZombiesFindTheirPreyAndNeverDoTwoThingsAtOnce) {
    Minds battle;
    const Entity zombie = battle.Think(battle.Zombie({.At = {1.5f, 1.5f}}));
    const Entity human = battle.Human({.At = {9.5f, 9.5f}, .Speed = 0, .Hp = 30});
    // The way is about 11.3 units long, at one unit a second, and 30 hit points are three blows of
    // 10. 900 frames, or 30 seconds, leave time to spare.
    for (int frame = 0; frame < 900 && battle.World.Exists(human); ++frame) {
        battle.Run();
        // Looked at after every frame, since two actions at once might last no longer than one.
        ASSERT_LE(battle.Actions(zombie), 1) << frame;
    }
    // The body may still lie there or may have been removed already; either way the human has
    // died.
    EXPECT_TRUE(!battle.World.Exists(human) || battle.World.Has<Dead>(human));
}

TEST(Minds, ZombiesPassOverPreyThatNobodyCanReach) {
    Minds battle(".......###..\n"
                 ".......#.#..\n"
                 ".......###..\n");
    const Entity zombie = battle.Think(battle.Zombie({.At = {5.5f, 1.5f}}));
    // He is three units from the zombie and the other one five, but walls close his cell on all
    // sides. By distance alone the zombie would choose him.
    battle.Human({.At = {8.5f, 1.5f}});
    // With so many hit points he is sure to be alive when the target is compared.
    const Entity farther = battle.Human({.At = {0.5f, 1.5f}, .Speed = 0, .Hp = 10000});
    battle.Run(30);
    ASSERT_TRUE(battle.World.Has<AttackAction>(zombie));
    EXPECT_EQ(battle.Get<AttackAction>(zombie).Target, farther);
}

TEST(Minds, ZombiesGatherBeforePreyThatNobodyCanReachAndStand) {
    const struct {
        const char* What;
        Float2 Human;
    } cases[] = {{"in a sealed room", {8.5f, 1.5f}}, {"on a car", {2.5f, 2.5f}}};
    for (const auto& test : cases) {
        Minds battle("..o....###..\n"
                     ".......#.#..\n"
                     ".......###..\n"
                     "............\n");
        std::vector<Entity> zombies;
        // They start side by side, 0.2 apart, so they also have to settle among each other.
        for (int i = 0; i < 4; ++i)
            zombies.push_back(battle.Think(battle.Zombie({.At = {5.2f + 0.2f * static_cast<float>(i), 0.5f}})));
        // He neither moves nor dies, so nothing but the zombies themselves can bring them to a
        // halt.
        const Entity human = battle.Human({.At = test.Human, .Speed = 0, .Hp = 1e6f});
        battle.Run(600);
        for (Entity zombie : zombies) {
            // Being near isn't enough: a zombie that pushes on or walks on the spot would be near
            // too. So speed and animation are checked as well.
            EXPECT_LT(Distance(battle.At(zombie), battle.At(human)), 2.3f) << test.What;
            EXPECT_LT(battle.Get<SpeedData>(zombie).SpeedTest, 0.1f) << test.What;
            EXPECT_NE(battle.Get<UnitData>(zombie).UnitAnimType, UnitAnimType::Move) << test.What;
        }
    }
}

TEST(Minds, ZombiesBreakTheDoorBetweenThemAndTheirPrey) {
    // Through leads from Front to the other side of the door: from 1.4 up by 2.2 to 3.6, or from
    // 1.5 to the right by 2 to 3.5, while the door's cell reaches from 2 to 3.
    constexpr Float2 below{2.5f, 1.4f}, left{1.5f, 2.5f};
    const struct {
        const char* What;
        const char* Map;
        Float2 Front, Through, Zombie, Human;
    } cases[] = {
        {"from the front", ".....\n.....\n##+##\n.....\n.....\n", below, {0, 2.2f}, {2.5f, 0.5f}, {2.5f, 3.4f}},
        {"from behind", ".....\n.....\n##+##\n.....\n.....\n", below, {0, 2.2f}, {2.5f, 4.5f}, {2.5f, 1.6f}},
        {"in a side wall", "..#..\n..#..\n..+..\n..#..\n..#..\n", left, {2, 0}, {4.5f, 2.5f}, {1.6f, 2.5f}},
    };
    for (const auto& test : cases) {
        Minds battle(test.Map);
        // At 50 a blow, the door's 200 hit points last for four.
        battle.Think(battle.Zombie({.At = test.Zombie, .Atk = 50}));
        const Entity human = battle.Human({.At = test.Human, .Speed = 0, .Hp = 1e6f});
        battle.World.Add(human, GoalTarget{});
        const Float3 front{test.Front.X, test.Front.Y};
        // The cell 2,2 in its buffer is where the + stands in all three maps.
        const Entity door = battle.World.Create(DoorData{{}, front}, HPData{Value(200)}, Buffer<DamageEvent>(),
                                                Buffer<ReleasePosBuffer>{{{2, 2}}}, Translation{front}, Rotation{},
                                                LocalToWorld{}, TeamId{Constant::HumanTeamId},
                                                BoundsData{BoundsType::Box, 0, {0.9f, 1}, {0.5f, 0.5f}, test.Through});
        battle.Run(600);
        EXPECT_FALSE(battle.World.Exists(door)) << test.What;
        // The human starts beyond the zombie's reach, on the other side. That he is hurt shows
        // that it went on after the door fell.
        EXPECT_LT(battle.Hp(human), 1e6f) << test.What;
    }
}

TEST(Minds, HumansDefendThemselvesOnlyAgainstWhatTheySee) {
    Minds battle("............\n"
                 "............\n"
                 "............\n"
                 "############\n"
                 "............\n"
                 "............\n");
    // The wall fills the row from 2 to 3. This one is only two units from the zombie but below the
    // wall; the other is three away on the zombie's own side. So sight decides here, not distance.
    const Entity behindWall = battle.Think(battle.Human({.At = {5.5f, 1.5f}}));
    const Entity inSight = battle.Think(battle.Human({.At = {2.5f, 3.5f}}));
    battle.Zombie({.At = {5.5f, 3.5f}, .Speed = 0, .Hp = 10000});
    for (Entity human : {behindWall, inSight}) battle.World.Edit<UnitData>(human)->Offensive = 1;
    battle.Run(60);
    EXPECT_FALSE(battle.World.Has<AttackAction>(behindWall));
    EXPECT_TRUE(battle.World.Has<AttackAction>(inSight));
}

TEST(Minds, OrdersAreCarriedOutAndForgotten) {
    Minds battle;
    const Entity zombie = battle.Think(battle.Zombie({.At = {1.5f, 1.5f}}));
    battle.World.Add(zombie, ActionTrend{{8.5f, 3.5f}, 60});
    battle.World.Edit<ObeyEvaluate>(zombie)->Score = 0.9f;
    // The way is about 7.3 units, so 15 seconds are twice what a walk at speed 1 takes.
    battle.Run(30 * 15);
    EXPECT_LT(Distance(battle.At(zombie), Float2{8.5f, 3.5f}), 0.7f);
    // Arriving is only half of it: an order that stayed behind would hold the zombie to a place it
    // has already reached.
    EXPECT_FALSE(battle.World.Has<ActionTrend>(zombie));
    EXPECT_FALSE(battle.World.Has<ObeyAction>(zombie));
}

TEST(Minds, OrdersComeBeforeAnEarlierWay) {
    Minds battle;
    const Entity zombie = battle.Think(battle.Zombie({.At = {5.5f, 3.5f}}));
    // The order leads right, to 9.5, and the path set below leads left, to 1.5. The side of 5.5 on
    // which the zombie is a second later tells which of them it followed.
    battle.World.Add(zombie, ActionTrend{{9.5f, 3.5f}, 60});
    battle.World.Edit<ObeyEvaluate>(zombie)->Score = 0.9f;
    while (!battle.World.Has<ObeyAction>(zombie)) battle.Run();
    *battle.World.Edit<PathFollow>(zombie) = {-1, {1.5f, 3.5f, 0}, true, 0}; // pushed away from where it was going
    battle.Run(30);
    EXPECT_GT(battle.At(zombie).X, 5.5f);
}

TEST(Minds, ProtectorsCircleTheirTarget) {
    Minds battle;
    const Entity target = battle.Human({.At = {5.5f, 5.5f}, .Speed = 0});
    battle.World.Add(target, ProtectGoalData{0.2f, 2, 10});
    battle.World.Add(target, Buffer<ResultEntityBuffer>());
    const Entity guard = battle.Think(battle.Human({.At = {7.5f, 7.5f}}));
    float nearest = 100, farthest = 0, walked = 0;
    for (int frame = 0; frame < 900; ++frame) {
        const Float2 before = battle.At(guard);
        battle.Run();
        // Added up frame by frame, as a circle ends where it began and start and end would say
        // nothing. A guard who merely stood close by would pass the check of the distance.
        walked += Distance(before, battle.At(guard));
        // He needs time to come up from where he starts, about 2.8 units away, so the distances
        // count only from frame 200 on.
        if (frame < 200) continue;
        nearest = std::min(nearest, Distance(battle.At(guard), Float2{5.5f, 5.5f}));
        farthest = std::max(farthest, Distance(battle.At(guard), Float2{5.5f, 5.5f}));
    }
    EXPECT_GT(walked, 1);
    EXPECT_LT(farthest, 3.2f);
}

TEST(Minds, PatrolsWalkTheirScriptBackAndForth) {
    Minds battle;
    const Float2 places[] = {{1.5f, 1.5f}, {6.5f, 1.5f}, {10.5f, 1.5f}};
    const Entity a = battle.Node(places[0], BehaviorType::Idle), b = battle.Node(places[1], BehaviorType::Idle),
                 c = battle.Node(places[2], BehaviorType::Idle);
    // Each node names the next and the one before, with their places. The first has none before it
    // and the last none after it; there the patrol has to turn.
    battle.World.Add(a, IdleBehaviorData{{b, places[1], {}, {}}, 0.5f});
    battle.World.Add(b, IdleBehaviorData{{c, places[2], a, places[0]}, 0.5f});
    battle.World.Add(c, IdleBehaviorData{{{}, {}, b, places[1]}, 0.5f});
    const Entity guard = battle.Think(battle.Human({.At = {1.5f, 2.5f}, .Speed = 2}));
    battle.World.Add(guard, BehaviorEvaluate{0, a, places[0], BehaviorType::Idle, true, false});

    std::string visited;
    // Stops at the fifth letter or after 40 seconds, so a patrol that gets stuck fails the
    // comparison and doesn't hang the test.
    for (int frame = 0; frame < 30 * 40 && visited.size() < 5; ++frame) {
        battle.Run();
        const Entity node = battle.Get<BehaviorEvaluate>(guard).BehaviorElementEntity;
        const char name = node == a ? 'A' : node == b ? 'B' : 'C';
        // A letter is added only when the node changes, so it doesn't matter how long he stays at
        // one.
        if (visited.empty() || visited.back() != name) visited += name;
    }
    EXPECT_EQ(visited, "ABCBA");
}

TEST(Minds, WhoFindsNoRoomAtHisPointStandsBesideIt) {
    Minds battle;
    const Float2 point{5.5f, 5.5f};
    const Entity node = battle.Node(point, BehaviorType::Idle);
    battle.World.Add(node, IdleBehaviorData{});
    std::vector<Entity> crowd;
    // Eight come from below and eight from above, all sent to the same node, which is more than
    // find room around the point.
    for (int i = 0; i < 16; ++i) {
        crowd.push_back(battle.Think(battle.Human({.At = {static_cast<float>(i % 8) + 1.5f, i < 8 ? 1.5f : 10.5f}})));
        battle.World.Add(crowd.back(), BehaviorEvaluate{0, node, point, BehaviorType::Idle});
    }
    const auto walking = [&] {
        return std::ranges::count_if(
            crowd, [&](Entity unit) { return battle.Get<UnitData>(unit).UnitAnimType == UnitAnimType::Move; });
    };
    const auto isAtPoint = [&](Entity unit) { return Distance(battle.At(unit), point) < 0.6f; };
    battle.Run(30 * 20);
    // Those who didn't get to the point must have given up walking, too, instead of pressing on
    // for ever.
    EXPECT_EQ(walking(), 0);

    // The test for the place also destroys the unit, and the comma makes it true, so world and
    // list lose the same ones and walking() never asks for a unit that is gone. The count shows
    // that somebody had been there.
    EXPECT_GT(std::erase_if(crowd, [&](Entity unit) { return isAtPoint(unit) && (battle.World.Destroy(unit), true); }),
              0u);
    battle.Run(30 * 5); // the others move up
    EXPECT_TRUE(std::ranges::any_of(crowd, isAtPoint));
    EXPECT_EQ(walking(), 0);
}

TEST(Minds, WhoeverStrollsMovesHisFeet) {
    // A plain battle: the strolling is given to the people directly and doesn't wait for a
    // decision of theirs.
    Battle battle;
    std::vector<Entity> people;
    for (int i = 0; i < 20; ++i) {
        people.push_back(battle.Human({.At = {static_cast<float>(i % 10) + 1.1f, i < 10 ? 3.1f : 7.1f}}));
        battle.World.Add(people.back(), BelongBuilding{});
        battle.World.Add(people.back(), IdleAction{IdleBehaviorType::Walk});
    }
    std::vector<int> slides(people.size()); // steps in a row that he makes standing
    for (int frame = 0; frame < 30; ++frame) {
        std::vector<Float2> before;
        for (Entity person : people) before.push_back(battle.At(person));
        battle.Run();
        for (size_t i = 0; i < people.size(); ++i) {
            const bool isStanding = battle.Get<UnitData>(people[i]).UnitAnimType == UnitAnimType::Idle;
            // Any change of place counts, however small, and a step with moving feet or none at
            // all starts the count again.
            slides[i] = isStanding && battle.At(people[i]) != before[i] ? slides[i] + 1 : 0;
            // One such step is allowed, for the frame in which the animation changes over; a
            // second in a row would be seen as sliding.
            ASSERT_LE(slides[i], 1);
        }
    }
}

TEST(Minds, PassengersLeaveWhereThereIsRoom) {
    NewPlayer();
    CenterControlComponent::LoadResource();
    // The wall is the cell above the car. From 4.5,1.5 the first way out ends at 4.5,2.5, inside
    // it, and the second at 5.5,1.5, which is free.
    Minds battle("....#.......\n"
                 "............\n"
                 "............\n");
    // The first way out leads into a wall.
    const Entity car =
        battle.World.Create(Translation{{4.5f, 1.5f}}, Buffer<VehicleExitPoint>{{{0, 1, 0}}, {{1, 0, 0}}},
                            Buffer<Passenger>{{0, true}, {0, true}, {0, true}, {0, false}});
    // Of the four passengers, two are out after one frame and a third after five more. The one who
    // is left matches the single entry marked false.
    battle.Run(1);
    EXPECT_EQ(battle.Get<Buffer<Passenger>>(car).Length(), 2);
    battle.Run(5);
    EXPECT_EQ(battle.Get<Buffer<Passenger>>(car).Length(), 1);
}

} // namespace
} // namespace Dusktide
