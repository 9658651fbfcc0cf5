#pragma once

#include "battle/world/LevelAttempt.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Text.h"
#include "levels/LevelSystem.h"
#include "ui/UIObject.h"

#include <optional>

namespace Dusktide {

// The bar that runs from the slowest stage to no time at all. Places are canvas units from its right end.
struct StageBar {
    static constexpr float Width = 524;
    float LongestTime = 0;

    float PlaceOf(float time) const { return -time / LongestTime * Width; }
    float FillOf(float time) const { // what is left of the bar after so many seconds
        return LongestTime > 0 ? std::clamp((LongestTime - time) / LongestTime, 0.0f, 1.0f) : 0;
    }
    static float NeedleAt(float fill) { return -(1 - fill) * Width; }
};

// How fast a level was played: its stages on a bar, a needle that runs to the player's time, and the time itself.
// The data is a LevelAttempt::AnalyzeData.
class RatingData final : public UIObject<const LevelDataConfig*> {
public:
    void Init(const LevelDataConfig* const& value, const std::any& userData) override;
    void PlayProgressTween();

private:
    struct Marker {
        Object* Place;
        int Stage; // 0 gold … 2 copper
        bool IsReached = false;
    };
    void ShowStage(const char* marker, int stage, const std::optional<MultiStageGoal>& goal);
    void ShowProgress(float fill);
    void ReachStageAnim(Marker& marker);

    StageBar m_Bar;
    std::vector<Marker> m_Markers;
    Tween m_ProgressTween;
};
REFLECT_DERIVED(RatingData, UIObjectBase)

// How long an endless level was held. The data is a LevelAttempt::AnalyzeData.
class RatingEndLessData final : public UIObject<LevelAttempt::AnalyzeEndLessData> {
public:
    void Init(const LevelAttempt::AnalyzeEndLessData& value, const std::any& userData) override;
};
REFLECT_DERIVED(RatingEndLessData, UIObjectBase)

} // namespace Dusktide
