#include "battle/bosses/Boss.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/CameraControl.h"
#include "engine/ecs/Transform.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"

namespace Dusktide {

void MarkCharge(Entity boss, Float3 from, Float3 to) {
    const float length = Distance(from.Xy(), to.Xy());
    if (length <= 0) return;
    constexpr Float3 underEverybody{0, 0, 1};
    const Float3 way = (to - from) / length;
    const Quaternion direction = Quaternion::RotateZ(std::atan2(-way.X, way.Y));
    const auto lay = [boss](SpriteSheetParticleValue what, Float3 at) {
        const Entity mark =
            SpriteSheetParticleSystem::CreateParticle({.Id = what, .Position = at, .UseCustomLifeTime = true});
        Commands().Add(mark, BelongsToBoss{boss});
        Commands().Add(mark, ChargeMark{});
        return mark;
    };
    for (float at = 0; at < length; ++at)
        Commands().Add(lay(SpriteSheetParticleValue::ChargeLane, from + way * at + underEverybody),
                       Rotation{direction});
    lay(SpriteSheetParticleValue::ChargeEnd, to + Float3{0, -1, 0.9f});
}

void BossRoarsEvent::Action() const {
    using namespace KorvaneFramework::Runtime;
    if (CameraControl::HasInstance()) CameraControl::Instance().ShakeCamera(Turns ? 4 : 2, Turns ? 1.2f : 0.6f);
    auto* audio = Game::GetFrameworkComponent<AudioComponent>();
    if (!audio) return;
    audio->PlayUISound(AudioEnum::Sound_BossTurns); // a crowd turns down whatever sounds among its blows
    if (Turns) audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BossAngry, 0.3f);
}

} // namespace Dusktide
