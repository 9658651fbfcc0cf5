#pragma once

#include "engine/ecs/World.h"

namespace Engine {

// One piece of the battle's behaviour. Write it, name it in the frame table, and it runs.
class System {
public:
    bool Enabled = true; // otherwise it is skipped
    virtual ~System() = default;
    Engine::World& World() const { return *m_World; }

protected:
    virtual void OnCreate() {} // once; the other systems of the frame can be found already
    virtual void OnUpdate() {} // every frame, also when nothing matches
    virtual void OnDestroy() {}
    virtual void OnConvert(const Conversion&) {} // scene objects have become entities; it may add to them

    // As in World, with this system's generator and its memory of what has changed.
    template <class... Args> void ForEach(const Args&... filtersAndBody) {
        m_World->Run(Options(false), filtersAndBody...);
    }
    template <class... Args> void ForEachInOrder(const Args&... filtersAndBody) {
        m_World->Run(Options(true), filtersAndBody...);
    }
    template <class Body> void ParallelFor(int count, const Body& body) { m_World->ParallelFor(count, body); }

    // For draws on the main thread; loop bodies take a Random& instead.
    Random& Generator() { return m_Random; }

private:
    friend class Engine::World;
    Engine::World::LoopOptions Options(bool inOrder) const { return {inOrder, m_PreviousUpdate, m_Random.State}; }

    Engine::World* m_World = nullptr;
    Random m_Random; // drawn from once an update, so all loops of an update start from the same state
    uint32_t m_PreviousUpdate = 0, m_ThisUpdate = 0;
};

} // namespace Engine
