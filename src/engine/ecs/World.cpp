/*
 * Runs a world's systems and carries out changes to its entities. The constructor makes the
 * systems in the frame's order, and Update runs them in that order, with recorded destruction
 * played back before them and the other recorded commands after them. Direct changes reach the
 * entity store at once, and those that create an entity or write a placement also refill
 * LocalToWorld. Loops find their query through a site that remembers it together with the world's
 * number. While a loop's body runs, direct changes and query lookups throw.
 */
#include "engine/ecs/World.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/System.h"
#include "engine/ecs/Transform.h"

#include <chrono>
#include <stdexcept>

namespace Engine {

// Systems sit on the heap, so the raw pointers in m_Systems stay good while the list of steps
// grows.
struct World::Step {
    std::unique_ptr<Engine::System> System;
    std::string Name;
    float Milliseconds = 0;
};

namespace {

// In order of creation, so the destructor can fall back on the newest world that is left.
std::vector<World*>& AllWorlds() {
    static std::vector<World*> worlds;
    return worlds;
}

void RequireNoLoop() {
    if (LoopContext::Current) throw std::logic_error("a loop's body changes entities through Commands() only");
}

} // namespace

World::World() : World(Frame()) {}

World::World(const Frame& frame) {
    // Numbers start at 1, so a site that still holds 0 matches no world.
    static uint64_t lastNumber = 0;
    m_Number = ++lastNumber;
    AllWorlds().push_back(this);
    s_Current = this;
    for (const Frame::Entry& entry : frame) {
        Step& step = m_Steps.emplace_back(Step{entry.Make()});
        System& system = *step.System;
        step.Name = PlainName(typeid(system));
        system.m_World = this;
        m_Systems[typeid(system)] = &system;
    }
    // Needs the finished list of steps, and comes before OnCreate so that the generators are ready
    // there. By then all systems are registered and can find each other.
    Seed(static_cast<uint32_t>(Time::UtcTicks()));
    for (Step& step : m_Steps) Guard(step.Name, [&] { step.System->OnCreate(); });
}

World::~World() {
    for (Step& step : m_Steps) Guard(step.Name, [&] { step.System->OnDestroy(); });
    m_Steps.clear();
    std::erase(AllWorlds(), this);
    if (s_Current == this) s_Current = AllWorlds().empty() ? nullptr : AllWorlds().back();
}

World& World::Current() { return *s_Current; }

void World::Seed(uint32_t seed) {
    m_Random = Random(seed);
    // By name, so that one more system changes nothing for the others.
    for (Step& step : m_Steps) {
        uint32_t hash = seed;
        // An FNV-1a step, begun from the seed. Without the cast, a letter above 127 could turn
        // negative and flip all the upper bits.
        for (const char letter : step.Name) hash = (hash ^ static_cast<unsigned char>(letter)) * 0x01000193u;
        step.System->m_Random = Random(hash);
    }
}

// Update(0.05f, 2, 0.02f) runs the systems twice with a DeltaTime() of 0.02 and leaves it at 0.05.
// Both playbacks happen in each step, not once a call.
void World::Update(float deltaTime, int steps, float step) {
    RequireNoLoop();
    World* const before = std::exchange(s_Current, this);
    m_DeltaTime = step;
    while (steps-- > 0) {
        m_Store.DropEmptyTables();
        m_Playback.Run(m_DestroyCommands);
        for (Step& system : m_Steps) Update(system);
        // Gives the playback a clock value of its own, later than that of the last system.
        ++m_Store.Clock;
        m_Playback.Run(m_Commands);
    }
    m_DeltaTime = deltaTime;
    s_Current = before;
}

void World::Update(Step& step) {
    Engine::System& system = *step.System;
    const auto start = std::chrono::steady_clock::now();
    if (system.Enabled) {
        // With the clock at 7 and a last run at 3, this run gets 8 and m_PreviousUpdate becomes 3.
        // A disabled system keeps both values, so its next run looks back to before the pause.
        system.m_PreviousUpdate = std::exchange(system.m_ThisUpdate, ++m_Store.Clock);
        system.m_Random.Next();
        Guard(step.Name, [&] { system.OnUpdate(); });
    }
    const std::chrono::duration<float, std::milli> time = std::chrono::steady_clock::now() - start;
    // A moving average that takes in a thirtieth of the difference: from 0, a steady 3 ms gives
    // 0.1, then about 0.197. Disabled systems are timed too and sink towards 0.
    step.Milliseconds += (time.count() - step.Milliseconds) / 30;
}

void World::Convert(const Conversion& conversion) {
    for (Step& step : m_Steps) Guard(step.Name, [&] { step.System->OnConvert(conversion); });
}

System* World::FindSystem(std::type_index type) const {
    const auto found = m_Systems.find(type);
    return found == m_Systems.end() ? nullptr : found->second;
}

void World::Enable(const Frame& systems, bool enable) {
    for (const Frame::Entry& entry : systems)
        if (System* system = FindSystem(entry.Type)) system->Enabled = enable;
}

std::vector<World::SystemTime> World::SlowestSystems(int count) const {
    std::vector<SystemTime> times;
    for (const Step& step : m_Steps) times.push_back({step.Name, step.Milliseconds});
    std::stable_sort(times.begin(), times.end(), [](auto& a, auto& b) { return a.Milliseconds > b.Milliseconds; });
    times.resize(std::min<size_t>(times.size(), count));
    return times;
}

void World::Place(Entity entity) { FillLocalToWorld(m_Store, entity); }

std::vector<Entity> World::Create(const Archetype& archetype, int count) {
    RequireNoLoop();
    std::vector<Entity> entities(count);
    for (Entity& entity : entities) entity = m_Store.Reserve();
    m_Store.Place(entities, m_Store.TableFor(archetype));
    for (Entity entity : entities) Place(entity);
    return entities;
}

Entity World::Clone(Entity original) {
    RequireNoLoop();
    if (!Exists(original)) return {};
    // The identifier reserved here is meant for the original's own copy, which has to come first
    // in the list.
    const std::vector<Entity> copies = m_Store.Clone(original, m_Store.Reserve());
    for (Entity copy : copies) Place(copy);
    return copies.front();
}

void World::Destroy(std::span<const Entity> entities) {
    RequireNoLoop();
    m_Store.Destroy(entities);
}

void World::DestroyAll() {
    RequireNoLoop();
    m_Commands.Clear();
    m_DestroyCommands.Clear();
    m_Store.DestroyAll();
}

// Returns false when nothing was stored; the caller's component then still owns its memory. After
// true, a buffer's memory belongs to the store, because its bytes were copied as they are.
bool World::Write(Entity entity, ComponentId type, const void* value, bool add) {
    RequireNoLoop();
    Table* table = m_Store.TableOf(entity);
    if (!table) return false;
    const auto& [info, size, elementSize, isRare] = ComponentType::Of(type);
    const bool isNew = !m_Store.Find(entity, type);
    if (isNew && !add) return false;
    if (isNew && isRare) m_Store.AddRare(entity, type);
    if (isNew && !isRare) m_Store.Move({&entity, 1}, table, m_Store.With(*table, type));
    // Looked up again, since the move has put the entity into another table.
    void* component = m_Store.Find(entity, type);
    // The copy below overwrites the old buffer's pointer, so its memory has to go first.
    if (elementSize) static_cast<BufferStorage*>(component)->Free();
    if (size) std::memcpy(component, value, size);
    m_Store.MarkWritten(entity, type);
    // A LocalToWorld that was just added is computed at once, whatever value came with it; one set
    // later keeps the given value.
    if (IsPlacement(type) || (isNew && type == IdOf<LocalToWorld>())) Place(entity);
    return true;
}

void World::Remove(Entity entity, ComponentId type) {
    RequireNoLoop();
    if (!m_Store.Find(entity, type)) return;
    if (ComponentType::Of(type).IsRare) return m_Store.RemoveRare(entity, type);
    Table* table = m_Store.TableOf(entity);
    m_Store.Move({&entity, 1}, table, m_Store.Without(*table, type));
}

Query& World::QueryAt(QuerySite& site, void (*describe)(QueryTypes&)) {
    if (LoopContext::Current) throw std::logic_error("a loop's body can't ask who else matches something");
    // The site is static and shared by all worlds, so a different number means looking the query
    // up again. Sites with equal types share one query within a world.
    if (site.World == m_Number) return *site.Query;
    QueryTypes types;
    describe(types);
    const auto known = std::find_if(m_Queries.begin(), m_Queries.end(), [&](auto& q) { return q->Types() == types; });
    site.Query = known != m_Queries.end() ? known->get() : m_Queries.emplace_back(new Query(std::move(types))).get();
    site.World = m_Number;
    return *site.Query;
}

void World::Run(QuerySite& site, void (*describe)(QueryTypes&), LoopRows rows, const void* body,
                const LoopOptions& options) {
    Query& query = QueryAt(site, describe);
    const int all = query.Refresh(m_Store, options.ChangedSince);
    if (!all) return;
    // Called with a range of rows. Each call makes its own LoopRandom from the same seed, so
    // threads share no generator.
    const auto run = [&](int row, int count) {
        LoopRandom random{options.Random};
        query.ForEachPart(row, count, [&](const Query::Part& part, int index) { rows(body, part, index, random); });
    };
    m_Loops.Run(site, all, run, options.InOrder);
}

void World::ThrowMissing(ComponentId type) {
    throw std::out_of_range("no " + ComponentType::Of(type).Name() + " on this entity");
}

} // namespace Engine
