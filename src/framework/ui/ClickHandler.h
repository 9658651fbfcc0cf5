#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventSystem.h"
#include "framework/audio/AudioEnum.h"

namespace KorvaneFramework::Runtime {

// Lets a click be heard and felt: <Component type="ClickHandler" audio="UISound_PaperBtn"/>. Locked controls are
// silent.
class ClickHandler : public Engine::Component, public Engine::PointerHandler {
public:
    AudioEnum Audio = AudioEnum::None;
    bool Feedback = false;

    bool Handles(Engine::PointerEventKind kind) const override { return kind == Engine::PointerEventKind::Click; }
    void OnPointer(Engine::PointerEventKind kind, Engine::PointerEvent& event) override;
};
REFLECT_DERIVED(ClickHandler, Engine::Component, Audio, Feedback)

} // namespace KorvaneFramework::Runtime
