#pragma once

#include "engine/ecs/Entity.h"
#include "tables/Value.h"
#include "tables/units/UnitType.h"

#include <algorithm>

namespace Dusktide {

using namespace Engine;

// Also the index of the animation in every unit's animator.
enum class UnitAnimType { Idle, Move, Attack, Dead, CustomSkill0, CustomSkill1, CustomSkill2 };
ENUM_NAMES(UnitAnimType, Idle, Move, Attack, Dead, CustomSkill0, CustomSkill1, CustomSkill2)

struct UnitData {
    Dusktide::UnitType UnitType;
    float BehaviourHoldingTime;
    float Offensive;         // a human's aggressiveness: grows when it is hit or answers a call for help
    int CoolTimeForCallHelp; // hits until it may call for help again
    Dusktide::UnitAnimType UnitAnimType;
    bool NeedPlayAnim;
    float EnergyCost;

    // Every attack starts its animation anew; the dead stay dead.
    void SwitchAnim(Dusktide::UnitAnimType anim, bool force = false) {
        if (UnitAnimType == Dusktide::UnitAnimType::Dead) return;
        if (force || anim != UnitAnimType || anim == Dusktide::UnitAnimType::Attack) NeedPlayAnim = true;
        UnitAnimType = anim;
    }
};

// never says anything
struct Mute {
    using Rare = void;
};

// The two sides as tags.
struct HumanData {};
struct ZombieData {};

struct TeamId {
    int Value;
    bool IsSame(TeamId other) const { return Value == other.Value; }
};
REFLECT(TeamId, Value)
struct SetTeamId { // the living change sides with the next frame that isn't paused
    using Rare = void;
    int TeamId;
};

struct SpeedData {
    Dusktide::Value BasicValue;
    Dusktide::FixValue FixValue;
    Float3 LastTranslation;  // at the end of the last movement step
    Float3 Last2Translation; // and of the one before
    float SpeedTest = 0;     // measured, in world units a second

    SpeedData() = default;
    SpeedData(float basicValue, Float3 lastTranslation) : BasicValue(basicValue), LastTranslation(lastTranslation) {}
    float Value() const { return FixValue.Constant + BasicValue.CurrentValue * (FixValue.Ratio + 1); }
};
REFLECT(SpeedData, BasicValue, FixValue, LastTranslation, Last2Translation, SpeedTest)

struct HPData {
    Value Hp;
    void Restore(float amount) { Hp.CurrentValue = std::min(Hp.OriginalValue, Hp.CurrentValue + amount); }
    friend bool operator==(const HPData&, const HPData&) = default;
};
REFLECT(HPData, Hp)

struct DefenseData {
    float Value; // the part of all damage that is kept off; negative: more damage
};
REFLECT(DefenseData, Value)

enum class BoundsType { Circle, Box };
ENUM_NAMES(BoundsType, Circle, Box)

struct BoundsData {
    Dusktide::BoundsType BoundsType;
    float Radius;
    Float2 Size;
    Float2 Pivot;
    Float2 Through{}; // the way from a door's front to its back

    // A door is struck from either side.
    Float3 NearSide(Float3 at, Float3 from) const {
        const Float3 back = at + Float3{Through.X, Through.Y, 0};
        return DistanceSq(back.Xy(), from.Xy()) < DistanceSq(at.Xy(), from.Xy()) ? back : at;
    }
    // What is wider than a cell can be struck all along its foot, all else only where it stands.
    float HalfFoot() const { return BoundsType == BoundsType::Box && Size.X > 1 ? Size.X / 2 : 0; }
    Float3 NearestFoot(Float3 at, Float3 from) const {
        return {std::clamp(from.X, at.X - HalfFoot(), at.X + HalfFoot()), at.Y, at.Z};
    }
};

struct DirectionData {
    Float3 Value; // of entities that move straight, without a path
};
REFLECT(DirectionData, Value)

} // namespace Dusktide
