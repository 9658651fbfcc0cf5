/*
 * Slides a counter in, keeps it while the objects it depends on exist, then counts down and slides
 * it out. The counter's object is destroyed when that last slide completes.
 */
#include "ui/hud/CurrencyTipUISlot.h"

#include "battle/world/TimeSystem.h"
#include "engine/scene/Tween.h"

namespace Dusktide {

namespace {

constexpr float SlideTime = 0.2f, OutsideX = 250;

} // namespace

void CurrencyTipUISlot::OnShow() {
    TweenField(*Value->Owner().Rectangle, &RectTransform::AnchoredPosition, {0, 0}, SlideTime);
}

void CurrencyTipUISlot::OnHide() {
    Object& tip = Value->Owner();
    KillTweens(tip.Rectangle);
    TweenField(*tip.Rectangle, &RectTransform::AnchoredPosition, {OutsideX, 0}, SlideTime).OnComplete([&tip] {
        tip.Destroy();
    });
}

void CurrencyTipUISlot::OnUpdate() {
    if (!IsShow()) return;
    HideTime -= TimeSystem::DeltaTime();
    std::erase_if(Dependence, [](const Ref<Object>& object) { return !object; });
    // Resets the countdown while something is still on its way, so the counter stays about 2
    // seconds after the last object has gone.
    if (!Dependence.empty()) HideTime = 2;
    if (HideTime < 0) Hide();
}

} // namespace Dusktide
