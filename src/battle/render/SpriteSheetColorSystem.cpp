#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

// Lets the white flash of a hit fade.
class SpriteSheetColorSystem final : public System {
    void OnUpdate() override;
};

void SpriteSheetColorSystem::OnUpdate() {
    constexpr float fading = 2; // a second
    const float faded = fading * Dusktide::TimeSystem::DeltaTime();
    ForEach([=](SpriteColor& color) {
        const float white = color.WhiteProgress - faded;
        color.WhiteProgress = white > 0 ? white : 0;
    });
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetColorSystem)
