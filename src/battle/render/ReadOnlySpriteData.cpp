/*
 * Turns the names in the tables into picture data from the battle atlas and stores it in static
 * arrays, where a number is enough to find it. BakeAnimators has to come before LoadBaseData,
 * which reads the database through the pointer set there. The baking methods empty or replace what
 * they fill, so they can run again. A throw on the way leaves the arrays partly filled.
 */
#include "battle/render/ReadOnlySpriteData.h"

#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

#include <stdexcept>

namespace Dusktide {
namespace {

SpriteAtlas& Atlas() {
    // Loaded once, at the first call. A load that gave nothing isn't tried again: each later call
    // throws too.
    static const std::shared_ptr<SpriteAtlas> atlas = SpriteAtlas::Load("battle");
    if (!atlas) throw std::runtime_error("the battle atlas is missing");
    return *atlas;
}

std::vector<SpriteUvScaleData> FindAll(const std::vector<std::string>& sprites) {
    std::vector<SpriteUvScaleData> found;
    for (const std::string& sprite : sprites) found.push_back(ReadOnlySpriteData::Find(sprite));
    return found;
}

// The bubble grows with the width of its emoji.
BubbleTransformData PlaceEmoji(SpriteUvScaleData emoji, float pixelsPerUnit) {
    // Back to pixels. Rounding takes off the noise of the division in Find, so that 13.99999
    // counts as 14 and gets bubble 1, not 0.
    const float width = std::round(emoji.QuadScale.X * pixelsPerUnit * 1000) / 1000;
    const int index = width < 14 ? 0 : width < 24 ? 1 : width < 43 ? 2 : 0;
    constexpr float bubbleInside = 0.5294118f; // its height
    // An emoji 0.4 high is put at (0.5294 - 0.4) / 2 - 0.05, about 0.015.
    return {index, {index * -0.25f, 0.1f, -5}, {0, (bubbleInside - emoji.QuadScale.Y) * 0.5f - 0.05f, 0}};
}

} // namespace

const std::shared_ptr<Texture>& ReadOnlySpriteData::AtlasTexture() {
    // The first sprite's texture stands for the whole atlas; at() throws if there are no sprites.
    static const std::shared_ptr<Texture> texture = Atlas().Sprites().at(0)->Texture;
    return texture;
}

SpriteUvScaleData ReadOnlySpriteData::Find(std::string_view name) {
    const SpritePtr sprite = Atlas().GetSprite(name);
    if (!sprite) throw std::runtime_error("the battle atlas has no picture \"" + std::string(name) + "\"");
    // 32 pixels at 64 to the unit make 0.5 units.
    const Float2 size = sprite->Size / sprite->PixelsPerUnit;
    return {sprite->Uv, {size.X, size.Y}, sprite->Shift / sprite->PixelsPerUnit};
}

void ReadOnlySpriteData::BakeAnimators(const Dusktide::SpriteSheetDatabase& sprites) {
    // Only the address is kept, so the database must live at least until LoadBaseData is done.
    SpriteSheetDatabase = &sprites;
    SpriteSheetDataArray = {};
    TranslationArray = RotationArray = ScaleArray = {};
    for (size_t id = 0; id < sprites.SpriteSheetAnimators.size(); ++id) {
        const SpriteSheetAnimator& animator = sprites.SpriteSheetAnimators[id];
        // The id goes into the keys and must be the animator's place in the table, so ids can
        // neither repeat nor leave gaps.
        if (animator.Id != static_cast<int>(id))
            throw std::runtime_error("animator " + animator.Name + " has a wrong id");
        // Animator 2 owns the keys 20 to 29; an eleventh animation would take key 30, the first of
        // animator 3.
        if (animator.Animations.size() > MaxAnimTypeCount)
            throw std::runtime_error("animator " + animator.Name + " has too many animations");
        for (int key = GetAnimationsKey(animator.Id, 0); const SpriteSheetAnimation& animation : animator.Animations) {
            if (const auto& frames = animation.SpriteAnimationData)
                SpriteSheetDataArray.Push(key, FindAll(frames->Sprites));
            if (const auto& frames = animation.TransformAnimationData) {
                TranslationArray.Push(key, frames->Position);
                RotationArray.Push(key, frames->Rotation);
                ScaleArray.Push(key, frames->Scale);
            }
            // Counts animations without any frames as well, so the key still tells an animation's
            // place in its animator.
            ++key;
        }
    }
}

void ReadOnlySpriteData::LoadBaseData() {
    BubbleSpriteDataArray = FindAll(SpriteSheetDatabase->Bubble);
    EmojiSpriteDataArray.clear();
    BubbleSizeHashMap.clear();
    for (const Emoji emoji : EnumValues<Emoji>()) {
        const std::string name = Dusktide::SpriteSheetDatabase::EmojiSprite(emoji);
        EmojiSpriteDataArray.push_back(Find(name));
        // The sprite needs no test here, since Find has just thrown if the name is unknown. Both
        // arrays grow together, so one number fits both.
        BubbleSizeHashMap.push_back(PlaceEmoji(EmojiSpriteDataArray.back(), Atlas().GetSprite(name)->PixelsPerUnit));
    }
    ReloadingSpriteUvScaleData = Find(SpriteSheetDatabase->ReloadingSprite);
    HPBarSpriteUvScaleData = Find(SpriteSheetDatabase->HpBarSprite);
    HPBarFillSpriteUvScaleData = Find(SpriteSheetDatabase->HpBarFillSprite);
}

void ReadOnlySpriteData::BakeStaticUnitData(const StaticUnitDatabase& things) {
    StaticUnitGuidDic.clear();
    StaticUnitSpriteUvScaleHashMap.clear();
    for (const auto& [kind, rows] : things.GetFolderConfig())
        for (const StaticUnitDataConfig& thing : *rows) {
            // The number is the index its picture is about to get, so exactly one picture must be
            // pushed for each guid entered. emplace leaves an existing guid alone and reports it,
            // which is how a duplicate is noticed before its picture is added.
            const int key = static_cast<int>(StaticUnitSpriteUvScaleHashMap.size());
            if (!StaticUnitGuidDic.emplace(thing.StaticUnitGuid, key).second)
                throw std::runtime_error("two things have the guid " + thing.StaticUnitGuid);
            StaticUnitSpriteUvScaleHashMap.push_back(Find(thing.Sprite));
        }
}

void ReadOnlySpriteData::BakeWeaponSprite(const WeaponDatabase& weapons, const AnimationDatabase& swings) {
    const size_t count = weapons.Configs.size();
    WeaponSpriteUvScaleDataArray.assign(count, {});
    BulletSpriteUvScaleDataArray.assign(count, {});
    WeaponHandlePivotArray.assign(count, {});
    MuzzleOffsetArray.assign(count, {});
    for (const WeaponDataConfig& weapon : weapons.Configs) {
        const auto id = static_cast<size_t>(weapon.Id);
        // at() checks the id for all the arrays, as they have the same length; a negative id turns
        // into a huge one and throws as well. With 5 weapons the ids must be 0 to 4. This line has
        // to stay ahead of the unchecked ones below.
        WeaponSpriteUvScaleDataArray.at(id) = Find(weapon.Sprite);
        // A weapon without a bullet picture keeps the empty entry from assign.
        if (!weapon.BulletSprite.empty()) BulletSpriteUvScaleDataArray[id] = Find(weapon.BulletSprite);
        WeaponHandlePivotArray[id] = weapon.HandleOffset;
        MuzzleOffsetArray[id] = weapon.MuzzleOffset;
    }
    MacheteAttackRotationArray = swings.MacheteAttackAnimationData.Rotation;
    SpearAttackPositionArray = swings.SpearAttackAnimationData.Position;
    SpearAttackRotationArray = swings.SpearAttackAnimationData.Rotation;
    const size_t thrust = SpearAttackRotationArray.size();
    // Positions and turns of the spear are pairs, one of each for a frame: 5 positions with 4
    // turns are refused, and so is a swing without frames.
    if (MacheteAttackRotationArray.empty() || thrust == 0 || SpearAttackPositionArray.size() != thrust)
        throw std::runtime_error("a swing has no frames, or a thrust more places than turns");
}

} // namespace Dusktide
