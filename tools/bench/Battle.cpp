/*
 * Times battles of several sizes and kinds and prints a hash of the state some of them end in.
 * Each Battle lays out a town and places its units from fixed seeds, so that a battle built twice
 * runs the same. Measure repeats one battle and keeps the best time of each frame and system. The
 * map, the shared random numbers and the thread count are global, so battles are made and run one
 * after another, and the tables are loaded before the first.
 */
#include "battle/buffs/Buffs.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/map/MapData.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitFactory.h"
#include "bench/Bench.h"
#include "engine/ecs/Transform.h"
#include "game/BattleFrame.h"
#include "game/CenterControlComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/units/UnitDatabase.h"

#include <cstdio>
#include <map>

using namespace Dusktide;

namespace {

constexpr float FrameTime = 1 / 30.0f;

enum class Crowd {
    Plain,  // zombies and four kinds of humans, all over the town
    Mixed,  // everybody there is but the bosses, with buffs, on burning and oily ground
    Packed, // zombies round four humans who never fall
    Idle,   // zombies without prey
    Gate,   // zombies on one side of a wall, humans on the other
};

// Streets between houses of two rooms, each with an open door.
std::string Town(int blocks, bool hasWall) {
    constexpr const char* block[] = {
        "............", ".#########..", ".#   #   #..", ".#   #   #..", ".#       #..", ".#   #   #..",
        ".#   #   #..", ".####.####..", "............", "......oo....", "............", "............",
    };
    std::string map = "0,0";
    for (int y = 0; y < blocks * 12; ++y) {
        map += '\n';
        for (int x = 0; x < blocks; ++x) map += block[y % 12];
    }
    if (!hasWall) return map;
    // The wall takes the place of the middle row: 4 characters for the heading and its line break,
    // then width + 1 for each row above. For two blocks that is 12 * 25 + 4 = 304. The new row is
    // as long as the old, 12 + 2 + 10 = 24, so nothing below it shifts; its two dots are the gate.
    const size_t width = blocks * 12, row = width / 2 * (width + 1) + 4;
    return map.replace(row, width, std::string(width / 2, '#') + ".." + std::string(width / 2 - 2, '#'));
}

// Of everything that moves: the same on every run, whatever the number of threads.
uint32_t HashOf(World& world) {
    // The bits of the floats go in, so the slightest drift changes the result. The mixing depends
    // on the order of the units, hence ForEachInOrder.
    uint32_t hash = 2166136261u;
    world.ForEachInOrder(With<UnitData>, [&](const Translation& at, const SpeedData& speed) {
        for (float value : {at.Value.X, at.Value.Y, at.Value.Z, speed.SpeedTest})
            hash = (hash ^ std::bit_cast<uint32_t>(value)) * 16777619u;
    });
    return hash;
}

int PickUnit(Crowd crowd, bool isZombie, Random& random) {
    if (crowd != Crowd::Mixed) return isZombie ? 10000 : random.Int(0, 3);
    const auto& [humans, zombies] = *ConfigComponent::Get<UnitDatabase>();
    const auto& side = isZombie ? zombies : humans;
    // Draws again until it isn't a boss, so each side needs at least one unit that is none.
    for (;;) {
        const UnitDataConfig& unit = side[static_cast<size_t>(random.Int(0, static_cast<int>(side.size())))];
        if (!unit.IsBoss) return unit.UnitId;
    }
}

void AddBuff(World& world, Entity unit, Random& random) {
    const float time = random.Float(1, 20);
    switch (random.Int(0, 6)) {
    case 0:
        return world.Add(unit, SlowDown{unit, time, {0.5f, 0}});
    case 1:
        return world.Add(unit, Sprint{unit, time, {0.5f, 0}});
    case 2:
        return world.Add(unit, Poison{unit, time, 1, 0, 1});
    case 3:
        return world.Add(unit, Stealth{unit, time});
    case 4:
        return world.Add(unit, Blinding{unit, time, 0.5f});
    default:
        return world.Add(unit, AbsorbZombie{unit, time, 0.01f});
    }
}

class Battle {
public:
    // The town grows with the units in whole blocks: for 1000, sqrt(10000) / 12 = 8.33 gives 8
    // blocks, 96 by 96 cells. The grid is set before the quadrants are laid out, and both before
    // anyone is spawned.
    explicit Battle(int units, Crowd crowd = Crowd::Plain) : World(BattleFrame()) {
        World.Seed(1);
        // Ten cells for each unit, whatever their number.
        const MapData map =
            MapData::Read(Town(static_cast<int>(std::lround(std::sqrt(units * 10.0) / 12)), crowd == Crowd::Gate));
        MapSystem::SetGrid(map.Grid, map.WallGrid);
        QuadrantSystem::InitMapSetting();
        Random::Shared() = Random(1);
        Random random(1);
        const Float2 size{static_cast<float>(map.Grid.Width), static_cast<float>(map.Grid.Height)}, middle = size / 2;
        // Packed puts its crowd on 36 * 36 = 1296 cells, fewer than the 2000 units it is measured
        // with.
        const Float2 area = crowd == Crowd::Packed ? Float2{36, 36} : crowd == Crowd::Gate ? Float2{60, 60} : size;
        for (int i = 0; crowd == Crowd::Packed && i < 4; ++i) {
            const Float2 at = middle + Float2{i % 2 * 1.5f, i / 2 * 1.5f};
            World.Set(Spawn(crowd, false, random, at), HPData{Value(1e9f)});
        }
        while (units > 0) {
            const Float2 at = middle + area * Float2{random.Float(-0.5f, 0.5f), random.Float(-0.5f, 0.5f)};
            // A place that can't be walked on is drawn anew without counting, so exactly `units`
            // are placed.
            if (!map.Grid.GetGridObject(map.Grid.GetXY(at)).IsWalkable) continue;
            const bool hasTwoSides = crowd == Crowd::Plain || crowd == Crowd::Mixed;
            // Sides alternate with the count in Plain and Mixed; at the gate the place decides,
            // and in the other two crowds everyone placed here is a zombie.
            const bool isZombie = hasTwoSides ? units % 2 : crowd != Crowd::Gate || at.Y < middle.Y;
            const Entity unit = Spawn(crowd, isZombie, random, at);
            --units;
            if (crowd != Crowd::Mixed) continue;
            // The count has gone down already: 1000 units leave 999 to 0, so 334 get a buff, and
            // 10 stand on fire and 10 on oil.
            if (units % 3 == 0) AddBuff(World, unit, random);
            if (units % 100 == 0) World.Create(FireTerrain{1}, TerrainData{1}, Translation{{at.X, at.Y, 0}});
            if (units % 100 == 1) World.Create(OilTerrain{0.3f, 5}, TerrainData{1}, Translation{{at.X, at.Y, 0}});
        }
    }
    Engine::World World;

private:
    static Entity Spawn(Crowd crowd, bool isZombie, Random& random, Float2 at) {
        return UnitFactory::SpawnUnitEntity(isZombie ? Constant::PlayerZombieTeamId : Constant::HumanTeamId,
                                            PickUnit(crowd, isZombie, random), {at.X, at.Y, 0});
    }
};

struct Milliseconds {
    double Average = 0, Longest = 0; // of a frame
};

// Every run is the same battle, so each frame and each system counts as fast as it ever was: what the rest of the
// machine does meanwhile is left out. A pause between frames would let it into the caches.
Milliseconds Measure(int units, int threads, Crowd crowd = Crowd::Plain) {
    constexpr int frames = 300, runs = 15, listed = 5;
    Threads::SetCount(threads);
    std::vector<double> shortest(frames, 1e9);
    std::map<std::string, float> systems;
    for (int run = 0; run < runs; ++run) {
        Battle battle(units, crowd);
        // The updates go on through one battle, so frame 40 is compared only with frame 40 of the
        // other runs.
        for (double& frame : shortest)
            frame = std::min(frame, Bench::ShortestSeconds(1, [&] { battle.World.Update(FrameTime); }));
        for (const auto& [name, milliseconds] : battle.World.SlowestSystems(1000)) {
            // Inserts only if the system is new; otherwise its best time so far is found, and then
            // lowered if this run was faster.
            float& best = systems.try_emplace(name, milliseconds).first->second;
            best = std::min(best, milliseconds);
        }
    }
    std::vector<World::SystemTime> slowest;
    for (const auto& [name, milliseconds] : systems) slowest.push_back({name, milliseconds});
    std::ranges::sort(slowest, std::greater(), &World::SystemTime::Milliseconds);
    // Needs at least five systems. The list goes to stderr, apart from the hashes on stdout.
    for (int i = 0; i < listed; ++i)
        std::fprintf(stderr, "    %-28s %.3f ms\n", slowest[i].Name.c_str(), slowest[i].Milliseconds);
    Milliseconds time;
    // Seconds become milliseconds. The longest is the slowest of the best times, so a frame that
    // was slow in just one run doesn't show.
    for (double frame : shortest) {
        time.Average += frame / frames * 1000;
        time.Longest = std::max(time.Longest, frame * 1000);
    }
    return time;
}

} // namespace

