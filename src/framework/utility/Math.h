#pragma once

#include "engine/core/Math.h"

#include <string>

namespace KorvaneFramework::Runtime::Utility::Math {

// How players see amounts: "999", "1.23K", "12.3M", "100.0T5".
std::string GetDoubleString(double x);
std::string ClassicNotation(double x); // also below 1000 with decimals: "5.50"

float Vector2ToAngle(Engine::Float2 v); // degrees counter-clockwise from straight up, [0, 360)

} // namespace KorvaneFramework::Runtime::Utility::Math
