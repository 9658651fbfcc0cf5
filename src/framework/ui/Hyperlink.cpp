/*
 * Passes Url to the platform for the pointer events that Handles accepts.
 */
#include "framework/ui/Hyperlink.h"

#include "engine/app/Platform.h"

namespace KorvaneFramework::Runtime {

void Hyperlink::OnPointer(Engine::PointerEventKind, Engine::PointerEvent&) { Engine::Platform::OpenLink(Url); }

} // namespace KorvaneFramework::Runtime
