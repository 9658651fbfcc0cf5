/*
 * Lets a test run its own code as the update of a real system, so that commands, loops and change
 * filters behave as in a game. RunFrame hands the function to Script and updates the world once.
 */
#pragma once

#include "engine/ecs/Step.h"

#include <functional>

namespace Engine {

// A world whose only system does what a test tells it to.
class ScriptedWorld {
public:
    ScriptedWorld() : World(Frame{Step<Script>()}) {}

    void RunFrame(std::function<void()> update = [] {}) {
        // Replaced in each frame, even by nothing, because the previous function may refer to
        // locals that are gone.
        World.FindSystem<Script>()->Update = std::move(update);
        World.Update(0.1f);
    }

    struct Script final : System {
        std::function<void()> Update;
        void OnUpdate() override { Update(); }

        template <class T> void LookAtChanged(std::vector<Entity>& seen) {
            ForEachInOrder(Changed<T>, [&](Entity entity) { seen.push_back(entity); });
        }
        uint32_t State() { return Generator().State; }
        void Draw(std::vector<uint32_t>& drawn) {
            ForEach([&](int index, Random& random) { drawn[index] = random.Next(); });
        }
    };
    Engine::World World;
};

} // namespace Engine
