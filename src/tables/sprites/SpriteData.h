#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"

namespace EcsSpriteSheetRender {

using namespace Engine;

// A sprite's place in the atlas and its size in the world: a row of the baked tables, and a component as it stands.
struct SpriteUv {
    Float4 Value;     // width, height, x, y; a negative width mirrors
    Float3 QuadScale; // in world units
    float Shift = 0;  // of its middle from the entity, to the right: what is empty on one side isn't stored
};
REFLECT(SpriteUv, Value, QuadScale, Shift)
using SpriteUvScaleData = SpriteUv;

struct SpriteColor {
    Float4 Value{1, 1, 1, 1};
    float WhiteProgress = 0; // of the flash after a hit
};

struct SpriteMatrix {
    Float4x4 Value;
    Float4 Before; // where its entity was a step earlier; all zero: nowhere yet
};

struct SpriteTransform {
    Float3 OriginalPosOffset; // of the picture from the entity, for good
    Float3 PosOffset;         // for this frame only: whoever moves the picture adds to it
};

struct SpriteSheetAnimatorData {
    int AnimatorId;
    int AnimationIndex;
};

enum class SpriteSheetWrapMode { Default = 0, Clamp = 1, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
ENUM_NAMES(SpriteSheetWrapMode, Default, Clamp, Once, Loop, PingPong, ClampForever)

struct SpriteSheetAnimationData {
    SpriteSheetWrapMode WrapMode;
    int Samples; // frames a second
    float Speed;
};

struct FrameIndex {
    bool Play;
    float ElapsedFrames;
    int Key; // of the animation in the baked tables
    int Value;
    int MaxValue;
};
struct SpriteIndex : FrameIndex {};
struct TransformIndex : FrameIndex {};

struct PlayAnim {
    int AnimationIndex;
    float PlaySpeed;
};

struct DisableAnimation {};

} // namespace EcsSpriteSheetRender

namespace Dusktide {
using namespace EcsSpriteSheetRender;
}
