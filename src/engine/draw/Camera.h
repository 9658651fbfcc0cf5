#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Engine {

// An orthographic camera; it stands where its object stands and looks along z.
class Camera : public Component {
public:
    static Camera* Main(); // the first active one tagged "MainCamera"; nothing before a scene has one

    float OrthographicSize = 11; // half the height of the view in world units
    Color Background{0, 0, 0, 1};

    static float Aspect(); // width by height of the window
    Float2 HalfView() const { return {OrthographicSize * Aspect(), OrthographicSize}; }

    // Turns the world to the camera's own space, z mirrored. A shake sets it for a while without moving the object.
    Float4x4 ViewMatrix() const;
    void SetViewMatrix(const Float4x4& matrix) { m_View = matrix; }
    void ResetViewMatrix() { m_View.reset(); }
    Float4x4 ViewProjection() const;

    // Screen points are canvas units, origin at the lower left corner of the window. World points lie at z 0.
    Float3 ScreenToWorld(Float2 screen) const;
    Float2 WorldToScreen(Float3 world) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::optional<Float4x4> m_View;
};
REFLECT_DERIVED(Camera, Component, OrthographicSize, Background)

} // namespace Engine
