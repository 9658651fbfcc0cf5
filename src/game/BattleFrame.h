#pragma once

#include "engine/core/Ref.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/World.h"

namespace Dusktide {

Engine::Frame BattleFrame();

// Everything in a battle is made for 30 frames a second. A longer frame is played as several of just that length:
// shorter or longer steps would decide battles otherwise. What the last one plays too much, the next frame leaves out.
void PlayFrame(Engine::World& world, float seconds);

// The running game's entity world. It lives as long as the program and is stepped after all scene objects.
class BattleWorld : public Engine::Tracked {
public:
    BattleWorld();

private:
    Engine::World m_World;
};

} // namespace Dusktide
