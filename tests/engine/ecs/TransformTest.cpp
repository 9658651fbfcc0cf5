/*
 * Checks where entities stand once their translation, scale and parents are combined into
 * LocalToWorld. Most tests build a small family, change it and update with a time step of zero,
 * since places don't depend on time. Some places must be right without any update after the
 * change.
 */
#include "engine/ecs/Transform.h"

#include "engine/ecs/ScriptedWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Placed : testing::Test {
    Engine::World World{Frame{Step<TransformSystem>()}};

    Float3 PlaceOf(Entity entity) { return World.Get<LocalToWorld>(entity).Value.Position(); }
    // The place of a point one unit to the entity's right.
    Float3 RightOf(Entity entity) { return TransformPoint(World.Get<LocalToWorld>(entity).Value, {1, 0, 0}); }
};

} // namespace

// The three stand at 10, 11 and 12. Mirroring the unit turns each step to the right into one to
// the left: 9, 8, and 7 for the point beside the muzzle.
TEST_F(Placed, AMirroredParentMirrorsItsChildren) {
    const Entity unit = World.Create(Translation{{10, 2}}, Scale{{1, 1, 1}}, LocalToWorld{});
    const Entity weapon = World.Create(Translation{{1, 0}}, Parent{unit}, LocalToWorld{}, LocalToParent{});
    const Entity muzzle = World.Create(Translation{{1, 0}}, Parent{weapon}, LocalToWorld{});
    World.Update(0);
    EXPECT_EQ(PlaceOf(muzzle), (Float3{12, 2}));
    World.Edit<Scale>(unit)->Value.X = -1;
    World.Update(0);
    EXPECT_EQ(PlaceOf(weapon), (Float3{9, 2}));
    EXPECT_EQ(PlaceOf(muzzle), (Float3{8, 2}));
    EXPECT_EQ(RightOf(muzzle), (Float3{7, 2}));
}

TEST_F(Placed, ANewEntityStandsInItsPlaceBeforeTheNextUpdate) {
    const Entity child = Commands().Create(Translation{{1, 1}}, Parent{}, LocalToWorld{});
    const Entity parent = Commands().Create(Archetype::Of<Translation, LocalToWorld>());
    Commands().Set(parent, Translation{{5, 5}});
    Commands().Set(child, Parent{parent}); // created earlier than its parent
    World.Update(0);
    EXPECT_EQ(PlaceOf(child), (Float3{6, 6}));
    EXPECT_EQ(RightOf(parent), (Float3{6, 5}));

    // No update follows before the check: setting the values is enough to place it at (6 + 0, 6 +
    // 2).
    const Entity made = World.Create(Archetype::Of<Translation, LocalToWorld, Parent>());
    World.Set(made, Translation{{0, 2}});
    World.Set(made, Parent{child});
    EXPECT_EQ(PlaceOf(made), (Float3{6, 8}));
}

// The child got its place when it was created, 5 + 1. Without a parent its Translation of (1, 1)
// must not be taken for a place in the world.
TEST_F(Placed, ChildrenOfADestroyedParentStayWhereTheyWere) {
    const Entity parent = World.Create(Translation{{5, 5}}, LocalToWorld{});
    const Entity child = World.Create(Translation{{1, 1}}, Parent{parent}, LocalToWorld{});
    World.Destroy(parent);
    World.Update(0);
    EXPECT_EQ(PlaceOf(child), (Float3{6, 6}));
}

// The main thing is that the update returns at all. The entity has to be created first, since its
// own handle is needed as its parent.
TEST_F(Placed, ParentsInACircleDontHangTheGame) {
    const Entity a = World.Create(Translation{}, Parent{}, LocalToWorld{});
    World.Set(a, Parent{a});
    World.Update(0);
    EXPECT_TRUE(World.Exists(a));
}
