#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/Component.h"
#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Presses once for a tap, and ever on for a finger that stays.
class UpgradeResearchButton final : public Component, public PointerHandler {
public:
    float PressDurationTime = 0.3f; // before it goes on by itself
    Signal<> OnPress, OnRelease;

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnUpdate() override;
    void OnDisable() override { m_IsDown = false; }

private:
    bool m_IsDown = false;
    float m_DownTime = 0;
};
REFLECT_DERIVED(UpgradeResearchButton, Component, PressDurationTime)

} // namespace Dusktide
