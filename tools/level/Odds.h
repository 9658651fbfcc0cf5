#pragma once

#include <vector>

// Plays levels again and again in several simple ways, and prints how often and how fast each of them wins.
// Without a list all levels that have a scene.
void PrintOdds(const std::vector<int>& levels, int games);
