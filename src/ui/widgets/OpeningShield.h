#pragma once

#include "engine/ui/EventSystem.h"

#include <functional>

namespace Dusktide {

using namespace Engine;

// Lies over a dialog or a window that opens. Nobody sees it before its pictures are on the graphics card: they come
// over several frames, since one with all of them would be long. Then it takes the touches until what has opened can
// have been seen. It may have come up under a finger that was tapping something else, and sell what nobody has read.
class OpeningShield final : public Component, public PointerHandler {
public:
    static constexpr float Reading = 0.3f; // seconds; whoever is quicker hasn't meant it

    // Calls back when it can be seen; at once when all is there.
    static void Open(Object& opening, std::function<void()> open, float seconds = Reading);
    static OpeningShield& Cover(Object& opening, float seconds) {
        auto& shield = opening.AddChild("Opening").Add<OpeningShield>();
        shield.m_Left = seconds;
        return shield;
    }

    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
    void OnPointer(PointerEventKind, PointerEvent&) override { EventSystem::ForgetClick(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Bring();

    std::function<void()> m_Open; // until then
    float m_Left = 0;
};
REFLECT_DERIVED(OpeningShield, Component)

} // namespace Dusktide
