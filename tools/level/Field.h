#pragma once

#include <string>
#include <vector>

// Puts units on an open field and shows them at these seconds in a row. main.cpp tells how they are written.
bool SaveField(const char* file, const std::vector<float>& seconds, const std::vector<std::string>& units);
