#pragma once

#include "engine/core/Math.h"

#include <string>

// The finger and the eyes of somebody who plays by touching the screen only. Elements are named as in scripts.
namespace Hand {

bool Sees(const std::string& path);
bool CanTouch(const std::string& path); // it is there, and nothing lies over it
void Do(const std::string& command);    // a line of a script; throws when it fails
void Tap(const std::string& path);
void TapInList(const std::string& path); // which may have to be scrolled
void Pause(float seconds);

// Brings a point of the battlefield, the map or the base to the middle of the screen, as near as it can be.
void Show(Engine::Float2 world);
bool IsInReach(Engine::Float2 world); // not under counters or buttons

} // namespace Hand
