#include "ui/hud/OfferUISlot.h"

#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"

namespace Dusktide {

void ActionButton::OnCreate() {
    Get<Button>()->Clicked.Add(this, [this] {
        if (OnClick) OnClick();
    });
}

void OfferUISlot::OnShow() { TweenField(*Value->Owner().Rectangle, &RectTransform::AnchoredPosition, {0, 0}, 0.2f); }

void OfferUISlot::OnHide() {
    Object& button = Value->Owner();
    KillTweens(button.Rectangle);
    TweenField(*button.Rectangle, &RectTransform::AnchoredPosition, {250, 0}, 0.2f).OnComplete([&button] {
        button.Destroy();
    });
}

void OfferUISlot::OnUpdate() {
    if (!IsShow()) return;
    HideTime -= TimeSystem::DeltaTime();
    const int seconds = std::max(static_cast<int>(HideTime), 0);
    Value->TimeRemaining->Content = Format("{0}:{1}{2}", seconds / 60, seconds % 60 / 10, seconds % 10);
    if (HideTime < 0 || !Place) Hide();
}

} // namespace Dusktide
