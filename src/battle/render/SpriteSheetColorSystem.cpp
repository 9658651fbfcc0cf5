#include "battle/render/SpriteSheetColorSystem.h"

#include "battle/world/TimeSystem.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

void SpriteSheetColorSystem::OnUpdate() {
    constexpr float fading = 2; // a second
    const float faded = fading * Dusktide::TimeSystem::DeltaTime();
    ForEach([=](SpriteColor& color) {
        const float white = color.WhiteProgress - faded;
        color.WhiteProgress = white > 0 ? white : 0;
    });
}

} // namespace EcsSpriteSheetRender
