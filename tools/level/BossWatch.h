#pragma once

#include "engine/core/Math.h"

#include <string>
#include <vector>

// Follows a level's boss. main.cpp tells how orders are written; whatever is only a number is a second to be shown.
bool WatchBoss(int level, const char* file, const std::vector<std::string>& orders, Engine::Int2 pixels);
