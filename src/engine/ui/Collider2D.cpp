/*
 * Keeps a list of enabled colliders and finds the objects at a world point, nearest first. A query
 * takes the point into the space of each collider's object, subtracts Offset and leaves the test
 * of the shape to the subclass.
 */
#include "engine/ui/Collider2D.h"

#include "engine/ui/CanvasElement.h"

#include <algorithm>

namespace Engine {
namespace {

std::vector<Collider2D*> s_Colliders;

} // namespace

void Collider2D::OnEnable() {
    Component::OnEnable();
    s_Colliders.push_back(this);
}

void Collider2D::OnDisable() {
    std::erase(s_Colliders, this);
    Component::OnDisable();
}

std::vector<Object*> Collider2D::ObjectsAt(Float2 world) {
    struct Hit {
        Object* Owner;
        float Depth;
    };
    std::vector<Hit> hits;
    for (const Collider2D* collider : s_Colliders) {
        const Float4x4 matrix = collider->Owner().WorldMatrix();
        const auto point = ToLocal(matrix, world);
        if (point && collider->Contains(*point - collider->Offset))
            hits.push_back({&collider->Owner(), matrix.Position().Z});
    }
    // Smaller Z is nearer. At equal depth the stable sort keeps the order in which the colliders
    // were enabled.
    std::stable_sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.Depth < b.Depth; });

    std::vector<Object*> objects;
    for (const Hit& hit : hits) objects.push_back(hit.Owner);
    return objects;
}

bool BoxCollider2D::Contains(Float2 point) const {
    return std::abs(point.X) <= Size.X / 2 && std::abs(point.Y) <= Size.Y / 2;
}

bool CircleCollider2D::Contains(Float2 point) const { return LengthSq(point) <= Radius * Radius; }

bool PolygonCollider2D::Contains(Float2 point) const {
    bool inside = false;
    for (std::size_t i = 0, before = Points.size() - 1; i < Points.size(); before = i++) {
        const Float2 a = Points[i], b = Points[before];
        // An edge that a ray towards +X crosses flips the answer. Comparing Y this way counts a
        // shared corner once and skips level edges, which would divide by zero.
        if ((a.Y > point.Y) != (b.Y > point.Y) && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y))
            inside = !inside;
    }
    return inside;
}

} // namespace Engine
