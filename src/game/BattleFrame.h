#pragma once

#include "engine/core/Ref.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/World.h"

namespace Dusktide {

Engine::Frame BattleFrame();

// The running game's entity world. It lives as long as the program and is stepped after all scene objects.
class BattleWorld : public Engine::Tracked {
public:
    BattleWorld();

private:
    Engine::World m_World;
};

} // namespace Dusktide
