#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace Engine {

// Where a world object can be touched, in its own plane. The nearest one below the interface takes the touch.
class Collider2D : public Component {
public:
    Float2 Offset;

    virtual bool Contains(Float2 point) const = 0;       // from Offset
    static std::vector<Object*> ObjectsAt(Float2 world); // nearest first

protected:
    void OnEnable() override;
    void OnDisable() override;
};
REFLECT_DERIVED(Collider2D, Component, Offset)

class BoxCollider2D : public Collider2D {
public:
    Float2 Size{1, 1};
    bool Contains(Float2 point) const override;
};
REFLECT_DERIVED(BoxCollider2D, Collider2D, Size)

class CircleCollider2D : public Collider2D {
public:
    float Radius = 0.5f;
    bool Contains(Float2 point) const override;
};
REFLECT_DERIVED(CircleCollider2D, Collider2D, Radius)

class PolygonCollider2D : public Collider2D {
public:
    std::vector<Float2> Points;
    bool Contains(Float2 point) const override;
};
REFLECT_DERIVED(PolygonCollider2D, Collider2D, Points)

} // namespace Engine
