/*
 * Turns the state of a sub-goal into a row: icon and name are set once, progress and time left are
 * written anew at each update. ProgressText picks the wording by the type of the goal and leaves
 * areas and values to helpers. Init has to come first, since UpdateData and IsOver read the goal
 * and sub-goal that it stores. Completion starts a line through the row, and IsBeingStruck reports
 * it while it runs.
 */
#include "levels/hud/GoalHUDItem.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "engine/ui/LayoutGroup.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/scene/GoalArea.h"
#include "tables/Game.h"
#include "tables/Words.h"

#include <algorithm>
#include <cmath>

namespace Dusktide {

namespace {

constexpr const char* CountKey = "[GoalHUDItem.d23273a5ceda99214b6e7b89807a7c00]";
constexpr const char* HealthKey = "[GoalHUDItem.fab742df9ffc21b4ced107798e4dc078]";
constexpr const char* TimeLeftKey = "[GoalHUDItem.dab8376fbcc98244ddb93442d1f7b2bb]";

std::string CountText(int count, int wanted) {
    const int shown = std::min(count, wanted); // some go on counting when it is decided
    return Format(Words(CountKey), shown, wanted);
}

// With several areas this counts those that are reached; with one it shows that area's own count
// against what it requires. Without an area the text is empty, which hides the progress of the
// row.
std::string AreaText(const GoalBindData& subGoal) {
    if (subGoal.EntityGoals.size() > 1) // all of them at the same moment
        return CountText(static_cast<int>(std::ranges::count_if(subGoal.EntityGoals,
                                                                [](const EntityGoal& target) {
                                                                    const auto* area = TryGet<GoalArea>(target.Entity);
                                                                    return area && area->IsReached();
                                                                })),
                         static_cast<int>(subGoal.EntityGoals.size()));
    for (const EntityGoal& target : subGoal.EntityGoals)
        if (const auto* area = TryGet<GoalArea>(target.Entity))
            return CountText(area->CurrentCount, area->RequireCount);
    return "";
}

std::string ValueText(const SubGoal& subGoal) {
    const auto* condition = std::get_if<KeyCondition>(&subGoal.Para);
    if (!condition) return "";
    // Without a label the pattern skips argument 0 and the colon: value 5 with symbol % reads
    // "5%".
    return Format(condition->Label.empty() ? "{1}{2}" : "{0}：{1}{2}", condition->Label,
                  Game::Goal->GetGoalValue(condition->Key), condition->Symbol);
}

// A long goal is written smaller, so that its count stays clear of what stands beside it.
void FitInRow(Object& texts) {
    const float spacing = texts.Get<LayoutGroup>()->Spacing.X;
    // Starts one spacing below zero because each text adds one: three texts of 100 with a spacing
    // of 10 make 320, with two gaps. In a row 240 wide the scale is then 0.75.
    float width = -spacing;
    for (Text* text : texts.GetAllInChildren<Text>())
        if (text->Owner().IsActive()) width += text->PreferredSize().X + spacing;
    const float scale = std::min(texts.Rectangle->Size().X / width, 1.0f);
    texts.LocalScale = {scale, scale, 1};
}

} // namespace

std::string ProgressText(const GoalBindData& subGoal) {
    switch (subGoal.SubGoal->GoalType) {
    case GoalType::KillTarget:
    case GoalType::Collect:
        return CountText(static_cast<int>(std::ranges::count(subGoal.EntityGoals, true, &EntityGoal::IsDestroy)),
                         static_cast<int>(subGoal.EntityGoals.size()));
    case GoalType::KillQuantityTarget: {
        const int* wanted = std::get_if<int>(&subGoal.SubGoal->Para);
        // Kills before the goal don't count: 12 kills with an initial 5 show as 7. If Para holds
        // no number, 0 is wanted, and CountText caps the count at that.
        return CountText(LevelAttempt::Current().LevelAnalyzeData.KillCount - subGoal.InitialKillCount,
                         wanted ? *wanted : 0);
    }
    case GoalType::AreaGoal:
        return AreaText(subGoal);
    case GoalType::Hp:
        return Format(Words(HealthKey), Format("{0:F0}%", subGoal.MeanHp() * 100));
    case GoalType::GoalValue:
        return ValueText(*subGoal.SubGoal);
    default:
        return "";
    }
}

void GoalHUDItem::Init(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal) {
    m_Goal = goal;
    m_SubGoal = subGoal;
    const bool isBranch = goal->Goal->LevelGoalType == LevelGoalType::Branch;
    const bool isThreat = std::ranges::count(goal->FailedCondition, subGoal) > 0;
    // The threat is asked first, so a branch goal that can be lost through this sub-goal gets the
    // skull too.
    Icon->Sprite = SpriteAtlas::Find(isThreat ? "mark_skull" : isBranch ? "sign_plus" : "mark_fist");
    Label->Content = subGoal->SubGoal->Name;
    Time->Owner().SetActive(goal->TimeGoalData != nullptr);
    UpdateData();
}

void GoalHUDItem::UpdateData() {
    // Of what must not fall, the player wants to know how much is left.
    const bool mustStand = m_SubGoal->SubGoal->GoalType == GoalType::KillTarget &&
                           std::ranges::count(m_Goal->FailedCondition, m_SubGoal) > 0;
    Progress->Content = mustStand ? Format("{0:F0}%", m_SubGoal->MeanHp() * 100) : ProgressText(*m_SubGoal);
    Progress->Owner().SetActive(!Progress->Content.empty());
    if (m_Goal->TimeGoalData) {
        // Rounded up, so that 0.4 seconds still read as 1 and zero appears only when the time is
        // over; 61.2 becomes 62 and is shown as 1 and 2.
        const int seconds = static_cast<int>(std::ceil(std::max(m_Goal->TimeGoalData->RemainTime.CurrentValue, 0.0f)));
        Time->Content = Format(Words(TimeLeftKey), seconds / 60, seconds % 60);
        constexpr int hurry = 30;
        if (seconds < hurry) Time->Color = {1, 0.48f, 0.4f, 1};
    }
    // Comes after the texts and their visibility are set, since it measures the active ones.
    FitInRow(*Label->Owner().Parent());
    // The mark is kept in the sub-goal, so further updates don't start the line again.
    if (m_SubGoal->GoalStatus != GoalStatus::Complete || m_SubGoal->ShowCompleteLine) return;
    m_SubGoal->ShowCompleteLine = true;
    CompleteLine->Owner().SetActive(true);
    constexpr float drawing = 0.5f, seen = 1.4f;
    // The value runs evenly from 0 to 1.4 in 1.4 seconds and so equals the time passed. The line
    // is full after 0.5, and the other 0.9 keep IsBeingStruck true while the row stays on top.
    m_Striking = TweenValue(CompleteLine.Get(), 0, seen, seen, [this](float now) {
                     CompleteLine->FillAmount = std::min(now / drawing, 1.0f);
                 }).SetEase(Ease::Linear);
}

bool GoalHUDItem::IsOver() const {
    if (m_Goal->GoalStatus == GoalStatus::Waiting) return false; // it begins anew, and was reached before
    // A failed sub-goal counts as over too, and its row moves to the end.
    return m_SubGoal->GoalStatus == GoalStatus::Complete || m_SubGoal->GoalStatus == GoalStatus::Failed;
}

} // namespace Dusktide
