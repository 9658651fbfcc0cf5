#pragma once

#include "battle/world/LevelAttempt.h"
#include "engine/assets/Assets.h"
#include "ui/hud/Loading.h"

#include <functional>

namespace Dusktide {

// Brings a level's scene in and takes it away.
class LevelSystem {
public:
    // What the one who starts a level wants to know of it.
    struct StartLevelEvent {
        std::function<void()> OnBeforeStart, OnLoadComplete, OnLevelComplete, OnLevelFailed;
    };
    // Ignored while another level is on its way in or out.
    static void StartLevel(const LevelDataConfig& level, StartLevelEvent event = {},
                           Difficulty difficulty = Difficulty::Normal);
    static void EndLevel();                        // at once; BattleFlow::EndLevel is the player's way out
    static constexpr float MotherBaseView = 31.5f; // how much the camera shows of the home base
    static void EnterMotherBase(const std::function<void()>& onComplete = {});
    static void LeaveMotherBase(); // to the map
    static Object* CurrentScene() { return CurrentMap.Data ? CurrentMap.Instance() : nullptr; }

    // The player's way from one place to the next: a curtain closes, and all that he had opened stays behind. False,
    // and nothing happens, while another change is under way: two quick taps lead to one place.
    static bool ChangePlace(std::string_view what, LoadingStageType next, std::function<void()> enter);

    static void EndChange() { s_IsChanging = false; }

private:
    // From the moment a level is asked for or left until the player sees the next thing.
    static bool BeginChange(std::string_view what); // false when another change is under way

    static inline AssetHandle CurrentMap; // the scene of the level, or of the home base
    static inline bool s_IsChanging = false;
};

} // namespace Dusktide
