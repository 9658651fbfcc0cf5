#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Whoever waits for a tap on this object adds an action. Each hears one tap.
class ClickListener final : public Component, public PointerHandler {
public:
    std::vector<std::function<void()>> ClickCallback;

    void Invoke(); // as if it were tapped

    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
    void OnPointer(PointerEventKind, PointerEvent&) override { Invoke(); }
};
REFLECT_DERIVED(ClickListener, Component)

} // namespace Dusktide
