#pragma once

#include "battle/world/BattleFrame.h"
#include "battle/world/MapData.h"
#include "battle/world/QuadrantSystem.h"
#include "battle/world/TimeSystem.h"
#include "bench/Crowd.h"

namespace Dusktide {

inline const std::string OpenField = [] {
    std::string map;
    for (int y = 0; y < 12; ++y) map += "............\n";
    return map;
}();

// A battlefield for tests, drawn as in a .map file without its first line; its lower left corner is 0,0.
class Battle {
public:
    explicit Battle(const std::string& map = OpenField) : World(BattleFrame()) {
        World.Seed(1);
        const MapData data = MapData::Read("0,0\n" + map);
        MapSystem::SetGrid(data.Grid, data.WallGrid);
        QuadrantSystem::InitMapSetting();
    }
    ~Battle() {
        TimeSystem::GameSpeed = 1;
        TimeSystem::TimeScale = 1;
    }

    Entity Zombie(Float2 at, float speed = 1) { return AddWalker(World, at, Constant::PlayerZombieTeamId, speed); }
    Entity Human(Float2 at, float speed = 1) { return AddWalker(World, at, Constant::HumanTeamId, speed); }
    void Walk(Entity unit, Float2 to) { WalkTo(World, unit, to); }

    Battle& Run(int frames = 1) {
        while (frames-- > 0) World.Update(1 / 30.0f);
        return *this;
    }
    template <class T> const T& Get(Entity entity) const { return World.Get<T>(entity); }
    Float2 At(Entity entity) const { return Get<Translation>(entity).Value.Xy(); }

    Engine::World World;
};

} // namespace Dusktide
