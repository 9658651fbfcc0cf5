/*
 * Turns a standing zombie and the team mates around it into one new unit. MixSystem marks zombies
 * in reach with MixedData, pulls them in with forces, kills those that arrive and notes their
 * values in the mix's MixedZombiesData buffer. Once that buffer is full, hit points, attack and
 * speed are worked out, a wait runs down, the new unit is queued and the mix kills itself. How far
 * a mix has come can be read from its components: no buffer, a buffer that fills,
 * MixProduceZombieBaseData, and at last a MixWaitTime below zero.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Random.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/UnitLogicVariable.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

// Stands still, drags zombies into itself and becomes a single one that is stronger than each of them.
struct MixData {
    using Rare = void;
    // How many must be swallowed. It is also the divisor of the averages in BeginToMix, so it has
    // to be above zero.
    int MixZombieNumber = 0;
    int CheckRadius = 0;
    // Become sets it to -1 as the mark that the mix is done, and Vanish reads that mark too. A
    // configured wait must therefore be zero or more, or the mix would count as done before it
    // began.
    float MixWaitTime = 0; // counts down once it is full
    int ZombieId = -1;     // what it becomes
};
REFLECT(MixData, MixZombieNumber, CheckRadius, MixWaitTime, ZombieId)

struct MixDataLogicVariable : UnitLogicVariable<MixData> {
    void AddComponent(World& world, Entity unit) const override {
        // With a count of zero an empty buffer would already be full, and BeginToMix would divide
        // by zero. Such a unit gets no MixData, so MixSystem passes it by.
        if (Value.MixZombieNumber > 0) return world.Add(unit, Value);
        Log::Error("A mix of {0} zombies can't become anything; it stays as it is", Value.MixZombieNumber);
    }
};
REFLECT_DERIVED(MixDataLogicVariable, UnitLogicVariableBase, Value)

namespace {

// What it becomes is never the same twice.
template <class Mark> struct SurpriseVariable : UnitLogicVariable<Mark> {
    std::vector<EquipWeapon> WeaponLogicList;
    UnitLogicVariables UnitLogicList;

protected:
    // Gives an index into a list of that size, or -1 for an empty one, which callers must test
    // before they cast it. It relies on Int leaving out its upper bound: a count of 3 gives 0, 1
    // or 2.
    static int Draw(size_t count, const char* what) {
        if (!count) Log::Error("A mixed zombie has no {0} to choose from", what);
        return count ? Random::Shared().Int(0, static_cast<int>(count)) : -1;
    }
    void AddWeapon(Entity unit) const {
        const int drawn = Draw(WeaponLogicList.size(), "weapon");
        if (drawn < 0) return;
        const EquipWeapon& weapon = WeaponLogicList[static_cast<size_t>(drawn)];
        UnitFactory::EquipWeapon(unit, weapon.DefaultWeaponId, weapon.Pos, weapon.TotalBulletCount, false);
    }
    void AddLogic(World& world, Entity unit, int count) const {
        // Drawing from a copy that shrinks keeps one entry from being handed out twice, while the
        // unit's own list stays whole for the next spawn.
        UnitLogicVariables left = UnitLogicList;
        for (; count > 0; --count) {
            const int drawn = Draw(left.size(), "logic");
            // Fewer entries than asked for is no disaster: the unit keeps what it has got so far,
            // and Draw logs the shortage.
            if (drawn < 0) return;
            left[static_cast<size_t>(drawn)]->AddComponent(world, unit);
            left.erase(left.begin() + drawn);
        }
    }
};

} // namespace

// An empty mark. SpawnMixZombie looks for it, or for MixIIData, to decide whether the new unit
// takes over the values of those it was made from.
struct MixIData {
    using Rare = void;
};
REFLECT(MixIData)
struct MixIDataLogicVariable : SurpriseVariable<MixIData> { // some logic or a weapon
    void AddComponent(World& world, Entity unit) const override {
        world.Add(unit, Value);
        if (Random::Shared().Coin())
            AddLogic(world, unit, 1);
        else
            AddWeapon(unit);
    }
};
REFLECT_DERIVED(MixIDataLogicVariable, UnitLogicVariableBase, Value, WeaponLogicList, UnitLogicList)

struct MixIIData {
    using Rare = void;
};
REFLECT(MixIIData)
struct MixIIDataLogicVariable : SurpriseVariable<MixIIData> { // both, or two kinds of logic
    void AddComponent(World& world, Entity unit) const override {
        world.Add(unit, Value);
        if (Random::Shared().Coin()) {
            AddLogic(world, unit, 1);
            AddWeapon(unit);
        } else {
            // One call with 2, not two calls with 1: both draws then share the same shrinking copy
            // and can't hit the same entry.
            AddLogic(world, unit, 2);
        }
    }
};
REFLECT_DERIVED(MixIIDataLogicVariable, UnitLogicVariableBase, Value, WeaponLogicList, UnitLogicList)

namespace {

// Its length is the progress of the mix. The values are copied on arrival, so the sum doesn't need
// the swallowed entity to exist any longer.
struct MixedZombiesData { // a buffer: whom it has swallowed
    using Rare = void;
    Entity MixedZombieEntity;
    float Hp;
    int Atk;
    float Speed;
};
// Being there at all is its second purpose: BeginToMix skips a mix that has it, and Become needs
// it.
struct MixProduceZombieBaseData { // what they make together; its wait has begun
    float Hp, Atk, Speed;
};
struct MixedData { // on a zombie that is dragged along
    using Rare = void;
    Entity Creator;
    // Copied when the zombie is marked and not updated afterwards, which works because the mix
    // stands still.
    Float3 TargetPos;
    float MixCheckRadius; // how far it was in the beginning
};

// Spawning and editing go straight to the world here and not through Commands, so Become queues
// this instead of doing it inside its ForEach.
struct SpawnMixZombie {
    int SpawnId;
    Float3 SpawnTranslation;
    MixProduceZombieBaseData Base;

    void Action() const {
        World& world = World::Current();
        const Entity unit = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, SpawnId, SpawnTranslation);
        if (!world.Has<MixIData>(unit) && !world.Has<MixIIData>(unit)) return; // one with values of its own
        world.Edit<HPData>(unit)->Hp = Value(Base.Hp);
        // Attack is a whole number but the average need not be: 10, 14 and 14 give 12.67, which is
        // rounded to 13 and not cut to 12.
        world.Edit<AttackData>(unit)->BasicAtk = static_cast<int>(std::lrint(Base.Atk));
        world.Edit<SpeedData>(unit)->BasicValue = Value(Base.Speed);
    }
};

constexpr float Faded = 3; // seconds after which the fallen can't be seen any more

// Who is below the ground can't be dragged.
bool CanBeDragged(Entity zombie) { return Has<Buffer<ForceBuffer>>(zombie) && !Has<LockHp>(zombie); }

// A zombie that already has MixedData belongs to a mix and isn't claimed again. Sight is checked
// because Drag pulls in a straight line and knows no way around a wall.
bool CanBeMixed(const QuadrantData& near, Entity mix, Float3 at, TeamId team) {
    return near.UnitType == UnitType::Zombie && near.Entity != mix && near.TeamId == team.Value &&
           !Has<MixedData>(near.Entity) && !Has<PreventMix>(near.Entity) && !Has<Dead>(near.Entity) &&
           CanBeDragged(near.Entity) && QuadrantSystem::CanSeeSomeOne(MapSystem::PathFindingGrid, near.Pos, at);
}

// Also false if the entity has no MixData or no buffer, so zombies whose mix has gone are let go
// like those whose mix is full or dead.
bool HasRoom(Entity mix) {
    const MixData* data = TryGet<MixData>(mix);
    const auto* mixed = TryGet<Buffer<MixedZombiesData>>(mix);
    return data && mixed && mixed->Length() < data->MixZombieNumber && !Has<Dead>(mix);
}

// Nobody drags back who is suddenly somewhere else.
bool IsDragged(Entity zombie, const MixedData& pull, Float3 at) {
    // Leeway beyond the distance at which it was marked: a zombie caught 4 away is let go once it
    // is 5 or more away.
    constexpr float farther = 1;
    return HasRoom(pull.Creator) && CanBeDragged(zombie) &&
           Distance(at.Xy(), pull.TargetPos.Xy()) < pull.MixCheckRadius + farther;
}

// In its cell; or beside it, if it stands on the edge of one.
bool HasArrived(Float3 at, Float3 target) {
    constexpr float beside = 0.3f;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    return grid.GetXY(at) == grid.GetXY(target) || Distance(at.Xy(), target.Xy()) < beside;
}

// The farther, the harder.
ForceBuffer Drag(Float3 at, const MixedData& pull) {
    constexpr float strength = 0.025f;
    // Runs from 1 at the target to 3 at the distance where the drag began, and is then squared.
    // The force is 0.225 at the start, 0.1 at half the way and close to 0.025 at the end.
    const float far = 1 + 2 * Distance(at.Xy(), pull.TargetPos.Xy()) / pull.MixCheckRadius;
    return {strength * far * far, NormalizeSafe(pull.TargetPos - at)};
}

} // namespace

class MixSystem final : public System {
    void OnUpdate() override {
        // CanBeMixed and HasArrived read the path finding grid, so nothing may run before the map
        // is ready.
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        TakeRoot();
        FindZombies();
        Pull();
        BeginToMix();
        Become(dt);
        Vanish();
    }

    void TakeRoot() {
        // The buffer is the store and also the mark that this has been done, so each mix passes
        // here once. FindZombies asks for the buffer and thus waits for it.
        ForEach(With<MixData>, Without<Buffer<MixedZombiesData>>, [](Entity mix) {
            Commands().Add(mix, Buffer<MixedZombiesData>());
            Commands().Add(mix, Dizziness{-1, mix});
        });
    }

    // All in reach are marked, even if only the first to arrive are needed.
    void FindZombies() {
        ForEach(Without<Dead>, [](Entity mix, const MixData& data, const Buffer<MixedZombiesData>& mixed,
                                  const Translation& at, const TeamId& team) {
            if (mixed.Length() >= data.MixZombieNumber) return;
            QuadrantSystem::VisitNear(at.Value, static_cast<float>(data.CheckRadius), [&](const QuadrantData& near) {
                if (!CanBeMixed(near, mix, at.Value, team)) return;
                constexpr float shortest = 0.01f;
                // This becomes MixCheckRadius, by which Drag divides. A zombie standing exactly on
                // the mix would make it zero without the lower limit.
                const float distance = std::max(Distance(near.Pos.Xy(), at.Value.Xy()), shortest);
                Commands().Add(near.Entity, MixedData{mix, at.Value, distance});
                // Comes with MixedData and has to go with it: Pull takes both away when the zombie
                // is let go.
                Commands().Add(near.Entity, SlowDown{mix, -1, {1, 0}});
            });
        });
    }

    void Pull() {
        // First those are freed whose mix has no room left, or who can't be dragged or were
        // carried off. The second pass asks IsDragged again and doesn't count on MixedData being
        // gone already.
        ForEach(Without<Dead>, [](Entity entity, const MixedData& pull, const Translation& at) {
            if (IsDragged(entity, pull, at.Value)) return;
            Commands().Remove<MixedData>(entity);
            Commands().Remove<SlowDown>(entity);
        });
        ForEach(Without<Dead>,
                [](Entity entity, const MixedData& pull, Buffer<ForceBuffer>& forces, UnitData& unit,
                   const Translation& at, const HPData& hp, const AttackData& attack, const SpeedData& speed) {
                    // Forces from elsewhere are dropped, and so is the pull of the last frame,
                    // which would otherwise pile up.
                    forces.Clear();
                    if (!IsDragged(entity, pull, at.Value)) return;
                    if (!HasArrived(at.Value, pull.TargetPos)) return forces.Add(Drag(at.Value, pull));
                    // It dies without a DamageEvent, and its time starts at Faded, so no body is
                    // left lying on the mix.
                    Commands().Add(entity, Dead{.Time = Faded});
                    unit.SwitchAnim(UnitAnimType::Dead);
                    Commands().Append(pull.Creator, MixedZombiesData{entity, hp.Hp.OriginalValue, attack.BasicAtk,
                                                                     speed.BasicValue.OriginalValue});
                });
    }

    void BeginToMix() {
        ForEach(Without<Dead, MixProduceZombieBaseData>,
                [](Entity mix, const MixData& data, const Buffer<MixedZombiesData>& mixed) {
                    if (mixed.Length() < data.MixZombieNumber) return;
                    MixProduceZombieBaseData sum{};
                    for (const MixedZombiesData& zombie : mixed) {
                        // Leaves the whole mix for a later frame, sum included, while one of the
                        // swallowed still exists and isn't dead. Otherwise that zombie would be
                        // counted and live on as well.
                        if (Has<LocalToWorld>(zombie.MixedZombieEntity) && !Has<Dead>(zombie.MixedZombieEntity)) return;
                        sum.Hp += zombie.Hp;
                        sum.Atk += static_cast<float>(zombie.Atk);
                        sum.Speed += zombie.Speed;
                    }
                    const auto count = static_cast<float>(data.MixZombieNumber);
                    // Hit points add up, the rest is averaged. Three zombies with 100 hit points
                    // each and attacks of 10, 20 and 30 make one with 225 hit points and an attack
                    // of 20.
                    Commands().Add(mix, MixProduceZombieBaseData{0.75f * sum.Hp, sum.Atk / count, sum.Speed / count});
                    constexpr PlayAnim stir{static_cast<int>(UnitAnimType::CustomSkill0), 1};
                    SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(mix, stir);
                });
    }

    void Become(float dt) {
        ForEach(Without<Dead>, [dt, this](Entity mix, MixData& data, Buffer<DamageEvent>& damage,
                                          const MixProduceZombieBaseData& base, const Translation& at) {
            if (data.MixWaitTime < 0) return; // it is done, but something keeps it alive
            data.MixWaitTime -= dt;
            if (data.MixWaitTime > 0) return;
            // Set before anything else happens, so that a mix which survives its own blow doesn't
            // spawn a second unit in the next frame.
            data.MixWaitTime = -1;
            m_Spawns.Add({data.ZombieId, at.Value, base});
            // It ends itself with an ordinary blow of the greatest damage, in the same buffer that
            // other hits use.
            damage.Add({.Attacker = mix, .AttackerPos = at.Value, .Damage = static_cast<float>(Constant::MaxDamage)});
        });
    }

    // It lives on in the new one and leaves no body.
    void Vanish() {
        // Asks for Dead, unlike the other steps. A mix killed before it was done has a wait of
        // zero or more and keeps its usual death; max makes sure the time is never set back.
        ForEach([](Dead& dead, const MixData& data) {
            if (data.MixWaitTime < 0) dead.Time = std::max(dead.Time, Faded);
        });
    }

    EcsEvent<SpawnMixZombie> m_Spawns;
};

} // namespace Dusktide

SYSTEM(Dusktide::MixSystem)
