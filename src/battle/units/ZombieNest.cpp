/*
 * Turns a unit with ZombieNestData into a crowd once its WaitTime has run out. The first loop
 * marks a new nest with ZombieNestInitState, so that it is made dizzy once; the second counts
 * down, queues a SpawnZombie and lays the nest down. The crowd is created on the main thread while
 * StrengthOfZombies holds the changed stat. A nest that is Dead before its time drops out of the
 * second loop and hatches nothing.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Random.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Lies there for a while and opens with a crowd in it.
struct ZombieNestData {
    using Rare = void;
    int ZombieId = -1;
    int ZombieNumber = 0;
    float ZombieAttributeValue = 1; // of the strength of others of their kind
    float WaitTime = 0;             // counts down
};
REFLECT(ZombieNestData, ZombieId, ZombieNumber, ZombieAttributeValue, WaitTime)

struct ZombieNestLogicVariable : UnitLogicVariable<ZombieNestData> {};
REFLECT_DERIVED(ZombieNestLogicVariable, UnitLogicVariableBase, Value)

namespace {

// it lies still
struct ZombieNestInitState {
    using Rare = void;
};

// While it lives, the player's zombies are made weaker or stronger.
class StrengthOfZombies {
public:
    // Adds to what the battle has already given: with 0.3 in the entry and a change of 0.2 it
    // reads 0.5 for the time being, and then 0.3 is put back.
    explicit StrengthOfZombies(float change) { m_Times += change; }
    ~StrengthOfZombies() { m_Times = m_Before; }
    StrengthOfZombies(const StrengthOfZombies&) = delete;

private:
    // Must stand before m_Before, which copies through it: members are initialised in this order.
    // A missing entry is created as 0. The same LevelAttempt has to stay current until the
    // destructor has run.
    float& m_Times = LevelAttempt::Current().StatValueDic[StatType::ZombieBasicAttributesTimes];
    const float m_Before = m_Times;
};

struct SpawnZombie {
    int SpawnId, SpawnCount;
    Float3 SpawnTranslation;
    float ZombieAttributeValue;
    // A copy of the nest's generator, so the draws in Action move this one on and not the nest's.
    // That is also why Action can't be const.
    Engine::Random Random;

    void Action() {
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        std::vector<Float3> places;
        for (int i = 0; i < SpawnCount; ++i) {
            constexpr float near = 0.1f;
            const float x = Random.Float(-near, near), y = Random.Float(-near, near);
            places.push_back(grid.MakePosInCell(SpawnTranslation + Float3{x, y, 0}, grid.GetXY(SpawnTranslation)));
        }
        // Needs a name: a temporary would put the stat back before the next line spawns anything.
        // A value of 1.2 gives a change of 0.2, and 1 gives none.
        const StrengthOfZombies strength(ZombieAttributeValue - 1);
        UnitFactory::SpawnUnitEntities(Constant::PlayerZombieTeamId, SpawnId, SpawnCount, places);
    }
};

} // namespace

class ZombieNestSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(With<ZombieNestData>, Without<Dead, ZombieNestInitState>, [](Entity nest) {
            Commands().Add(nest, ZombieNestInitState{});
            Commands().Add(nest, Dizziness{-1, nest});
        });
        ForEach(Without<Dead>, [dt, this](Entity nest, ZombieNestData& data, HPData& hp, UnitData& unit,
                                          const Translation& at, Random& random) {
            data.WaitTime -= dt;
            if (data.WaitTime > 0) return;
            m_Hatched.Add({data.ZombieId, data.ZombieNumber, at.Value, data.ZombieAttributeValue, random});
            // WaitTime stays at or below zero, so the loop relies on LieDown to keep the nest from
            // matching again; otherwise it would hatch once more in the next frame.
            LieDown(nest, unit, hp);
        });
    }

    EcsEvent<SpawnZombie> m_Hatched;
};

} // namespace Dusktide

SYSTEM(Dusktide::ZombieNestSystem)
