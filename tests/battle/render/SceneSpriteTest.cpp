/*
 * Checks how scenery changes its picture and how a vehicle gets its pictures for eight directions.
 * The fixture fills the static picture tables with three entries whose widths differ, so that
 * QuadScale.X alone tells which picture an entity ended up with.
 */
#include "battle/render/EightDirAuthoring.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Frame.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct SceneSprite : testing::Test {
    World Battle{Frame{Step<SceneUvSystem>()}};

    SceneSprite() {
        TimeSystem::DefaultTimeSpeed = 1;
        // Picture 0 is 1 wide, picture 1 is 2 wide and picture 2 is 3 wide. The names below lead
        // to these numbers.
        ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap = {{{}, {1, 0}}, {{}, {2, 0}}, {{}, {3, 0}}};
        ReadOnlySpriteData::StaticUnitGuidDic = {{"side", 0}, {"back", 1}, {"slant", 2}};
    }
    ~SceneSprite() override { TimeSystem::DefaultTimeSpeed = 1.1f; }
};

TEST_F(SceneSprite, FadesIntoItsNextState) {
    const struct {
        SceneUvType To;
        // Unstable leads to picture 1 of the group, which is 2 wide. Critical leads to 7, which
        // the table lacks, so the statue keeps its width of 9 but still finishes the fade.
        float Width;
    } cases[] = {{SceneUvType::Unstable, 2}, {SceneUvType::Critical, 9}}; // the second one has no picture
    for (const auto& test : cases) {
        const Entity statue =
            Battle.Create(SpriteUv{{}, {9, 0}}, SpriteColor{}, SceneUvGroup{0, 1, 7}, ChangeUv{test.To, 0.5f});
        Battle.Update(0.25f);
        EXPECT_FLOAT_EQ(Battle.Get<SpriteColor>(statue).Value.W, 0.55f);
        Battle.Update(0.25f);
        EXPECT_EQ(Battle.Get<SpriteUv>(statue).QuadScale.X, test.Width);
        // Compared exactly, unlike the value halfway: the end of the fade has to restore full
        // opacity, not come close to it.
        EXPECT_EQ(Battle.Get<SpriteColor>(statue).Value.W, 1);
        EXPECT_FALSE(Battle.Has<ChangeUv>(statue));
    }
}

TEST_F(SceneSprite, KeepsItsPlaceInTheOrderOfAll) {
    const auto place = [this] { return Battle.Create(SpriteUv{}, SpriteColor{}, SceneUvGroup{0, 1, 2}); };
    const std::vector<Entity> jars{place(), place()};
    Battle.Commands().Add(jars[0], ChangeUv{SceneUvType::Unstable, 0.5f});
    // One update is as long as the whole fade. The further ones leave time for the queued command
    // and for the removal of ChangeUv, neither of which may put the first jar behind the second.
    for (int i = 0; i < 3; ++i) Battle.Update(0.5f);
    EXPECT_EQ(Battle.Get<SpriteUv>(jars[0]).QuadScale.X, 2);
    EXPECT_EQ(Battle.Entities(With<SceneUvGroup>), jars);
}

TEST_F(SceneSprite, AVehicleTurnsOnlyWhenAllItsPicturesAreThere) {
    EightDirAuthoring car;
    car.UpGuid = car.DownGuid = car.LeftDownGuid = "back";
    car.LeftGuid = "side";
    const Conversion conversion(Battle);
    const Entity entity = Battle.Create(SpriteUv{});
    car.Convert(entity, Battle, conversion);
    // RightUpGuid is still empty, and one missing picture is enough to leave the component off.
    // The same entity can be converted again once it is there.
    EXPECT_FALSE(Battle.Has<EightDir>(entity));
    car.RightUpGuid = "slant";
    car.Convert(entity, Battle, conversion);
    EXPECT_EQ(Battle.Get<EightDir>(entity).Right.QuadScale.X, 1);
    EXPECT_EQ(Battle.Get<EightDir>(entity).LeftUp.QuadScale.X, -3) << "mirrored";
}

} // namespace
} // namespace Dusktide
