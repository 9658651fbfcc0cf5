#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/Selectable.h"

namespace Engine {

class Button : public Selectable {
public:
    Signal<> Clicked;

    void Invoke() { Clicked.Raise(); } // as if it were tapped, locked or not

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;
};
REFLECT_DERIVED(Button, Selectable)

} // namespace Engine
