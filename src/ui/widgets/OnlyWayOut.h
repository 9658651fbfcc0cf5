#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// On a card that can only be confirmed: a tap anywhere presses its button. Cards with a choice wait for it.
class OnlyWayOut final : public Component, public PointerHandler {
public:
    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    double m_Since = 0;
};
REFLECT_DERIVED(OnlyWayOut, Component)

} // namespace Dusktide
