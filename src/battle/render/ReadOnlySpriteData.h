#pragma once

#include "battle/world/NativeHashMapArray.h"
#include "engine/draw/Atlas.h"
#include "tables/sprites/SpriteSheetDatabase.h"

#include <string>
#include <unordered_map>

namespace Dusktide {

struct StaticUnitDatabase;
struct WeaponDatabase;

// Where the bubble of an emoji goes, and the emoji in it.
struct BubbleTransformData {
    int BubbleIndex;
    Float3 Offset, EmojiOffset;
};

// Every picture of the battle, looked up by its name once while the game starts; battle loops find them by number.
// Baking throws what is wrong with the tables.
struct ReadOnlySpriteData {
    static constexpr int MaxAnimTypeCount = 10;
    static constexpr int GetAnimationsKey(int animator, int animation) {
        return animation + animator * MaxAnimTypeCount;
    }

    static inline const Dusktide::SpriteSheetDatabase* SpriteSheetDatabase = nullptr;

    // By the keys of animations. An animation may have frames of one kind or of both.
    static inline NativeHashMapArray<SpriteUvScaleData> SpriteSheetDataArray;
    static inline NativeHashMapArray<Float3> TranslationArray, RotationArray, ScaleArray;

    static inline std::vector<SpriteUvScaleData> BubbleSpriteDataArray, EmojiSpriteDataArray;
    static inline std::vector<BubbleTransformData> BubbleSizeHashMap; // by emoji

    // By weapon id.
    static inline std::vector<SpriteUvScaleData> WeaponSpriteUvScaleDataArray, BulletSpriteUvScaleDataArray;
    static inline std::vector<Float3> WeaponHandlePivotArray, MuzzleOffsetArray;
    static inline std::vector<Float3> MacheteAttackRotationArray, SpearAttackPositionArray, SpearAttackRotationArray;
    static inline SpriteUvScaleData ReloadingSpriteUvScaleData, HPBarSpriteUvScaleData, HPBarFillSpriteUvScaleData;

    // The things of the map: a number for each guid, and its picture.
    static inline std::unordered_map<std::string, int> StaticUnitGuidDic;
    static inline std::vector<SpriteUvScaleData> StaticUnitSpriteUvScaleHashMap;

    static void BakeAnimators(const Dusktide::SpriteSheetDatabase& sprites);
    static void LoadBaseData();
    static void BakeStaticUnitData(const StaticUnitDatabase& things);
    static void BakeWeaponSprite(const WeaponDatabase& weapons, const AnimationDatabase& swings);

    static SpriteUvScaleData Find(std::string_view sprite); // of the battle atlas
    static const std::shared_ptr<Texture>& AtlasTexture();  // none without the atlas
};

} // namespace Dusktide
