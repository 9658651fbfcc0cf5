#include "levels/scene/ExpectedPictures.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "engine/draw/SpriteBatch.h"
#include "game/CenterControlComponent.h"
#include "levels/scene/DeployUnit.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// One that comes in the middle of a battle makes it stutter.
TEST(ExpectedPictures, AreThoseOfTheTeamAndOfWhomItsSummonsBring) {
    NewPlayer().IncrementalUpdateSkinData();
    CenterControlComponent::LoadResource();
    const PageSet pages = NeededPictures(Object::Root());
    for (const char* summoned : {"zombie/0", "runner/0"})
        EXPECT_TRUE(pages & PageOf(ReadOnlySpriteData::Find(summoned).Value)) << summoned;
}

TEST(ExpectedPictures, AreAlsoThoseOfWhatABossTurnsInto) {
    NewPlayer().IncrementalUpdateSkinData();
    CenterControlComponent::LoadResource();
    Object& scene = Object::Root().AddChild("Scene");
    const PageSet sword = PageOf(ReadOnlySpriteData::Find("guitarist_sword/0").Value);
    constexpr int guitarist = 51;
    scene.AddChild("Boss").Add<DeployUnit>().UnitId = guitarist;
    EXPECT_TRUE(ExpectedPictures(scene) & sword);
    scene.Destroy();
}

} // namespace
} // namespace Dusktide
