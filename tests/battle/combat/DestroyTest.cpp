/*
 * Runs whole battles to show how a marked entity leaves the world and what it leaves behind. Each
 * test builds its own Battle, creates an entity that is marked or timed for destruction, steps
 * some frames and checks what still exists. The clock and the table of pictures are static and
 * outlive a Battle, so the tests that change them put them back at the end.
 */
#include "battle/Battle.h"

#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/StaticUnit.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Destroy, TheMarkIsSeenForOneWholeFrame) {
    Battle battle;
    const Entity thing = battle.World.Create(HPData{Value(10)}, Buffer<DamageEvent>());
    battle.Hit(thing, 10).Run(1);
    EXPECT_TRUE(battle.World.Has<DestroyTag>(thing));
    // The tag set in the first frame must last through the second, so that a system that runs
    // before the tagging sees it as well. Only the third frame removes the entity.
    battle.Run(1);
    EXPECT_TRUE(battle.World.Exists(thing));
    battle.Run(1);
    EXPECT_FALSE(battle.World.Exists(thing));
}

TEST(Destroy, TimeRunsOutOnTheBattlesClock) {
    Battle battle;
    const Entity brief = battle.World.Create(SetDestroy{0.5f});
    // Sixty paused frames must use up none of the 0.5; after Resume, ten frames leave the entity
    // alive and ten more end it.
    TimeSystem::Pause();
    battle.Run(60);
    TimeSystem::Resume();
    battle.Run(10);
    EXPECT_TRUE(battle.World.Exists(brief));
    battle.Run(10);
    EXPECT_FALSE(battle.World.Exists(brief));
}

TEST(Destroy, AWreckLiesWhereTheCarStood) {
    // Wreck 1 gets a picture with a quad width of 3, checked below, and wreck 2 has no entry. The
    // old table is kept for the end of the test.
    const auto pictures =
        std::exchange(ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap, {{}, {{1, 1, 5, 5}, {3, 2, 1}}});
    for (const int wreck : {1, 2}) {
        Battle battle;
        battle.World.Create(DestroyTag{}, BrokenData{wreck}, Translation{{3, 4, 0.4f}}, Rotation{}, Scale{{-1, 1, 1}},
                            LocalToWorld{}, SpriteTransform{}, SpriteColor{{1, 0, 0, 1}});
        battle.Run(3);
        const std::vector<Entity> left = battle.World.Entities(With<SpriteTransform>);
        ASSERT_EQ(left.size(), wreck == 1 ? 1u : 0u) << "one that nobody has drawn is left out";
        if (left.empty()) continue;
        EXPECT_EQ(battle.Get<Translation>(left[0]).Value, Float3(3, 4, 0.4f));
        EXPECT_EQ(battle.Get<Scale>(left[0]).Value.X, -1);
        EXPECT_EQ(battle.Get<SpriteUv>(left[0]).QuadScale.X, 3);
        EXPECT_EQ(battle.Get<SpriteColor>(left[0]).Value.Y, 0);
    }
    ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap = pictures;
}

TEST(Destroy, ALostWeaponLeavesTheHandUnlessThereIsANewOneInIt) {
    for (const bool isReplaced : {false, true}) {
        Battle battle;
        const Entity human = battle.Human(), lost = battle.World.Create(WeaponData{human}, DestroyTag{});
        // When replaced, the holder's link names the new weapon and must survive; otherwise it
        // names the lost one and has to go with it.
        battle.World.Add(human, LinkWeaponData{isReplaced ? battle.World.Create(WeaponData{human}) : lost, {}});
        battle.Run(2);
        EXPECT_EQ(battle.World.Has<LinkWeaponData>(human), isReplaced);
    }
}

} // namespace
} // namespace Dusktide
