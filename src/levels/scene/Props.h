#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Something to pick up that pops out of the ground.
class Props final : public Component, public PointerHandler {
public:
    Float3 Speed{0, 4, 0};

    Signal<> Claimed;

    static void DropItem(int itemId, Float3 position); // in the level, and it is the player's
    void PopOutAt(Float3 position);
    void Claim(); // as if it had been tapped

    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click; }
    void OnPointer(PointerEventKind, PointerEvent&) override {
        Claim();
        EventSystem::ForgetClick(); // the next one is for the ground
    }

protected:
    void OnCreate() override { OriginalPos = Owner().WorldPosition(); }
    void OnEnable() override;
    void OnFixedUpdate() override;

private:
    Float3 OriginalPos, m_CurrentSpeed;
    bool m_IsClaimed = false;
};
REFLECT_DERIVED(Props, Component, Speed)

} // namespace Dusktide
