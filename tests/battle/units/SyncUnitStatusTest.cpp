/*
 * Runs a single system in a small world and checks how the state of a unit becomes a request in
 * PlayAnimRequests: a new animation is asked for once, a walk follows the speed of the unit, and
 * what has been shown to its end gives way to idling. The requests are static and outlive the
 * world, so each case clears them first.
 */
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Frame.h"

#include <gtest/gtest.h>

namespace Dusktide {

// Naming the system is enough for Step. The declaration must stay outside the unnamed namespace,
// or it would declare another class.
class SyncUnitStatusSystem;

namespace {

TEST(SyncUnitStatus, WalksStartBrisklyAndThenKeepStep) {
    using enum UnitAnimType;
    // A walk at 0.5 is requested at 1 and then plays at 0.5, while 1.4 serves for both. The other
    // animations are requested at 1, and the 9 they were created with shows that their playing
    // speed isn't touched.
    const struct {
        UnitAnimType Anim;
        float Speed, Requested, Playing;
    } cases[] = {{Move, 0.5f, 1, 0.5f}, {Move, 1.4f, 1.4f, 1.4f}, {Attack, 1.4f, 1, 9}, {Dead, 0.5f, 1, 9}};
    for (const auto& test : cases) {
        World world(Frame{Step<SyncUnitStatusSystem>()});
        SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
        const Entity unit = world.Create(UnitData{.UnitAnimType = test.Anim, .NeedPlayAnim = true},
                                         SpeedData(test.Speed, {}), SpriteSheetAnimationData{.Speed = 9});
        world.Update(0.1f);
        const PlayAnim* request = SpriteSheetAnimationSystem::PlayAnimRequests.Find(unit);
        ASSERT_TRUE(request);
        EXPECT_EQ(request->AnimationIndex, static_cast<int>(test.Anim));
        EXPECT_EQ(request->PlaySpeed, test.Requested);
        EXPECT_EQ(world.Get<SpriteSheetAnimationData>(unit).Speed, test.Playing);

        // With the old request cleared, a second one could only come from a unit that still wants
        // its animation played.
        SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
        world.Update(0.1f);
        EXPECT_FALSE(SpriteSheetAnimationSystem::PlayAnimRequests.Find(unit)) << "nothing new";
    }
}

TEST(SyncUnitStatus, WhoHasShownSomethingOnceGoesOnIdling) {
    using enum UnitAnimType;
    // Does is the state of the unit and Shows what is on the screen. A request is due in the
    // second case, where the attack has run out and the unit idles. A running animation may
    // finish, and a dead unit keeps its last picture, since both agree.
    const struct {
        UnitAnimType Does, Shows;
        bool Runs, IsCalledBack;
    } cases[] = {{Idle, Attack, true, false},
                 {Idle, Attack, false, true},
                 {Idle, Idle, false, false},
                 {Dead, Dead, false, false}};
    for (const auto& test : cases) {
        World world(Frame{Step<SyncUnitStatusSystem>()});
        SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
        const Entity unit =
            world.Create(UnitData{.UnitAnimType = test.Does}, SpeedData(1, {}),
                         SpriteSheetAnimatorData{0, static_cast<int>(test.Shows)}, SpriteIndex{{.Play = test.Runs}});
        world.Update(0.1f);
        const PlayAnim* request = SpriteSheetAnimationSystem::PlayAnimRequests.Find(unit);
        ASSERT_EQ(request != nullptr, test.IsCalledBack);
        if (request) {
            EXPECT_EQ(request->AnimationIndex, static_cast<int>(Idle));
        }
    }
    // Leaves no request behind for whatever runs next in this process.
    SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
}

} // namespace
} // namespace Dusktide
