#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

// Puts units on an open field and shows them at these seconds in a row. main.cpp tells how they are written.
bool SaveField(const char* file, const std::vector<float>& seconds, const std::vector<std::string>& units);

// One of these units, or several, around a place.
void PlaceSquad(const std::string& text, Engine::Float2 middle);
