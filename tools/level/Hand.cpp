/*
 * Gives a player's gestures and glances on top of the script commands. Sees and CanTouch look
 * elements up afresh; Tap, TapInList, Pause and Show all end in Do, which throws when its command
 * fails. Points of the world are converted through the current camera, so they must be asked for
 * again after a drag.
 */
#include "level/Hand.h"

#include "engine/app/Elements.h"
#include "engine/app/Screen.h"
#include "engine/app/Script.h"
#include "engine/draw/Camera.h"
#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

using namespace Engine;

namespace {

// Kept free at the top and bottom of the screen; y grows upwards.
constexpr float Above = 250, Below = 480; // counters, and the team with its skills

Float2 OnScreen(Float2 world) { return Camera::Main()->WorldToScreen({world.X, world.Y, 0}); }

// Probes the element's centre only. What lies foremost there must belong to the element or contain
// it.
bool IsTouchable(Object& object) {
    const Float2 point = Elements::PlaceOf(object).Center(), screen = Screen::CanvasSize();
    if (!Elements::IsVisible(object) || !Rect{0, 0, screen.X, screen.Y}.Contains(point)) return false;
    const std::vector<Object*> under = EventSystem::ObjectsAt(point);
    return !under.empty() && (under.front()->IsWithin(object) || object.IsWithin(*under.front()));
}

std::string Written(Float2 point) { return std::to_string(point.X) + "," + std::to_string(point.Y); }

} // namespace

bool Hand::Sees(const std::string& path) {
    return std::ranges::any_of(Elements::Find(path), [](Object* object) { return Elements::IsVisible(*object); });
}

bool Hand::CanTouch(const std::string& path) {
    return std::ranges::any_of(Elements::Find(path), [](Object* object) { return IsTouchable(*object); });
}

void Hand::Do(const std::string& command) {
    std::istringstream line(command);
    if (!Script(line, "journey").Run()) throw std::runtime_error("the player is stuck");
}

void Hand::Tap(const std::string& path) { Do("tap " + path); }
// Pulls the list by 220 towards the first match until it can be touched, at most 12 times.
void Hand::TapInList(const std::string& path) {
    const std::vector<Object*> found = Elements::Find(path);
    for (int pulls = 0; !CanTouch(path) && !found.empty() && pulls < 12; ++pulls)
        Do(Elements::PlaceOf(*found.front()).Center().Y < 600 ? "drag 540,480 540,700" : "drag 540,700 540,480");
    Tap(path);
}
void Hand::Pause(float seconds) { Do("wait " + std::to_string(seconds)); }

bool Hand::IsInReach(Float2 world) {
    const Float2 at = OnScreen(world), screen = Screen::CanvasSize();
    if (at.X < 20 || at.X > screen.X - 20 || at.Y < Below || at.Y > screen.Y - Above) return false;
    const std::vector<Object*> under = EventSystem::ObjectsAt(at);
    // The foremost thing there must have no Rectangle, as interface elements do.
    return !under.empty() && !under.front()->Rectangle;
}

// Drags in pieces that fit the free area: on a 1080 by 1920 canvas its middle is 540, 1075 and one
// pull is at most 500 by 555. Distances under twice the drag threshold are left.
void Hand::Show(Float2 world) {
    const Float2 screen = Screen::CanvasSize(), middle{screen.X / 2, (Below + screen.Y - Above) / 2};
    const Float2 reach{screen.X / 2 - 40, (screen.Y - Above - Below) / 2 - 40};
    for (int pulls = 0; pulls < 6; ++pulls) {
        const Float2 before = OnScreen(world), way = middle - before;
        const Float2 pull{std::clamp(way.X, -reach.X, reach.X), std::clamp(way.Y, -reach.Y, reach.Y)};
        if (Length(pull) < 2 * EventSystem::DragThreshold) return;
        Do("drag " + Written(middle - pull / 2) + " " + Written(middle + pull / 2));
        if (Distance(OnScreen(world), before) < EventSystem::DragThreshold) return; // the edge of the map
    }
}
