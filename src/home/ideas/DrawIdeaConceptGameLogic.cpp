/*
 * Holds the rules of the duel without any display. A tap subtracts the player's attack from the
 * progress and may cost durability and endurance; Update adds the other side's pushes, moves the
 * critical window on and decides the outcome. Until the first tap Update does nothing, and after
 * an outcome both ignore further input. Attack strengths are changed in place, so each factor has
 * to be applied exactly once.
 */
#include "home/ideas/DrawIdeaConceptGameLogic.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace Dusktide {

namespace {

// A tap less than 0.15 s after the cooldown has ended counts as rapid.
constexpr float CoolDown = 0.3f, RapidTap = CoolDown + 0.15f;
constexpr float WarningTime = 0.64f, StrikeTime = 0.5f;

} // namespace

DrawIdeaConceptGameLogic::DrawIdeaConceptGameLogic(const Setup& setup, Engine::Random random)
    : m_Random(random), m_ConfiguredAttack(setup.Attack), m_EnemyAttack(setup.Attack), m_EnemyInterval(setup.Interval),
      m_PlayerAttack(6 + setup.Power), m_GameTime(30 + setup.Time), m_Timer(m_GameTime),
      m_StartDurable(100 + static_cast<int>(std::lround(setup.Durable))), m_Durable(m_StartDurable),
      m_StartEndure(100 + static_cast<int>(std::lround(setup.Endure))), m_Endure(m_StartEndure) {
    // The very first pull is critical: without upgrades it takes 18 instead of 6.
    ArmCritical();
}

DrawIdeaConceptGameLogic::Tap DrawIdeaConceptGameLogic::AbsorbBtnClick() {
    if (!CanTap()) return {};
    if (m_Window == Window::Strike) { // a quick tap may begin and end between two frames
        ArmCritical();
        Wait();
    }
    Tap tap;
    const int before = m_Durable;
    // The first tap starts the duel: the other side pushes at once, which also sets the time of
    // its next push, and the wait for a critical window begins.
    if (++m_ClickTimes == 1) {
        Push();
        Wait();
    } else if (m_SinceTap < RapidTap) {
        ++m_Streak;
        // The ordinary cost of 1 below comes on top, so a streak costs 2, 2, 6, 6 and then 10 for
        // each tap.
        SetDurable(m_Durable - (m_Streak <= 2 ? 1 : m_Streak <= 4 ? 5 : 9));
    } else {
        m_Streak = 0;
    }
    m_SinceTap = 0;
    SetDurable(m_Durable - 1);
    if (m_Random.Float() < m_EndureChance) SetEndure(m_Endure - 2);
    m_ProgressMove -= m_PlayerAttack;
    tap.IsCritical = std::exchange(m_IsCritical, false);
    // Undone only after the pull has used the tripled value.
    if (tap.IsCritical) m_PlayerAttack /= 3;
    tap.Wear = before - m_Durable;
    m_CoolDown = CoolDown;
    return tap;
}

// A broken machine pulls weakly, and never again at the right moment.
void DrawIdeaConceptGameLogic::SetDurable(int value) {
    // Once at zero it stays there; without this return the next tap would weaken the attack again.
    if (m_Durable == 0) return;
    m_Durable = std::max(value, 0);
    if (m_Durable > 0) return;
    m_PlayerAttack *= 0.75f;
    m_Window = Window::Never;
}

void DrawIdeaConceptGameLogic::SetEndure(int value) {
    if (m_Endure == 0) return;
    m_Endure = std::max(value, 0);
    if (m_Endure > 0) return;
    m_EnemyAttack *= 1.5f;
    m_EnemyInterval *= 0.6f;
}

void DrawIdeaConceptGameLogic::Push() {
    m_ProgressMove += m_EnemyAttack;
    // Added, not assigned, so lateness carries over. With 0.05 s left, an interval of 0.2 and a
    // frame of 0.3 s, the loop in Update pushes twice and leaves 0.15 s. The interval must be
    // positive for that loop to end.
    m_UntilPush += m_EnemyInterval;
    ++m_Pushes;
}

void DrawIdeaConceptGameLogic::ArmCritical() {
    // Arming twice must not triple twice, as one tap divides by three only once.
    if (!m_IsCritical) m_PlayerAttack *= 3;
    m_IsCritical = true;
}

