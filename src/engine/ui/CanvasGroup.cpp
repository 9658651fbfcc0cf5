/*
 * Tells whether an object may react by asking the groups from it upward: the first enabled one
 * that isn't interactable locks it, while an interactable one with IgnoreParents ends the search.
 */
#include "engine/ui/CanvasGroup.h"

namespace Engine {

void CanvasGroup::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

bool CanvasGroup::AllowsInteraction(const Object& object) {
    for (const Object* above = &object; above; above = above->Parent()) {
        const CanvasGroup* group = above->Rectangle ? above->Rectangle->Parts.Group.Get() : nullptr;
        if (!group || !group->IsEnabled()) continue;
        if (!group->Interactable) return false;
        if (group->IgnoreParents) return true;
    }
    return true;
}

} // namespace Engine
