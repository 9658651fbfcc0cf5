/*
 * Loads the game's real tables and samples them, then feeds the baking step two databases that it
 * has to refuse. The first test compares what was baked with the source it came from, so it
 * catches tables that load well but point at the wrong picture. The second needs no game data.
 */
#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "game/CenterControlComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/units/StaticUnitDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using Data = ReadOnlySpriteData;

// Of the game's own tables: a picture that one of them names and nobody drew ends it here.
TEST(SpriteTables, HoldThePicturesOfTheWholeGame) {
    ConfigComponent::LoadNow();
    CenterControlComponent::LoadResource();

    const auto* zombie = Data::SpriteSheetDatabase->FindAnimator("zombie");
    const auto& walk = zombie->Animations[1].SpriteAnimationData->Sprites;
    // The key joins the animator's Id with the number of the animation, and the index 1 picks the
    // second frame. It must be the same picture that the animation itself lists second.
    const SpriteUv second = Data::SpriteSheetDataArray.TryGetValue(Data::GetAnimationsKey(zombie->Id, 1), 1);
    EXPECT_EQ(second.Value, Data::Find(walk.at(1)).Value);
    EXPECT_NEAR(second.QuadScale.Y, 1.9f, 0.3f) << "as tall as a zombie";
    EXPECT_EQ(Data::TranslationArray.TryGetValue(Data::GetAnimationsKey(zombie->Id, 1), 1), Float3());

    const auto* things = ConfigComponent::Get<StaticUnitDatabase>();
    // Cars and doors share one row of numbers, with the cars in front: after three cars, numbered
    // 0 to 2, the first door would be 3.
    EXPECT_EQ(Data::StaticUnitGuidDic.at(things->DoorUnitDataConfigs.at(0).StaticUnitGuid),
              static_cast<int>(things->CarUnitDataConfigs.size()));
    EXPECT_GT(ReadOnlyParticleData::SpriteSheetParticleData.TryGetValue(39, 3).Uvs.QuadScale.X, 1) << "an explosion";
    EXPECT_EQ(SpriteSheetParticleSystem::GetParticleData(SpriteSheetParticleValue::Boming1).Id, 39);

    // Goes through the whole enum, so a new emoji also needs a bubble and a picture narrower than
    // it.
    for (const Emoji emoji : EnumValues<Emoji>()) {
        const auto at = static_cast<size_t>(emoji);
        const auto bubble = static_cast<size_t>(Data::BubbleSizeHashMap.at(at).BubbleIndex);
        EXPECT_LT(Data::EmojiSpriteDataArray[at].QuadScale.X, Data::BubbleSpriteDataArray[bubble].QuadScale.X)
            << EnumName(emoji) << " sticks out of its bubble";
    }
}

TEST(SpriteTables, AreRefusedWhenTheyWouldMixUpAnimations) {
    SpriteSheetDatabase sprites;
    sprites.SpriteSheetAnimators.resize(1);
    // The Id has to match the animator's place in the list, and this one sits at 0.
    sprites.SpriteSheetAnimators[0].Id = 1;
    EXPECT_THROW(Data::BakeAnimators(sprites), std::runtime_error);
    // With the Id put right, the eleven animations are the one thing left to refuse.
    sprites.SpriteSheetAnimators[0].Id = 0;
    sprites.SpriteSheetAnimators[0].Animations.resize(11);
    EXPECT_THROW(Data::BakeAnimators(sprites), std::runtime_error);
    // The database is local, so no static pointer to it may outlive the test.
    Data::SpriteSheetDatabase = nullptr;
}

} // namespace
} // namespace Dusktide
