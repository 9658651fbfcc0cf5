#pragma once

#include "engine/core/Ref.h"
#include "engine/draw/SpriteBatch.h"
#include "engine/ecs/System.h"

namespace Engine {
class Camera;
}

namespace EcsSpriteSheetRender {

using namespace Engine;

// Draws every sprite that the main camera sees, the farthest first.
class SpriteSheetRenderSystem final : public System, public Tracked {
public:
    static inline bool Instanced = true; // false: a call for each sprite, for graphics cards that can't do better

    const std::vector<SpriteInstance>& Visible() const { return m_Visible; }

private:
    void OnCreate() override;
    void OnUpdate() override;
    void Collect(const Camera& camera);

    std::vector<SpriteInstance> m_Visible;
    SpriteBatch m_Batch;
};

} // namespace EcsSpriteSheetRender
