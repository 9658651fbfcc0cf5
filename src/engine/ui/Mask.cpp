/*
 * Gives an object with a Mask the RectTransform it needs.
 */
#include "engine/ui/Mask.h"

namespace Engine {

void Mask::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

} // namespace Engine
