#pragma once

#include "engine/core/Ref.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/World.h"

namespace Dusktide {

Engine::Frame BattleFrame();

// Turns the systems that fight, think and walk on when a battle begins and off when it ends. All others always run.
void SetGameSystemStatus(bool enable);

// The running game's entity world. It lives as long as the program and is stepped after all scene objects.
class BattleWorld : public Engine::Tracked {
public:
    BattleWorld();

private:
    Engine::World m_World;
};

} // namespace Dusktide
