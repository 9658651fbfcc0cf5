#pragma once

#include "engine/core/Math.h"

#include <span>
#include <string>

namespace KorvaneFramework::Runtime::Utility::Math {

// How players see amounts: "999", "1.23K", "12.3M", "100.0T5".
std::string GetDoubleString(double x);
std::string ClassicNotation(double x); // also below 1000 with decimals: "5.50"

float Vector2ToAngle(Engine::Float2 v); // degrees counter-clockwise from straight up, [0, 360)

int MinMaxControl(int value, int min, int max); // within limits; where they cross, the lower one holds first
float MinMaxControl(float value, float min, float max);
std::span<int> BubbleSort(std::span<int> array); // in place, for the few

} // namespace KorvaneFramework::Runtime::Utility::Math
