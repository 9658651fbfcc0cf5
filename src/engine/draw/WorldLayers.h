#pragma once

#include "engine/core/Ref.h"

#include <functional>

namespace Engine {

class Camera;

// What the scene shows below the canvases, from the ground up.
enum class WorldLayer { Ground, Blood, Sprites, Texts };

namespace WorldLayers {

// Called in every frame with the main camera until the owner is gone; within a layer in the order of adding.
void Add(const Tracked& owner, WorldLayer layer, std::function<void(const Camera&)> draw);

// By the frame loop. Between the two, canvases draw what lies on the ground.
void DrawGround(); // the background, ground and blood
void DrawSprites();

} // namespace WorldLayers
} // namespace Engine
