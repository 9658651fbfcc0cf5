#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Frame.h"

#include <gtest/gtest.h>

namespace Dusktide {

class SyncUnitStatusSystem;

namespace {

TEST(SyncUnitStatus, WalksStartBrisklyAndThenKeepStep) {
    using enum UnitAnimType;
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

        SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
        world.Update(0.1f);
        EXPECT_FALSE(SpriteSheetAnimationSystem::PlayAnimRequests.Find(unit)) << "nothing new";
    }
}

} // namespace
} // namespace Dusktide
