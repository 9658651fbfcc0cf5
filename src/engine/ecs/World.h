#pragma once

#include "engine/ecs/CommandBuffer.h"
#include "engine/ecs/Loop.h"
#include "engine/ecs/LoopBody.h"
#include "engine/ecs/Playback.h"

#include <string>
#include <typeindex>

namespace Engine {

class Conversion;
class Frame;
class System;

// The entity world: who is there, the systems that move them, and the frame that runs the systems in order.
class World {
public:
    World();
    explicit World(const Frame& frame);
    ~World();
    World(const World&) = delete;
    static World& Current(); // the one that updates, else the one made last

    void Update(float deltaTime) { Update(deltaTime, 1, deltaTime); }
    void Update(float deltaTime, int steps, float step); // only what runs in it is told the length of a step
    float DeltaTime() const { return m_DeltaTime; }
    void Seed(uint32_t seed); // starts all generators afresh; otherwise the clock does

    template <class T> T* FindSystem() const { return static_cast<T*>(FindSystem(typeid(T))); }
    void Enable(const Frame& systems, bool enable); // those of them that this world has
    struct SystemTime {
        std::string Name;
        float Milliseconds; // a frame, on average over the last frames
    };
    std::vector<SystemTime> SlowestSystems(int count) const;

    // At once, on the main thread, outside of loops. What is meant for an entity that is gone does nothing.
    Entity Create(const Archetype& archetype) { return Create(archetype, 1)[0]; }
    std::vector<Entity> Create(const Archetype& archetype, int count);
    template <class... T> Entity Create(T... components);
    Entity Clone(Entity original); // with its linked group, without the TemplateEntity tag
    void Destroy(Entity entity) { Destroy(std::span(&entity, 1)); } // with its linked group
    void Destroy(std::span<const Entity> entities);
    void DestroyAll(); // templates too, and whatever is still recorded in command buffers
    template <class T> void Add(Entity entity, T component = {}) { Write(entity, std::move(component), true); }
    template <class T> void Set(Entity entity, T component) { Write(entity, std::move(component), false); }
    template <class T> void Remove(Entity entity) { Remove(entity, IdOf<T>()); }
    void Remove(Entity entity, ComponentId type);
    template <class T> void Append(Entity entity, const T& element) { // nothing where there is no such buffer
        if (Buffer<T>* buffer = Edit<Buffer<T>>(entity)) buffer->Add(element);
    }

    bool Exists(Entity entity) const { return m_Store.Exists(entity); }
    template <class T> bool Has(Entity entity) const { return TryGet<T>(entity) != nullptr; }
    template <class T> const T* TryGet(Entity entity) const { return m_Store.TryGet<T>(entity); }
    template <class T> const T& Get(Entity entity) const { // throws when it isn't there
        if (const T* component = TryGet<T>(entity)) return *component;
        ThrowMissing(IdOf<T>());
    }
    // For writing; empty when it isn't there. Inside loops only for what no other row touches.
    template <class T> T* Edit(Entity entity) {
        m_Store.MarkWritten(entity, IdOf<T>());
        return static_cast<T*>(m_Store.Find(entity, IdOf<T>()));
    }

    // Filters, then the body. Its parameters say what it needs of each entity: Entity, int (its index in the query),
    // Random& (its own generator), T& (written), const T& (read), T* (empty when missing), buffers like components.
    // All entities at once on all threads; finished when the call returns.
    template <class... Args> void ForEach(const Args&... filtersAndBody) {
        Run({.Random = m_Random.Next()}, filtersAndBody...);
    }
    // One after the other on this thread: for bodies that touch more than the entity world.
    template <class... Args> void ForEachInOrder(const Args&... filtersAndBody) {
        Run({.InOrder = true, .Random = m_Random.Next()}, filtersAndBody...);
    }
    template <class Body> void ParallelFor(int count, const Body& body); // body(int index)

    template <class... Filters> int Count(const Filters&... filters);
    template <class... Filters> std::vector<Entity> Entities(const Filters&... filters);
    // A copy of one component of all who match, in the order of Entities().
    template <class T, class... Filters> std::vector<T> Values(const Filters&... filters);

    // Played back at the end of the frame.
    CommandBuffer& Commands() { return LoopContext::Current ? *LoopContext::Current->Commands : m_Commands; }
    // At the beginning of the next frame: what it destroys is still there until then.
    CommandBuffer& DestroyCommands() {
        return LoopContext::Current ? *LoopContext::Current->DestroyCommands : m_DestroyCommands;
    }

