#pragma once

#include "engine/app/Window.h"
#include "engine/draw/Picture.h"
#include "game/BattleFrame.h"
#include "tables/levels/Difficulty.h"

#include <filesystem>
#include <functional>
#include <limits>

namespace Dusktide {
struct LevelDataConfig;
}

// A level as somebody plays it who has never been here, without a screen and as fast as the machine can.
class LevelPlay {
public:
    enum class Outcome { Running, Won, Lost };

    explicit LevelPlay(Engine::Int2 pixels);
    ~LevelPlay();

    // Leaves the one before. An id without a level throws.
    void Start(int levelId, unsigned seed);
    void Start(const Dusktide::LevelDataConfig& level, unsigned seed);
    static void Step(bool isSeen); // a frame of the battle
    // Goes on and pictures the battle at these seconds. `act` comes before each frame.
    std::vector<Engine::Picture> Shoot(const std::vector<float>& seconds, const std::function<void()>& act);
    Outcome Result() const { return m_Outcome; }

    // Of all that start.
    inline static Dusktide::Difficulty Difficulty = Dusktide::Difficulty::Normal;
    inline static int StrengthOf = -1;  // as strong as the campaign expects at this level, in place of the usual
    inline static bool HasTeam = false; // the player brings the zombies that he has won
    static constexpr int FrameRate = 30;
    static void SkipTalk(); // the battle waits while somebody talks
    static bool CanSummon(Engine::Float2 at);
    // As a tap there does, if there is energy and room.
    static void Summon(Engine::Float2 at, double mostEnergy = std::numeric_limits<double>::max());
    static Engine::Float2 Entrance();

    // Three side by side, so that their texts can be read; more go on in FILE-2.png.
    static bool SaveRows(const std::vector<Engine::Picture>& shots, const std::filesystem::path& file);

private:
    template <class Condition> void StepUntil(const Condition& condition);
    void StartComic(const Dusktide::LevelDataConfig& level, unsigned seed);
    void Prepare(int level, unsigned seed);
    void Leave();

    std::filesystem::path m_Data;
    Engine::Int2 m_Pixels;
    Engine::Window m_Window;
    Dusktide::BattleWorld m_Battle;
    std::string m_NewPlayer; // as saved; what one game brings doesn't help in the next
    Outcome m_Outcome = Outcome::Running;
};
