#pragma once

#include "engine/core/Log.h"
#include "engine/ecs/ComponentType.h"
#include "engine/ecs/ParallelQueue.h"
#include "engine/ecs/World.h"

namespace Dusktide {

using namespace Engine;

class EcsEventTrigger {
public:
    EcsEventTrigger();
    virtual ~EcsEventTrigger();
    EcsEventTrigger(const EcsEventTrigger&) = delete;

    virtual void Trigger() = 0; // handles what has come since the last time
    const Engine::World& World;
};

// What happened, and what the main thread does about it.
template <class T>
concept IEvent = requires(T event) {
    event.Action();
};

// Brings news from battle loops to the main thread, where the player's data, the screen and the unit factory live. A
// system keeps one as a member and its loops add to it; near the end of the same frame each Action runs.
//
//     struct AddEnergy {
//         float Energy;
//         void Action() const { ... }
//     };
//     EcsEvent<AddEnergy> m_AddEnergy;
template <IEvent T> class EcsEvent final : public EcsEventTrigger {
public:
    void Add(const T& event) { m_Events.Add(event); }
    void Trigger() override {
        m_Events.Drain([](T& event) { Guard(PlainName(typeid(T)), [&] { event.Action(); }); });
    }

private:
    ParallelQueue<T> m_Events;
};

} // namespace Dusktide
