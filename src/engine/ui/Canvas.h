#pragma once

#include "engine/draw/Painter.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

// A tree of interface elements. World positions of its elements are battlefield units under the main camera, so things
// can fly from the field to a counter. A canvas in the world may be one text alone:
// <Text type="Canvas" inWorld="true" scale="0.02">.
class Canvas : public Component {
public:
    int Layer = 0;        // higher ones are drawn above; inside another canvas, 0 means its place in there
    bool InWorld = false; // stands in the scene like any object, instead of covering the screen; with a layer below 0
                          // it lies on the ground, under the battle's sprites

    bool CoversScreen() const;
    static void DrawOnGround(Painter& painter);
    static void DrawAll(Painter& painter); // the others
    static const std::vector<Canvas*>& Running();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
};
REFLECT_DERIVED(Canvas, Component, Layer, InWorld)

} // namespace Engine
