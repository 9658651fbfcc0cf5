/*
 * Declares a component that turns a click on its object into a request to open Url.
 */
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventSystem.h"

#include <string>

namespace KorvaneFramework::Runtime {

// Opens a web page when it is clicked.
class Hyperlink : public Engine::Component, public Engine::PointerHandler {
public:
    std::string Url;

    // OnPointer ignores its kind, so this filter alone keeps other events from opening the link.
    bool Handles(Engine::PointerEventKind kind) const override { return kind == Engine::PointerEventKind::Click; }
    void OnPointer(Engine::PointerEventKind kind, Engine::PointerEvent& event) override;
};
REFLECT_DERIVED(Hyperlink, Engine::Component, Url)

} // namespace KorvaneFramework::Runtime
