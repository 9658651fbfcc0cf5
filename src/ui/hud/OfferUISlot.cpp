/*
 * Shows a timed offer button in a column and removes it when its time is up, its place is gone or
 * the battle is decided. ShowButton loads the prefab and has the column build a slot around it. A
 * click opens the offer's dialog, whose own button hides the slot again; OnUpdate runs the clock,
 * and the button is destroyed once it has slid out.
 */
#include "ui/hud/OfferUISlot.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/MaySpeak.h"

namespace Dusktide {

void ActionButton::OnCreate() {
    Get<Button>()->Clicked.Add(this, [this] {
        // Looked up at the moment of the click, so it may be set after OnCreate, as ShowButton
        // does.
        if (OnClick) OnClick();
    });
}

// One at a time: a new offer waits until the last one has gone.
void OfferUISlot::ShowButton(RightTip& column, Object& place, Offer offer) {
    Assets::Load("UI/OfferButton.prefab").OnComplete(&place, [&column, &place, offer](const AssetHandle& load) {
        const auto button = load.Get<Template>();
        if (!button) return;
        // The builder captures locals by reference and uses the loaded template, so it has to run
        // inside this call, before the load is released.
        auto* slot = column.RequireSlot<OfferUISlot>("Offer", [&](Object& at) {
            auto& added = at.Add<OfferUISlot>();
            added.Place = &place;
            added.Value = button->Instantiate(at).Get<ActionButton>();
            added.Value->Owner().Find<Image>("Icon")->Sprite = offer.Icon;
            added.Value->Owner().Find<Text>("Value")->Content = offer.Value;
            added.Value->OnClick = [slot = Ref(&added), open = offer.Open] {
                open([slot](OfferDialog& dialog) {
                    dialog.OnClickButton = [slot] {
                        // The dialog may outlast the slot, whose time can run out meanwhile; the
                        // Ref is then empty.
                        if (slot) slot->Hide();
                    };
                });
            };
            return &added;
        });
        if (slot) slot->Show();
        load.Release();
    });
}

void OfferUISlot::OnShow() {
    TweenField(*Value->Owner().Rectangle, &RectTransform::AnchoredPosition, {0, 0}, 0.2f);
    // A finger that is busy there means what the button slides over.
    constexpr float seen = 0.7f;
    auto& touches = Value->Owner().GetOrAdd<CanvasGroup>();
    touches.BlocksTouches = false;
    // This tween changes nothing and serves as a timer: touches count only after 0.7 seconds, well
    // after the slide of 0.2.
    TweenValue(&touches, 0, 1, seen, [](float) {}).OnComplete([&touches] { touches.BlocksTouches = true; });
}

void OfferUISlot::OnHide() {
    Object& button = Value->Owner();
    // While it slides out a click must not open the dialog of an offer that has ended.
    button.GetOrAdd<CanvasGroup>().Interactable = false;
    // A slide-in that is still running would pull the button the other way.
    KillTweens(button.Rectangle);
    TweenField(*button.Rectangle, &RectTransform::AnchoredPosition, {250, 0}, 0.2f).OnComplete([&button] {
        button.Destroy();
    });
}

void OfferUISlot::OnUpdate() {
    if (!IsShow()) return;
    // Only the clock waits for MaySpeak; the place and the end of the battle are checked
    // regardless.
    if (MaySpeak()) HideTime -= TimeSystem::DeltaTime();
    const int seconds = std::max(static_cast<int>(HideTime), 0);
    // Tens and units are separate digits: 95 seconds give 1, 3 and 5, shown as 1:35.
    Value->TimeRemaining->Content = Format("{0}:{1}{2}", seconds / 60, seconds % 60 / 10, seconds % 10);
    if (HideTime < 0 || !Place || LevelAttempt::Current().IsDecided) Hide(); // nothing helps a battle that is over
}

} // namespace Dusktide
