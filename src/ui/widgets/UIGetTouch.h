#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Tells a guide of the next tap on its object, or already of the finger's coming down. Each action runs once.
class UIGetTouch final : public Component, public PointerHandler {
public:
    std::function<void()> OnClickAction, OnClickPressAction;

    bool Handles(PointerEventKind kind) const override {
        return kind == PointerEventKind::Down || kind == PointerEventKind::Click;
    }
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;
};
REFLECT_DERIVED(UIGetTouch, Component)

} // namespace Dusktide
