#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Lies over a dialog or a window that opens, and takes its touches until it can have been seen. It may have come up
// under a finger that was tapping something else, and sell what nobody has read.
class OpeningShield final : public Component, public PointerHandler {
public:
    // Whoever is quicker hasn't meant it.
    static void Cover(Object& opening, float seconds = 0.3f) {
        opening.AddChild("Opening").Add<OpeningShield>().m_Left = seconds;
    }

    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
    void OnPointer(PointerEventKind, PointerEvent&) override { EventSystem::ForgetClick(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    float m_Left = 0;
};
REFLECT_DERIVED(OpeningShield, Component)

} // namespace Dusktide
