#include "battle/bosses/Boss.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/CameraControl.h"
#include "engine/ecs/Transform.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"

namespace Dusktide {

void MarkCharge(Entity boss, Float3 from, Float3 to, float seconds, float speed) {
    const float length = Distance(from.Xy(), to.Xy());
    if (length <= 0) return;
    constexpr Float3 underEverybody{0, 0, 1};
    const Float3 way = (to - from) / length;
    const Quaternion direction = Quaternion::RotateZ(std::atan2(-way.X, way.Y));
    for (float at = 0; at < length; ++at) {
        const Entity tile = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ChargeLane,
                                                                       .Position = from + way * at + underEverybody,
                                                                       .UseCustomLifeTime = true,
                                                                       .LifeTime = seconds + at / speed});
        Commands().Add(tile, Rotation{direction});
        Commands().Add(tile, BelongsToBoss{boss});
        Commands().Add(tile, ChargeMark{});
    }
    const Entity end = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ChargeEnd,
                                                                  .Position = to + Float3{0, -1, 0.9f},
                                                                  .UseCustomLifeTime = true,
                                                                  .LifeTime = seconds + length / speed});
    Commands().Add(end, BelongsToBoss{boss});
    Commands().Add(end, ChargeMark{});
}

void BossTurnsEvent::Action() const {
    using namespace KorvaneFramework::Runtime;
    if (CameraControl::HasInstance()) CameraControl::Instance().ShakeCamera(3, 1);
    if (auto* audio = Game::GetFrameworkComponent<AudioComponent>())
        audio->PlaySound(SoundModuleType::Sound, AudioEnum::Sound_BossTurns);
}

} // namespace Dusktide
