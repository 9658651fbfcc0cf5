#pragma once

#include "engine/app/Window.h"
#include "game/BattleFrame.h"

#include <filesystem>

// A level as somebody plays it who has never been here, without a screen and as fast as the machine can.
class LevelPlay {
public:
    enum class Outcome { Running, Won, Lost };

    explicit LevelPlay(Engine::Int2 pixels);
    ~LevelPlay();

    void Start(int levelId, unsigned seed); // throws when there is no such level; leaves the one before
    void Step(bool isSeen);                 // a frame of the battle
    Outcome Result() const { return m_Outcome; }

    static constexpr int FrameRate = 30;
    static bool CanSummon(Engine::Float2 at);
    static void Summon(Engine::Float2 at); // as a tap there does, if there is energy and room
    static Engine::Float2 Entrance();

private:
    template <class Condition> void StepUntil(const Condition& condition);
    void Leave();

    std::filesystem::path m_Data;
    Engine::Window m_Window;
    Dusktide::BattleWorld m_Battle;
    std::string m_NewPlayer; // as saved; what one game brings doesn't help in the next
    Outcome m_Outcome = Outcome::Running;
};
