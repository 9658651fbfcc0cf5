/*
 * Puts carriers on the field and checks what drives them, where they roll and which units they
 * take along. A carrier's pace follows from the zombies near it, its way from a chain of point
 * entities, each naming the next. Idle units near it receive an ActionTrend unless they are too
 * close or fighting.
 */
#include "battle/units/TransportCarrier.h"
#include "battle/ai/BehaviorSystem.h"
#include "battle/units/SpecialUnits.h"
#include "battle/units/StaticUnit.h"

namespace Dusktide {
namespace {

struct TransportCarriers : SpecialUnits {
    Entity Point(Float2 at, Entity next = {}) {
        ForceTranslationBehaviorData script{};
        script.NextBehavior = next;
        return Battle.World.Create(Translation{{at.X, at.Y, 0}}, LocalToWorld{}, script);
    }
    Entity Carrier(Float2 at, int maxPushCount, Entity point) {
        return Battle.World.Create(StaticUnit{}, Translation{{at.X, at.Y, 0}}, LocalToWorld{}, Scale{{1, 1, 1}},
                                   TeamId{Constant::PlayerZombieTeamId}, SpeedData(2, {at.X, at.Y, 0}),
                                   TransportCarrier{2, maxPushCount, point});
    }
    // The carrier's own speed is 2, so 1 here means full pace and 0 a standstill.
    float Pace(Entity carrier) { return Battle.Get<SpeedData>(carrier).Value() / 2; }
};

TEST_F(TransportCarriers, RollAsFastAsTheirSidePushes) {
    // The second carrier needs 0 pushers and so rolls at full pace with nobody around.
    const Entity carrier = Carrier({5.5f, 5.5f}, 4, {}), free = Carrier({5.5f, 5.5f}, 0, {});
    Battle.Human({.At = {5.5f, 6.5f}, .Speed = 0});
    // The human is near but on the wrong side, and this zombie is 2.1 away, just too far to push.
    Battle.Zombie({.At = {5.5f, 7.6f}, .Speed = 0});
    Battle.Run(3);
    EXPECT_EQ(Pace(carrier), 0);
    EXPECT_EQ(Pace(free), 1);
    // With 4 pushers for full pace each zombie adds a quarter; the fifth adds nothing.
    for (const float expected : {0.25f, 0.5f, 0.75f, 1.0f, 1.0f}) {
        Battle.Zombie({.At = {4.5f, 5.5f}, .Speed = 0});
        Battle.Run(3);
        EXPECT_EQ(Pace(carrier), expected);
    }
}

TEST_F(TransportCarriers, FollowTheirWayToItsEnd) {
    // The last point is created first because the first one has to hold its entity.
    const Entity last = Point({9.5f, 9.5f}), first = Point({9.5f, 1.5f}, last);
    const Entity carrier = Carrier({1.5f, 1.5f}, 0, first);
    Battle.Run(90);
    EXPECT_NEAR(Battle.At(carrier).Y, 1.5f, 0.6f);
    EXPECT_GT(Battle.At(carrier).X, 5);
    Battle.Run(300);
    EXPECT_LT(Distance(Battle.At(carrier), {9.5f, 9.5f}), 0.6f);
    const Float2 end = Battle.At(carrier);
    Battle.Run(60);
    EXPECT_EQ(Battle.At(carrier), end);
}

TEST_F(TransportCarriers, TakeAlongWhoIsNotFighting) {
    Carrier({5.5f, 5.5f}, 2, {});
    // One stands 1.5 from the carrier, the other 0.5; both get the same idle action, so only the
    // distance separates them.
    const Entity idle = Battle.Zombie({.At = {5.5f, 7}, .Speed = 0}), close = Battle.Zombie({.At = {5.5f, 6}});
    const Entity fighting = Battle.Zombie({.At = {5.5f, 4}, .Speed = 0});
    for (const Entity unit : {idle, close}) Battle.World.Add(unit, IdleAction{});
    Battle.Attack(fighting, Battle.Human({.At = {5.5f, 3}, .Speed = 0}));
    Battle.Run(3);
    EXPECT_TRUE(Battle.World.Has<ActionTrend>(idle));
    EXPECT_FALSE(Battle.World.Has<ActionTrend>(close));
    EXPECT_FALSE(Battle.World.Has<ActionTrend>(fighting));
}

} // namespace
} // namespace Dusktide
