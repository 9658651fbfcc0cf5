#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// An orthographic camera; it stands where its object stands and looks along z.
class Camera : public Component {
public:
    static Camera* Main(); // the first active one tagged "MainCamera"; nothing before a scene has one

    float OrthographicSize = 11; // half the height of the view in world units
    Color Background{0, 0, 0, 1};

    static float Aspect(); // width by height of the window
    Float4x4 ViewProjection() const;
    Float2 HalfView() const { return {OrthographicSize * Aspect(), OrthographicSize}; }

    // Screen points are canvas units, origin at the lower left corner of the window.
    Float3 ScreenToWorld(Float2 screen) const; // on the battlefield, z 0
    Float2 WorldToScreen(Float3 world) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};
REFLECT_DERIVED(Camera, Component, OrthographicSize, Background)

} // namespace Engine
