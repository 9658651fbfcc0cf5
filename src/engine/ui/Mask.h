#pragma once

#include "engine/ui/RectTransform.h"

namespace Engine {

// Shows what is below its object only where the object's own picture is opaque; without a picture, in its rectangle.
// Elements whose material says Stencil::Outside show only elsewhere.
class Mask : public Component {
public:
    bool ShowGraphic = true; // the picture itself too

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(Mask, Component, ShowGraphic)

} // namespace Engine
