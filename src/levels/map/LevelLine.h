#pragma once

#include "engine/ui/RectTransform.h"

namespace Dusktide {

using namespace Engine;

// A trail on the map from one level to the next.
class LevelLine final : public Component {
public:
    void SetPoints(Float3 from, Float3 to) {
        const Float2 way = to.Xy() - from.Xy();
        const Float2 middle = (from.Xy() + to.Xy()) / 2;
        Object& line = Owner();
        line.LocalPosition = {middle.X, middle.Y, 1};
        line.LocalRotation = Quaternion::RotateZ(std::atan2(way.Y, way.X));
        line.Rectangle->SizeDelta.X = Length(way) / line.LocalScale.X;
    }
};
REFLECT_DERIVED(LevelLine, Component)

} // namespace Dusktide
