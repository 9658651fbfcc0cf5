#pragma once

#include "battle/world/TimeSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

#include <optional>

namespace Dusktide {

using namespace Engine;

// What the main screen shows in the levels of the comics: the waves of endless ones, and before a race the button that
// starts the clock.
class ChallengeHud final : public Component {
public:
    static inline Ref<ChallengeHud> Current;

    Ref<Button> StartChallengeButton;
    Ref<Object> Waves;
    Ref<Text> WaveNumber, WaveTime;

    void AskForStart(); // the battle stands still until the player has placed his dead and is ready
    static bool IsWaitingForStart() { return Current && Current->m_Hold; }
    void ShowWave(int number, const char* label, float seconds);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void EndWait();

    std::optional<TimeSystem::Hold> m_Hold;
    int m_Number = -1, m_Seconds = -1; // that are on the screen
};
REFLECT_DERIVED(ChallengeHud, Component, StartChallengeButton, Waves, WaveNumber, WaveTime)

} // namespace Dusktide
