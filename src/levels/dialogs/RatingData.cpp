/*
 * Shows how long a battle took, with numbers that count up from zero. For a level with stages,
 * Init lays out the bar and prepares a paused tween, which PlayProgressTween later sets going, so
 * Init has to come first. Each step of that tween moves the fill and the needle together and sets
 * off the markers the needle has passed. The endless variant counts the time and the wave reached.
 */
#include "levels/dialogs/RatingData.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "levels/dialogs/ResultShow.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

namespace {

constexpr const char* TimeKey = "[RatingData.78c119c1f89489c43d63b9503071d559]";
constexpr const char* EndLessTimeKey = "[RatingEndLessData.78c119c1f89489c43d63b9503071d559]";
constexpr const char* WaveReachedKey = "[RatingEndLessData.3ea7f77e3a869f8f68f857cef5d53b46]";

void CountTime(Object& block, const char* key, float time, float seconds) {
    auto* text = block.Find<Text>("Time");
    const std::string format = Words(key);
    const auto show = [=](float now) {
        // The lambda holds copies of the format and the text pointer, since the tween still calls
        // it after CountTime has returned.
        const auto [minutes, seconds] = LevelAttempt::AnalyzeData{now}.GetLevelTime();
        text->Content = Format(format, minutes, seconds);
    };
    show(0);
    TweenValue(text, 0, time, seconds, show);
}

} // namespace

void RatingData::Init(const LevelDataConfig* const& value, const std::any& userData) {
    UIObject::Init(value, userData);
    const float time = std::any_cast<const LevelAttempt::AnalyzeData&>(userData).LevelTime;
    // The slowest stage sets the scale and must be known before a marker is placed, because
    // PlaceOf divides by it.
    for (const auto* stage : value->Stages())
        if (*stage) m_Bar.LongestTime = std::max(m_Bar.LongestTime, (*stage)->Time);
    constexpr const char* markers[] = {"Progress/GoldStage", "Progress/SliverStage", "Progress/BronzeStage"};
    for (size_t i = 3; i-- > 0;) ShowStage(markers[i], static_cast<int>(i), *value->Stages()[i]); // as the needle goes

    ShowProgress(0);
    // With a slowest stage of 120 seconds and a time of 30, the fill ends at 0.75 and the needle
    // at -131, just where PlaceOf puts 30 seconds.
    m_ProgressTween = TweenValue(this, 0, m_Bar.FillOf(time), 5, [this](float fill) { ShowProgress(fill); });
    m_ProgressTween.Pause();
    CountTime(Owner(), TimeKey, time, 5);
}

void RatingData::PlayProgressTween() {
    Owner().Find("Progress/Niddle")->SetActive(true);
    m_ProgressTween.Play();
}

void RatingData::ShowStage(const char* marker, int stage, const std::optional<MultiStageGoal>& goal) {
    Object& place = *Owner().Find(marker);
    // A stage without a goal, or a bar without a scale, hides the marker and keeps it out of
    // m_Markers, so ShowProgress doesn't deal with it.
    place.SetActive(goal && m_Bar.LongestTime > 0);
    if (!place.IsActive()) return;
    place.Rectangle->AnchoredPosition = {m_Bar.PlaceOf(goal->Time), 2};
    place.Find<Text>("Time")->Content = goal->GetStageTimeStr();
    constexpr float widthOfTime = 84;
    // Compared with the marker placed just before. On a bar of 120 seconds, stages 15 seconds
    // apart are 65.5 units apart, less than the width of a time, so the later one's text changes
    // sides.
    const bool isNear =
        !m_Markers.empty() &&
        place.Rectangle->AnchoredPosition.X - m_Markers.back().Place->Rectangle->AnchoredPosition.X < widthOfTime;
    if (isNear) place.Find<Text>("Time")->Owner().Rectangle->AnchoredPosition.Y *= -1; // above the bar
    m_Markers.push_back({&place, stage});
}

void RatingData::ShowProgress(float fill) {
    const float needle = StageBar::NeedleAt(fill);
    Owner().Find<Image>("Progress/Fill")->FillAmount = fill;
    Owner().Find("Progress/Niddle")->Rectangle->AnchoredPosition = {needle, -18};
    // The needle stays beyond a marker for the rest of the run; IsReached keeps the animation from
    // starting again at every step.
    for (Marker& marker : m_Markers)
        if (!marker.IsReached && needle > marker.Place->Rectangle->AnchoredPosition.X) ReachStageAnim(marker);
}

void RatingData::ReachStageAnim(Marker& marker) {
    marker.IsReached = true;
    PunchScale(*marker.Place, {0.2f, 0.2f, 0}, 0.3f, 0, 0);
    marker.Place->Find<Image>("Icon")->Sprite = ResourceComponent::GetStageSprite(marker.Stage, true);
}

void RatingEndLessData::Init(const LevelAttempt::AnalyzeEndLessData& value, const std::any& userData) {
    UIObject::Init(value, userData);
    CountTime(Owner(), EndLessTimeKey, std::any_cast<const LevelAttempt::AnalyzeData&>(userData).LevelTime, 3);
    ResultShow::Count(Owner(), "FinishWave", WaveReachedKey, static_cast<float>(value.EndWave), 3);
    Owner().Find("New")->SetActive(value.IsBreakHighestRecord);
}

} // namespace Dusktide