void DrawIdeaConceptGameLogic::Update(float gameSeconds, float seconds, bool isHeld) {
    if (!IsStarted() || m_Award != ConceptGameOverAward::Normal || gameSeconds <= 0) return;
    m_SinceTap += seconds;
    m_CoolDown -= seconds;
    m_Timer = std::max(m_Timer - gameSeconds, 0.0f);
    if (m_Timer == 0) {
        m_Award = ConceptGameOverAward::TimeOut;
        return;
    }
    constexpr float impatience = 0.06f; // a second
    // The chance may climb to 1 during a window; afterwards the minimum pulls it back to 0.8.
    const float most = m_Window == Window::Warning || m_Window == Window::Strike ? 1 : 0.8f;
    m_EndureChance = std::min(m_EndureChance + impatience * seconds, most);
    for (m_UntilPush -= seconds; m_UntilPush <= 0;) Push();
    UpdateWindow(seconds, isHeld);
    if (m_ProgressMove >= Lost)
        m_Award = ConceptGameOverAward::Loser;
    else if (m_ProgressMove <= 0)
        m_Award = ConceptGameOverAward::Winner;
}

void DrawIdeaConceptGameLogic::UpdateWindow(float seconds, bool isHeld) {
    switch (m_Window) {
    case Window::Waiting:
        m_WindowTime -= seconds;
        if (m_WindowTime > 0) return;
        m_Window = Window::Warning;
        m_WindowTime = 0;
        return;
    case Window::Warning:
        m_WindowTime += seconds;
        if (m_WindowTime <= WarningTime) return;
        m_Window = Window::Strike;
        m_WindowTime = 0;
        [[fallthrough]];
    case Window::Strike:
        // The window closes by itself after half a second, and the next wait begins. Holding the
        // button through it arms the pull, which then happens on release.
        if (m_WindowTime > StrikeTime) return Wait();
        if (isHeld && m_CoolDown <= 0) {
            ArmCritical();
            return Wait();
        }
        m_WindowTime += seconds;
        return;
    case Window::Never:
        return;
    }
}

void DrawIdeaConceptGameLogic::Wait() {
    // A broken machine must keep Never, or the window would open again.
    if (m_Window == Window::Never) return;
    m_Window = Window::Waiting;
    m_WindowTime = m_Random.Float(1.5f, 2.1f);
}

ButtonStyle DrawIdeaConceptGameLogic::Style() const {
    if (m_Window == Window::Never) return ButtonStyle::ZeroDurable;
    if (m_Window == Window::Strike || m_IsCritical) return ButtonStyle::Yellow;
    return m_Window == Window::Warning ? ButtonStyle::White : ButtonStyle::Normal;
}

int DrawIdeaConceptGameLogic::CountDown() const {
    if (m_Window != Window::Warning) return 0;
    // Gives 3 at the start, 2 at 0.2 s and 1 at 0.4 s. The warning lasts 0.64 s, so the lower
    // limit keeps the end from showing 0.
    return std::max(static_cast<int>(std::lround((0.6f - m_WindowTime) / 0.2f)), 1);
}

int DrawIdeaConceptGameLogic::RollFragments() {
    constexpr int consolation = 10;
    if (m_Award == ConceptGameOverAward::TimeOut) return consolation;
    return m_Award == ConceptGameOverAward::Winner ? RollOfWin(TimeShare(), EndureShare(), m_Random) : 0;
}

// Whoever is quick, and whoever goes to the very end of somebody's patience, has better luck.
int DrawIdeaConceptGameLogic::RollOfWin(float timeShare, float endureShare, Engine::Random& random) {
    struct Chance {
        int Fragments, Weight;
    };
    std::array<Chance, 5> chances{{{30, 50}, {40, 20}, {45, 15}, {50, 10}, {60, 5}}};
    int luck = 0;
    // With 0.8 of the time left three limits are met, for 9 points; endurance at 0.12 adds 3. The
    // 12 points move from the first weight to the last, 38 and 17, so the sum stays 100.
    for (const float share : {0.5f, 0.65f, 0.75f, 0.85f, 0.95f}) luck += timeShare >= share ? 3 : 0;
    if (endureShare > 0)
        for (const float share : {0.05f, 0.1f, 0.15f, 0.2f, 0.25f}) luck += endureShare <= share ? 1 : 0;
    chances.front().Weight -= luck;
    chances.back().Weight += luck;
    int roll = random.Int(1, 101);
    // Without luck a roll of 55 leaves 5 after the first weight and falls to -15 at the second,
    // which gives 40 fragments.
    for (const auto& [fragments, weight] : chances)
        if ((roll -= weight) <= 0) return fragments;
    return chances.back().Fragments;
}

} // namespace Dusktide