    const EntityStore& Store() const { return m_Store; }
    void Convert(const Conversion& conversion); // asks all systems

private:
    friend class System;
    struct Step;
    struct LoopOptions {
        bool InOrder = false;
        uint32_t ChangedSince = 0;
        uint32_t Random = 0;
    };
    struct QuerySite : LoopSite {
        uint64_t World = 0;
        Engine::Query* Query = nullptr;
    };

    Query& QueryAt(QuerySite& site, void (*describe)(QueryTypes&));
    template <class... Args> void Run(const LoopOptions& options, const Args&... filtersAndBody);
    void Run(QuerySite& site, void (*describe)(QueryTypes&), LoopRows rows, const void* body,
             const LoopOptions& options);
    template <class T> void Write(Entity entity, T component, bool add);
    bool Write(Entity entity, ComponentId type, const void* value, bool add);
    void Place(Entity entity);
    System* FindSystem(std::type_index type) const;
    void Update(Step& step);
    [[noreturn]] static void ThrowMissing(ComponentId type);

    static inline World* s_Current = nullptr;

    EntityStore m_Store;
    CommandBuffer m_Commands{m_Store}, m_DestroyCommands{m_Store};
    Loops m_Loops{m_Store, m_Commands, m_DestroyCommands};
    Playback m_Playback{m_Store};
    std::vector<std::unique_ptr<Query>> m_Queries;
    std::vector<Step> m_Steps;
    std::unordered_map<std::type_index, System*> m_Systems;
    uint64_t m_Number; // tells worlds apart that follow each other at one address
    Random m_Random;   // for loops that belong to no system
    float m_DeltaTime = 0;
};

template <class... T> Entity World::Create(T... components) {
    static const Archetype archetype = Archetype::Of<T...>();
    const Entity entity = Create(archetype);
    (Write(entity, std::move(components), IsRare<T>), ...);
    Place(entity);
    return entity;
}

template <class T> void World::Write(Entity entity, T component, bool add) {
    if (Write(entity, IdOf<T>(), &component, add))
        if constexpr (IsBuffer<T>) new (&component) T(); // the world owns its memory now
}

template <class... Args> void World::Run(const LoopOptions& options, const Args&... filtersAndBody) {
    using Body = typename decltype((std::type_identity<Args>(), ...))::type; // the last one
    const void* body = nullptr;
    ((body = &filtersAndBody), ...);
    static constinit QuerySite site; // each body is a type of its own, so this is one per place in the code
    Run(
        site, [](QueryTypes& types) { (Describe<Args>(types), ...); }, LoopBody<Body>::Run, body, options);
}

template <class Body> void World::ParallelFor(int count, const Body& body) {
    static constinit LoopSite site;
    if (count <= 0) return;
    const auto run = [&](int first, int rows) {
        for (int i = first; i < first + rows; ++i) body(i);
    };
    m_Loops.Run(site, count, run, false, 1); // a few long tasks are worth a thread each
}

template <class... Filters> int World::Count(const Filters&...) {
    static constinit QuerySite site;
    return QueryAt(site, [](QueryTypes& types) { (Describe<Filters>(types), ...); }).Refresh(m_Store, 0);
}

template <class... Filters> std::vector<Entity> World::Entities(const Filters&... filters) {
    std::vector<Entity> entities;
    ForEachInOrder(filters..., [&](Entity entity) { entities.push_back(entity); });
    return entities;
}

template <class T, class... Filters> std::vector<T> World::Values(const Filters&... filters) {
    std::vector<T> values;
    ForEachInOrder(filters..., [&](const T& value) { values.push_back(value); });
    return values;
}

// The same for the current world, short enough for loop bodies and the functions they call.
inline CommandBuffer& Commands() { return World::Current().Commands(); }
inline CommandBuffer& DestroyCommands() { return World::Current().DestroyCommands(); }
inline bool Exists(Entity entity) { return World::Current().Exists(entity); }
template <class T> bool Has(Entity entity) { return World::Current().Has<T>(entity); }
template <class T> const T* TryGet(Entity entity) { return World::Current().TryGet<T>(entity); }
template <class T> const T& Get(Entity entity) { return World::Current().Get<T>(entity); }
template <class T> T* Edit(Entity entity) { return World::Current().Edit<T>(entity); }

} // namespace Engine