BENCH(battle) {
    ConfigComponent::LoadNow();
    CenterControlComponent::LoadResource();
    UserData::Instance().InitStatValue();
    UserData::Instance().IncrementalUpdateSkinData();
    // Measure changes the number of threads and leaves it so; this one is put back at the end.
    const int threads = Threads::Count();
    for (int units : {250, 1000, 4000}) {
        const std::string name = "battle." + std::to_string(units);
        Bench::Figure(name + ".one_ms", Measure(units, 1).Average, "ms");
        Bench::Figure(name + ".all_ms", Measure(units, threads).Average, "ms");
    }
    Bench::Figure("battle.mixed.1000.one_ms", Measure(1000, 1, Crowd::Mixed).Average, "ms");
    Bench::Figure("battle.packed.2000.one_ms", Measure(2000, 1, Crowd::Packed).Average, "ms");
    Bench::Figure("battle.idle.2000.one_ms", Measure(2000, 1, Crowd::Idle).Average, "ms");
    // The longest frame, because an average would hide it: a single frame of 30 ms adds only 30 /
    // 300 = 0.1 ms.
    Bench::Figure("battle.gate.2000.longest_ms", Measure(2000, 1, Crowd::Gate).Longest, "ms");
    // For each crowd the hashes with 1, 2 and 8 threads must be the same; they are printed here,
    // not compared.
    for (const Crowd crowd : {Crowd::Plain, Crowd::Mixed})
        for (int count : {1, 2, 8}) {
            Threads::SetCount(count);
            Battle battle(1000, crowd);
            for (int frame = 0; frame < 1000; ++frame) battle.World.Update(FrameTime);
            std::printf("battle.%shash %08x %d threads\n", crowd == Crowd::Mixed ? "mixed." : "", HashOf(battle.World),
                        count);
        }
    Threads::SetCount(threads);
}
