/*
 * Inverts an affine matrix by cross products: divided by the determinant, they are the rows of the
 * inverse of its 3×3 part.
 */
#include "engine/core/Math.h"

namespace Engine {

Float4x4 InverseAffine(const Float4x4& m) {
    const Float3 x{m.C0.X, m.C0.Y, m.C0.Z}, y{m.C1.X, m.C1.Y, m.C1.Z}, z{m.C2.X, m.C2.Y, m.C2.Z};
    const auto cross = [](Float3 a, Float3 b) {
        return Float3{a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
    };
    const Float3 yz = cross(y, z), zx = cross(z, x), xy = cross(x, y);
    const float det = Dot(x, yz);
    const float scale = det != 0 ? 1 / det : 0;
    const Float3 rows[3] = {yz * scale, zx * scale, xy * scale};
    const Float3 at = m.Position();
    // Each row is spread over the columns; the last column undoes the translation in the inverted
    // axes.
    return {{rows[0].X, rows[1].X, rows[2].X, 0},
            {rows[0].Y, rows[1].Y, rows[2].Y, 0},
            {rows[0].Z, rows[1].Z, rows[2].Z, 0},
            {-Dot(rows[0], at), -Dot(rows[1], at), -Dot(rows[2], at), 1}};
}

} // namespace Engine
