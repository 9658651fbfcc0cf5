#pragma once

#include "tables/sprites/Emoji.h"
#include "tables/sprites/SpriteData.h"

#include <optional>

namespace EcsSpriteSheetRender {

// Pictures are named as in the battle atlas.

struct SpriteAnimationData {
    std::vector<std::string> Sprites; // one a frame
};
REFLECT(SpriteAnimationData, Sprites)

// How a sprite is moved, frame by frame; for one that looks left. All lists are of one length.
struct TransformAnimationData {
    std::vector<Float3> Position; // world units
    std::vector<Float3> Rotation; // radians
    std::vector<Float3> Scale;
};
REFLECT(TransformAnimationData, Position, Rotation, Scale)

struct SpriteSheetAnimation {
    int Id = 0;
    std::string AnimationName;
    bool PlayOnStart = true;
    int Samples = 30; // frames a second
    SpriteSheetWrapMode WrapMode = SpriteSheetWrapMode::Default;
    std::optional<EcsSpriteSheetRender::SpriteAnimationData> SpriteAnimationData;
    std::optional<EcsSpriteSheetRender::TransformAnimationData> TransformAnimationData;
};
REFLECT(SpriteSheetAnimation, Id, AnimationName, PlayOnStart, Samples, WrapMode, SpriteAnimationData,
        TransformAnimationData)

// Of units, the animations stand in the order of UnitAnimType.
struct SpriteSheetAnimator {
    int Id = 0;       // its place in the table
    std::string Name; // of the puppet it was drawn from
    int DefaultAnimationIndex = 0;
    std::vector<SpriteSheetAnimation> Animations;
};
REFLECT(SpriteSheetAnimator, Id, Name, DefaultAnimationIndex, Animations)

} // namespace EcsSpriteSheetRender

namespace Dusktide {

// Drawn by the workshop, which lists every puppet's animations here.
struct SpriteSheetDatabase {
    std::vector<SpriteSheetAnimator> SpriteSheetAnimators;
    std::vector<std::string> Bubble{"bubble0", "bubble1", "bubble2"}; // speech bubbles by size
    std::string ReloadingSprite = "reloading", HpBarSprite = "hpbar", HpBarFillSprite = "hpbar_fill";

    static std::string EmojiSprite(Emoji emoji) { return "emoji/" + EnumName(emoji); }
    const SpriteSheetAnimator* FindAnimator(std::string_view name) const;
};
REFLECT(SpriteSheetDatabase, SpriteSheetAnimators, Bubble, ReloadingSprite, HpBarSprite, HpBarFillSprite)

// How blades and spears are swung. One frame a drawn frame.
struct AnimationDatabase {
    TransformAnimationData MacheteAttackAnimationData;
    TransformAnimationData SpearAttackAnimationData;
};
REFLECT(AnimationDatabase, MacheteAttackAnimationData, SpearAttackAnimationData)

} // namespace Dusktide
