/*
 * Asks which sprite pages a battle will need and tests the page bits of known sprites against the
 * answer. The first two tests set up a fresh player and the control resource before they ask. The
 * third takes a real level scene once its load completes and also limits how many pages it may
 * need.
 */
#include "levels/scene/ExpectedPictures.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "engine/draw/SpriteBatch.h"
#include "game/CenterControlComponent.h"
#include "levels/LevelGame.h"
#include "levels/scene/DeployUnit.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

#include <bit>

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
    // Only unit 51 is placed, yet the page looked for is that of its sword sprite, so the search
    // must go on from a unit to what it becomes.
    scene.AddChild("Boss").Add<DeployUnit>().UnitId = guitarist;
    EXPECT_TRUE(ExpectedPictures(scene) & sword);
    // The scene hangs under the shared root and would stay there for later tests.
    scene.Destroy();
}

// It begins on a phone when these have come.
TEST(ExpectedPictures, OfTheFirstBattleLieOnThreePages) {
    LevelGame game;
    PageSet pages = 0;
    AssetHandle prison = Assets::LoadScene("Scene/Level/Prison.scene");
    // Only this callback fills pages, so zero means the scene is still loading. The wait below
    // relies on that.
    prison.OnComplete(nullptr, [&](const AssetHandle& scene) { pages = NeededPictures(*scene.Instance()); });
    ASSERT_TRUE(game.Until([&] { return pages != 0; }));
    prison.Release();
    EXPECT_LE(std::popcount(pages), 3);
    for (const char* seen : {"biker/0", "wall_prison"}) // whom the player leads there, and where
        EXPECT_TRUE(pages & PageOf(ReadOnlySpriteData::Find(seen).Value)) << seen;
}

} // namespace
} // namespace Dusktide
