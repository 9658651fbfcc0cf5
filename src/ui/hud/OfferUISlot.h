#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/OfferDialog.h"
#include "ui/RightTip.h"
#include "ui/UISlot.h"

namespace Dusktide {

// The button of an offer that comes by itself.
class ActionButton : public Component {
public:
    Ref<Text> TimeRemaining;
    std::function<void()> OnClick;

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(ActionButton, Component, TimeRemaining)

// Slides such a button in at the edge of the screen, and out again after half a minute or when the player leaves the
// place that it belongs to.
class OfferUISlot final : public UISlot<ActionButton> {
public:
    Ref<Object> Place;
    float HideTime = 30; // seconds, of which none pass while it is out of reach

    struct Offer {
        SpritePtr Icon;
        std::string Value;                                                   // how much, in a few letters
        std::function<void(std::function<void(OfferDialog&)> prepare)> Open; // its dialog, when the button is tapped
    };
    static void ShowButton(RightTip& column, Object& place, Offer offer);
    template <class T>
    static void ShowButton(RightTip& column, Object& place, SpritePtr icon, std::string value, std::any userData = {}) {
        const auto open = [userData](const auto& prepare) { Dialog::OpenDialog<T>(userData, prepare); };
        ShowButton(column, place, {std::move(icon), std::move(value), open});
    }

protected:
    void OnShow() override;
    void OnHide() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(OfferUISlot, UISlotBase)

} // namespace Dusktide
