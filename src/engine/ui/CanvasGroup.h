#pragma once

#include "engine/ui/RectTransform.h"

namespace Engine {

// Fades, locks or unlocks everything below its object at once.
class CanvasGroup : public Component {
public:
    float Alpha = 1;
    bool Interactable = true;   // buttons and the like react
    bool BlocksTouches = true;  // its elements are touched at all
    bool IgnoreParents = false; // groups above don't count

    static bool AllowsInteraction(const Object& object);

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(CanvasGroup, Component, Alpha, Interactable, BlocksTouches, IgnoreParents)

} // namespace Engine
