#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// The medals that can still be won. A finger on them shows their times.
class LevelMissionStage final : public Component, public PointerHandler {
public:
    Ref<Object> StageTimeTip;

    bool Handles(PointerEventKind kind) const override {
        return kind == PointerEventKind::Down || kind == PointerEventKind::Up;
    }
    void OnPointer(PointerEventKind kind, PointerEvent&) override {
        StageTimeTip->SetActive(kind == PointerEventKind::Down);
    }
};
REFLECT_DERIVED(LevelMissionStage, Component, StageTimeTip)

} // namespace Dusktide
