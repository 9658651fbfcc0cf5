/*
 * Creates short-lived pictures under the HUD's dialog root and leaves each to a tween of its own,
 * which moves, shrinks and finally destroys it.
 */
#include "ui/widgets/Sparks.h"

#include "engine/core/Random.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

void BurstSparks(const Object& from, const SpritePtr& picture, int count, float reach) {
    constexpr float lifeTime = 0.8f, fall = 170;
    if (!Game::HUD || !picture) return;
    Float3 corners[4];
    from.Rectangle->WorldCorners(corners);
    Random& random = Random::Shared();
    for (int i = 0; i < count; ++i) {
        Object& spark = Game::HUD->DialogRoot->AddChild("Spark");
        auto& image = spark.Add<Image>();
        image.Sprite = picture;
        image.RaycastTarget = false;
        image.SetNativeSize();
        spark.SetWorldPosition((corners[0] + corners[2]) * 0.5f);
        // Read only after the spark has been put in the middle, since the tween moves it from
        // here.
        const Float2 start = spark.Rectangle->AnchoredPosition;
        // Each spark has its own slice of the circle and a chance place within it: of 12, the one
        // with i = 3 flies somewhere between 90 and 120 degrees.
        const float angle = 2 * Pi * (static_cast<float>(i) + random.Float()) / static_cast<float>(count);
        const Float2 way = Float2{std::cos(angle), std::sin(angle)} * (reach * random.Float(0.6f, 1));
        const float size = random.Float(0.4f, 0.9f);
        TweenValue(&spark, 0, 1, lifeTime * random.Float(0.7f, 1),
                   [=, &spark](float t) {
                       // Fast at first, then slowing: at t = 0.5 it is 0.875 of the way out but
                       // has fallen only 170 * 0.25 = 42.5.
                       const float out = 1 - (1 - t) * (1 - t) * (1 - t);
                       spark.Rectangle->AnchoredPosition = start + way * out - Float2{0, fall * t * t};
                       const float scale = size * (1 - t * t);
                       spark.LocalScale = {scale, scale, 1};
                   })
            .SetEase(Ease::Linear)
            .OnComplete([&spark] { spark.Destroy(); });
    }
}

} // namespace Dusktide
