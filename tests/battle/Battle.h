/*
 * Sets up a small battle for tests: a map from text, units with the components that a battle works
 * on, and ways to give orders, deal damage and let time pass. A Fighter says what a test cares
 * about, Add makes an entity of it, and Run or RunFor moves the world on. The map and the time
 * settings are static and not part of the World, so only one battle should live at a time: a
 * second would replace the first one's map.
 */
#pragma once

#include "battle/ai/Action.h"
#include "battle/combat/Armor.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Forces.h"
#include "battle/combat/OutOfBattleData.h"
#include "battle/map/MapData.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "bench/Crowd.h"
#include "engine/assets/Json.h"
#include "game/BattleFrame.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Twelve rows of twelve open cells; with the default corner they reach from 0 to 12 both ways.
inline const std::string OpenField = [] {
    std::string map;
    for (int y = 0; y < 12; ++y) map += "............\n";
    return map;
}();

// What matters of a unit in a test.
struct Fighter {
    // The middle of cell 5,5, as cells are one unit wide.
    Float2 At{5.5f, 5.5f};
    float Speed = 1;
    float Hp = 100;
    float Armour = 0; // hit points of its only layer; 0: none
    int Atk = 10;
    float Interval = 1, Reach = 0.7f;
};

// A battlefield for tests, drawn as in a .map file without its first line; its lower left corner is 0,0 unless said
// otherwise.
class Battle {
public:
    explicit Battle(const std::string& map = OpenField, Int2 corner = {}) : World(BattleFrame()) {
        // With a fixed seed, what the world leaves to chance comes out the same in every run.
        World.Seed(1);
        // The reader wants the corner in a line before the rows, so the default puts "0,0" on top
        // of the map.
        const MapData data = MapData::Read(std::to_string(corner.X) + "," + std::to_string(corner.Y) + "\n" + map);
        MapSystem::SetGrid(data.Grid, data.WallGrid);
        QuadrantSystem::InitMapSetting();
    }
    // These two outlive the battle, so a test that changed them would otherwise speed up or slow
    // down the next one.
    ~Battle() {
        TimeSystem::GameSpeed = 1;
        TimeSystem::TimeScale = 1;
    }

    Entity Zombie(const Fighter& fighter = {}) { return Add(fighter, UnitType::Zombie, Constant::PlayerZombieTeamId); }
    Entity Human(const Fighter& fighter = {}) { return Add(fighter, UnitType::Human, Constant::HumanTeamId); }
    void Walk(Entity unit, Float2 to) { WalkTo(World, unit, to); }
    // Puts the action on the unit directly, so one that can't think for itself fights too. The
    // place is the cell where the target stands now.
    void Attack(Entity unit, Entity target) {
        World.Add(unit, AttackAction{
                            .Target = target, .Pos = MapSystem::PathFindingGrid.GetXY(At(target)), .UpdatePos = true});
    }
    // What makes a unit special, as its table row says it.
    void Give(Entity unit, const char* logic) {
        FromJson<std::shared_ptr<UnitLogicVariableBase>>(logic)->AddComponent(World, unit);
    }
    Battle& Hit(Entity victim, float damage) { return Hit(victim, DamageEvent{.Damage = damage}); }
    // The hit only goes into the victim's buffer. Its hit points change when a system reads that,
    // so Run has to come before a look at Hp.
    Battle& Hit(Entity victim, const DamageEvent& hit) {
        World.Append(victim, hit);
        return *this;
    }

    Battle& Run(int frames = 1) {
        while (frames-- > 0) World.Update(1 / 30.0f);
        return *this;
    }
    // A good phone shows 30 frames a second; a hot one at double speed SlowFrame of the battle at once.
    static constexpr float UsualFrame = 1 / 30.0f, SlowFrame = 0.15f;
    // Goes through PlayFrame, where Run updates the world itself. The last frame may end after the
    // time asked for: half a second in frames of 0.15 takes four of them, 0.6 in all.
    Battle& RunFor(float seconds, float frame) {
        for (float time = 0; time < seconds; time += frame) PlayFrame(World, frame);
        return *this;
    }
    template <class T> const T& Get(Entity entity) const { return World.Get<T>(entity); }
    Float2 At(Entity entity) const { return Get<Translation>(entity).Value.Xy(); }
    float Hp(Entity entity) const { return Get<HPData>(entity).Hp.CurrentValue; }

    Engine::World World;

private:
    // Position and speed are each stored in several components, and these have to agree from the
    // first frame on: the place in translation, speed data, agent and path, the speed in speed
    // data and agent.
    Entity Add(const Fighter& fighter, UnitType type, int team) {
        const Float3 at{fighter.At.X, fighter.At.Y, fighter.At.Y * Constant::YRatio};
        AttackData attack;
        attack.BasicAtk = fighter.Atk;
        attack.BasicAttackInterval = fighter.Interval;
        attack.BasicAttackDistance = fighter.Reach;
        const ORCA::ORCAAgent agent{.teamId = team,
                                    .position_ = fighter.At,
                                    .maxNeighbors_ = 3,
                                    .maxSpeed_ = fighter.Speed,
                                    .neighborDist_ = 0.45f,
                                    .radius_ = 0.3f,
                                    .timeHorizon_ = 1,
                                    .timeHorizonObst_ = 0.05f};
        const Entity unit = World.Create(
            Translation{at}, Rotation{}, Scale{{1, 1, 1}}, LocalToWorld{}, TeamId{team}, UnitData{type},
            SpeedData(fighter.Speed, at), BoundsData{}, agent, PathFollow{-1, at}, Buffer<PathPos>(),
            HPData{Value(fighter.Hp)}, attack, AttackEvaluate{}, DefenseData{}, OutOfBattleData{},
            Buffer<DamageEvent>(), Buffer<RestoreHpEvent>(), Buffer<ForceBuffer>(), SpriteColor{}, SpriteTransform{});
        if (type == UnitType::Zombie)
            World.Add(unit, ZombieData{});
        else
            World.Add(unit, HumanData{});
        // Without armour the unit gets none of its components, rather than a layer with nothing
        // left in it.
        if (fighter.Armour > 0) {
            World.Add(unit, ArmorHpSetState{});
            World.Add(unit, ZombieArmorData{.LockHpInterval = 1});
            World.Add(unit, Buffer<ArmorData>{{Value(fighter.Armour)}});
        }
        return unit;
    }
};

} // namespace Dusktide
