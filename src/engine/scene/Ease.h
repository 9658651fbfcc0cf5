#pragma once

namespace Engine {

enum class Ease {
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
    InSine, OutSine, InOutSine, InBack, OutBack, InOutBack, OutElastic, OutBounce
};
float EaseValue(Ease ease, float t); // t from 0 to 1

} // namespace Engine
