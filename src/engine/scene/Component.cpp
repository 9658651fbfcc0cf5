/*
 * Switches components on and off and destroys them, telling SceneLoop only about those already
 * created.
 */
#include "engine/scene/Component.h"

#include "engine/scene/SceneLoop.h"

namespace Engine {

void Component::SetEnabled(bool enabled) {
    if (m_Enabled == enabled) return;
    m_Enabled = enabled;
    if (m_Created) SceneLoop::Refresh(*this);
}

void Component::Destroy() {
    if (IsGone()) return;
    // Disabled before it is marked, so the hook still finds a component that isn't gone.
    SetEnabled(false);
    if (IsGone()) return; // a disable hook was faster
    Routines::StopAll(*this);
    MarkGone();
    if (m_Created) SceneLoop::FreeFrom(*m_Owner);
}

} // namespace Engine
