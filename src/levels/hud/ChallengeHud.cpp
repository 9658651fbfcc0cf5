/*
 * Keeps the battle waiting by owning a TimeSystem::Hold from AskForStart until EndWait. The start
 * button ends the wait, and so does OnUpdate once there is no level or it has been decided.
 * OnUpdate then hides the waves as well, and ShowWave brings them back.
 */
#include "levels/hud/ChallengeHud.h"

#include "battle/world/LevelAttempt.h"
#include "tables/Game.h"
#include "tables/Words.h"

#include <cmath>

namespace Dusktide {

constexpr const char* WaveKey = "[EndLessUnitSpawnObject.d951028698cc214501b2cb8af84af942]";

void ChallengeHud::OnCreate() {
    Current = this;
    StartChallengeButton->Clicked.Add(this, [this] { EndWait(); });
}

void ChallengeHud::AskForStart() {
    StartChallengeButton->Owner().SetActive(true);
    m_Hold.emplace();
}

void ChallengeHud::EndWait() {
    StartChallengeButton->Owner().SetActive(false);
    // Does nothing when no hold is there, so OnUpdate may come here every frame.
    m_Hold.reset();
}

void ChallengeHud::OnUpdate() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    if (attempt.Level && !attempt.IsDecided) return;
    Waves->SetActive(false);
    EndWait(); // he may leave without having begun
}

void ChallengeHud::ShowWave(int number, const char* label, float time) {
    // Rounded to the nearest second and kept from going below 0: 4.6 gives 5, and -2 gives 0.
    const int seconds = std::max(static_cast<int>(std::lrint(time)), 0);
    Waves->SetActive(true);
    if (number == std::exchange(m_Number, number) && seconds == std::exchange(m_Seconds, seconds)) return;
    WaveNumber->Content = Words(WaveKey) + std::to_string(number);
    WaveTime->Content = Words(label) + std::to_string(seconds);
}

} // namespace Dusktide
