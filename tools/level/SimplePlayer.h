#pragma once

#include "engine/core/Math.h"
#include "engine/core/Random.h"

#include <optional>

// Somebody who always taps by the same simple rule, about as fast as a thumb.
class SimplePlayer {
public:
    enum Way { Entrance, NearestEnemy, Goals, SaveThenPour, FirstView, FingerDown, Lorries, Team, Ways };
    static constexpr const char* Names[Ways] = {"entrance",   "nearest",     "goals",   "pours",
                                                "first view", "finger down", "lorries", "team"};

    SimplePlayer(Way way, unsigned seed) : m_Way(way), m_Hand(seed) {}
    std::optional<Engine::Float2> NextTap(); // asked before each frame
    void Play();                             // the same, and summons there
    Engine::Float2 LastTap() const { return m_LastTap; }
    static bool HasLorry(); // to push

private:
    Engine::Float2 ChoosePlace() const;
    std::optional<Engine::Float2> NextOfHold(double energy);

    Way m_Way;
    Engine::Random m_Hand;
    Engine::Float2 m_LastTap;
    float m_UntilTap = 1; // seconds
    float m_Held = 0;     // seconds that the finger has lain where it is
    bool m_IsPouring = false;
    int m_Taps = 0;
};
