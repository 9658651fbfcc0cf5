#pragma once

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace Engine {

// A tree of interface elements with a drawing layer of its own. World positions of its elements are battlefield units
// under the main camera, so things can fly from the field to a counter.
class Canvas : public Component {
public:
    int Layer = 0; // higher ones are drawn above
    bool InWorld = false; // stands in the scene like any object, instead of covering the screen

    static void DrawAll(Painter& painter);
};

} // namespace Engine
