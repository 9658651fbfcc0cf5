/*
 * Times three costs of the entity world: a loop over components against the same loop over plain
 * arrays, adding and removing a component on a thousand units, and a query that matches nobody.
 * Each measurement builds a World of its own and keeps its shortest run. The group sets the thread
 * count to one before them and restores the old count afterwards, so the figures speak of a single
 * thread.
 */
#include "bench/Bench.h"
#include "engine/ecs/Transform.h"

#include <array>

using namespace Engine;

namespace {

struct Velocity {
    Float3 Value;
};
struct Stamina {
    float Value, Most;
};
struct Stun {
    float Time;
};
template <int> struct Filling { // a unit carries some twenty components
    std::array<float, 6> Values;
};

constexpr int Many = 100'000;
constexpr float Step = 0.033f;

// Both loops call this, so they do the same arithmetic. Stamina stops at Most: 49.99 + 0.033 would
// pass 50 and gives 50.
constexpr auto Move = [](Translation& at, const Velocity& velocity, Stamina& stamina) {
    at.Value += velocity.Value * Step;
    stamina.Value = stamina.Value + Step < stamina.Most ? stamina.Value + Step : stamina.Most;
};

// The rival gets the same optimiser and the same promises as the world's own loop.
[[gnu::noinline, gnu::optimize("O3", "unroll-loops")]] void
MoveArrays(Translation* __restrict at, const Velocity* __restrict velocity, Stamina* __restrict stamina, int count) {
    for (int i = 0; i < count; ++i) Move(at[i], velocity[i], stamina[i]);
}

// Time of the entity loop divided by that of the arrays: 2 means that the world takes twice as
// long.
double IterateRatio() {
    World world;
    for (Entity entity : world.Create(Archetype::Of<Translation, Velocity, Stamina>(), Many)) {
        world.Set(entity, Velocity{{1, 2, 0}});
        world.Set(entity, Stamina{0, 50});
    }
    std::vector<Translation> at(Many);
    std::vector<Velocity> velocity(Many, Velocity{{1, 2, 0}});
    std::vector<Stamina> stamina(Many, Stamina{0, 50});

    double arrays = 1e9, entities = 1e9; // in turns, so that a busy machine slows both
    for (int round = 0; round < 5000; ++round) {
        arrays = std::min(
            arrays, Bench::ShortestSeconds(1, [&] { MoveArrays(at.data(), velocity.data(), stamina.data(), Many); }));
        entities = std::min(entities, Bench::ShortestSeconds(1, [&] { world.ForEach(Move); }));
    }
    return entities / arrays;
}

template <size_t... N> Archetype UnitArchetype(std::index_sequence<N...>) {
    return Archetype::Of<Translation, Rotation, Scale, LocalToWorld, Velocity, Stamina, Filling<N>...>();
}

// Of 2000 units those with an odd index, 1000, get a Stun and lose it again. The Update in between
// lets the second query find the Stuns that the first one asked for.
double ChangesMilliseconds() {
    World world;
    world.Create(UnitArchetype(std::make_index_sequence<16>()), 2000);
    const double seconds = Bench::ShortestSeconds(200, [&] {
        // Every other one, as in a battle: the rows to move don't lie side by side.
        world.ForEach(With<Stamina>, [](Entity unit, int index) {
            if (index % 2) Commands().Add(unit, Stun{1});
        });
        world.Update(Step);
        world.ForEach(With<Stun>, [](Entity unit) { Commands().Remove<Stun>(unit); });
        world.Update(Step);
    });
    return seconds * 1000;
}

// No unit has a Stun, so the body never runs and only the query is paid for. A thousand queries
// share one measurement, as a single one is too short for the clock.
double EmptyQueryNanoseconds() {
    World world;
    world.Create(UnitArchetype(std::make_index_sequence<16>()), 1000);
    constexpr int loops = 1000;
    const double seconds = Bench::ShortestSeconds(100, [&] {
        for (int i = 0; i < loops; ++i) world.ForEach([](Entity, Stun& stun) { stun.Time -= Step; });
    });
    return seconds / loops * 1e9;
}

} // namespace

BENCH(ecs) {
    const int threads = Threads::Count();
    Threads::SetCount(1);
    Bench::Figure("ecs.iterate_ratio", IterateRatio(), "ratio");
    Bench::Figure("ecs.changes_1000_ms", ChangesMilliseconds(), "ms");
    Bench::Figure("ecs.empty_query_ns", EmptyQueryNanoseconds(), "ns");
    Threads::SetCount(threads);
}
