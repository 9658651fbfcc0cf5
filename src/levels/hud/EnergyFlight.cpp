/*
 * Sends seven bolts one after another from a place in the world to the icon of the energy counter,
 * which gives a small punch as a bolt lands. A bolt destroys itself then; no amount of energy
 * changes here.
 */
#include "levels/hud/EnergyFlight.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Tween.h"
#include "levels/hud/Main.h"
#include "tables/Game.h"

namespace Dusktide {

void ShowEnergyFlight(Float3 from) {
    if (!Game::MainHUD) return;
    Object& counter = *Game::MainHUD->EnergyCounter->Find("Icon");
    constexpr int bolts = 7;
    for (int i = 0; i < bolts; ++i)
        Assets::Instantiate("Skill/EnergyBolt.prefab", Game::MainHUD->Owner())
            .OnComplete(&counter, [=, &counter](const AssetHandle& load) {
                Object* bolt = load.Instance();
                if (!bolt) return;
                // Gives -1.5, 0 and 1.5 in turn, so that neighbours curve to different sides.
                const float aside = static_cast<float>(i % 3 - 1) * 1.5f;
                const auto fly = [=, &counter](float t) {
                    const Float3 arc{aside * std::sin(t * Pi), 0, 0};
                    // Reads the counter's place at each step, so the bolt still lands there if the
                    // counter moves.
                    bolt->SetWorldPosition(Lerp(from, counter.WorldPosition(), t) + arc);
                    bolt->LocalScale = Float3{1, 1, 1} * std::min(t * 6, 1.0f);
                };
                TweenValue(bolt, 0, 1, 0.55f, fly)
                    .SetEase(Ease::InQuad)
                    .SetDelay(static_cast<float>(i) * 0.07f)
                    .OnComplete([bolt, &counter] {
                        PunchScale(counter, {0.25f, 0.25f, 0}, 0.2f, 1);
                        bolt->Destroy();
                    });
            });
}

} // namespace Dusktide
