#pragma once

#include "engine/core/Random.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

enum class ConceptGameOverAward { Normal, Winner, TimeOut, Loser };
ENUM_NAMES(ConceptGameOverAward, Normal, Winner, TimeOut, Loser)
enum class ButtonStyle { Normal, White, Yellow, ZeroDurable };
ENUM_NAMES(ButtonStyle, Normal, White, Yellow, ZeroDurable)

// The duel for an idea. Somebody pushes it up at a rhythm, the player's taps pull it down: at 0 it is his, at 125 it is
// lost. Whoever hammers wears down the machine, and patience; whoever holds the button while it turns from white to
// yellow pulls three times as hard. Nothing moves before the first tap.
class DrawIdeaConceptGameLogic {
public:
    struct Setup {
        float Attack = 2, Interval = 0.2f;                  // of the other one's pushes
        float Power = 0, Durable = 0, Endure = 0, Time = 0; // what the player's upgrades add
    };
    DrawIdeaConceptGameLogic(const Setup& setup, Engine::Random random);

    struct Tap {
        bool IsCritical = false;
        int Wear = 0; // of the machine
    };
    Tap AbsorbBtnClick();
    // gameSeconds run down the clock and stand still while the game is paused; seconds are real ones.
    void Update(float gameSeconds, float seconds, bool isHeld);
    void Calm() { m_EnemyAttack = m_ConfiguredAttack; } // whoever has been asked to wait begins anew

    bool CanTap() const { return m_Award == ConceptGameOverAward::Normal && m_CoolDown <= 0; }
    bool IsStarted() const { return m_ClickTimes > 0; }
    ConceptGameOverAward Award() const { return m_Award; }
    float Progress() const { return m_ProgressMove / Lost; } // 1: lost
    float TimeLeft() const { return m_Timer; }
    float TimeShare() const { return m_Timer / m_GameTime; }
    int Durable() const { return m_Durable; }
    int Endure() const { return m_Endure; }
    float DurableShare() const { return static_cast<float>(m_Durable) / static_cast<float>(m_StartDurable); }
    float EndureShare() const { return static_cast<float>(m_Endure) / static_cast<float>(m_StartEndure); }
    int Pushes() const { return m_Pushes; }          // of the other one, so far
    bool IsCritical() const { return m_IsCritical; } // the next tap
    ButtonStyle Style() const;
    int CountDown() const; // 3, 2, 1 before the button turns yellow, else 0

    int RollFragments(); // what the outcome brings
    static int RollOfWin(float timeShare, float endureShare, Engine::Random& random);

private:
    static constexpr float Lost = 125;
    enum class Window { Waiting, Warning, Strike, Never }; // for a critical pull

    void SetDurable(int value);
    void SetEndure(int value);
    void Push();
    void UpdateWindow(float seconds, bool isHeld);
    void Wait();
    void ArmCritical();

    Engine::Random m_Random;
    float m_ConfiguredAttack, m_EnemyAttack, m_EnemyInterval, m_PlayerAttack;
    float m_GameTime, m_Timer;
    float m_ProgressMove = 100;
    int m_StartDurable, m_Durable, m_StartEndure, m_Endure;
    float m_EndureChance = 0.35f; // that a tap costs patience
    int m_ClickTimes = 0, m_Streak = 0, m_Pushes = 0;
    float m_SinceTap = 0, m_CoolDown = 0, m_UntilPush = 0;
    bool m_IsCritical = false;
    Window m_Window = Window::Waiting;
    float m_WindowTime = 0; // still to wait, or since it began
    ConceptGameOverAward m_Award = ConceptGameOverAward::Normal;
};

} // namespace Dusktide
