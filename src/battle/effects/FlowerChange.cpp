/*
 * Scatters 200 flowers over the canvas in a coroutine, spread over many frames so that the loading
 * doesn't fall into a single one.
 */
#include "battle/effects/FlowerChange.h"

#include "engine/app/Screen.h"
#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/scene/StateAnimator.h"
#include "engine/ui/RectTransform.h"

namespace Dusktide {

void FlowerChange::OnStart() { Start(Bloom()); }

Routine FlowerChange::Bloom() {
    constexpr int flowers = 200, flowersAFrame = 10;
    const Float2 half = Screen::CanvasSize() / 2;
    for (int i = 0; i < flowers; ++i) {
        Random& random = Random::Shared();
        const float x = random.Float(-half.X, half.X);
        AddFlower({x, random.Float(-half.Y, half.Y)});
        // The first wait comes after one flower, the next ones after ten each, and the last nine
        // follow without a wait.
        if (i % flowersAFrame == 0) co_await EndOfFrame();
    }
}

void FlowerChange::AddFlower(Float2 at) {
    Assets::Instantiate(Prefab, Owner()).OnComplete(this, [at](const AssetHandle& load) {
        Object* flower = load.Instance();
        if (!flower) return;
        if (flower->Rectangle) flower->Rectangle->AnchoredPosition = at;
        // The callback holds the handle, so the flower can be released when its animator reports
        // the end.
        if (auto* animator = flower->Get<StateAnimator>())
            animator->Finished.Add(flower, [load](const std::string&) { load.Release(); });
    });
}

} // namespace Dusktide
