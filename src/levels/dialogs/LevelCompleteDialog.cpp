/*
 * Shows the result of a won level: the medal, the counts of the battle, the goals one after
 * another, and then the rewards one by one, which a tap can hurry. The rewards are merged for
 * display, while the unmerged list is kept for the double claim. The reward routine controls when
 * buttons appear, so its order also decides when the player can leave. After a film the extra
 * rewards are granted and saved even if the dialog has gone. Leaving hands over to the battle flow
 * and disposes of the dialog.
 */
#include "levels/dialogs/LevelCompleteDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/assets/Template.h"
#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/dialogs/ResultShow.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/RewardItemSlot.h"
#include "ui/RewardVideo.h"
#include "ui/hud/HUDComponent.h"

#include <algorithm>
#include <set>

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;
namespace {

constexpr const char* SummonedKey = "[LevelCompleteDialog.0c8b748260d3ddaedf249168f0ee6fc6]";
constexpr const char* EnergySpentKey = "[LevelCompleteDialog.10a82c6bf7c1225c5d5973a987a9ab51]";
constexpr const char* BittenKey = "[LevelCompleteDialog.ff763c204dd1cf1a07a65b828857470e]";

constexpr int RatedLevel = 4; // a good moment to ask for a rating
constexpr int Offer = 16;
constexpr int RewardsThatFit = 5; // narrow ones

void AskForRating(const LevelDataConfig& level) {
    if (level.Id != RatedLevel) return;
    Log::Info("评价时机");
    if (!UserData::Instance().AnalyzeData.GetBool("HasRatingApp")) Log::Info("唤起评价");
}

// What would have lost the level has been prevented to the end.
bool IsKept(const RunTimeGoal& goal) {
    // A goal that is still running counts as kept if its failure would have lost the level: it had
    // no success of its own to wait for, and the level was won. A waiting goal never counts.
    return goal.GoalStatus == GoalStatus::Complete ||
           (goal.GoalStatus == GoalStatus::Executing &&
            std::ranges::count(goal.Goal->FailedResult, GoalResultType::LevelFail, &GoalResult::ResultType) > 0);
}

// Some begin anew when they have failed: one success is enough.
bool IsReached(const std::string& name, const std::vector<RunTimeGoalPtr>& goals) {
    // Runs are compared by name, so a failed first run and a successful second one together count
    // as reached.
    const auto isIt = [&](const RunTimeGoalPtr& goal) { return goal->Goal->Name == name && IsKept(*goal); };
    return std::ranges::any_of(goals, isIt);
}

// Who comes when is nothing that was done or left undone.
bool IsTimetable(const Goal& goal) {
    const auto decides = [](const GoalResult& result) {
        return result.ResultType == GoalResultType::LevelSuccess || result.ResultType == GoalResultType::LevelFail;
    };
    // Only Time sub-goals, and no result that wins or loses the level. A goal without any
    // sub-goals passes the first test too.
    return std::ranges::all_of(goal.SubGoals, [](const SubGoal& part) { return part.GoalType == GoalType::Time; }) &&
           std::ranges::none_of(goal.SuccessfulResult, decides) && std::ranges::none_of(goal.FailedResult, decides);
}

// Full purses hold no more, and neither do zombies that are ready for their next level.
bool CanTakeTwice(const GoalReward& reward) {
    UserData& player = UserData::Instance();
    if (const auto* exp = std::get_if<ZombieExpReward>(&reward.Para)) {
        const ZombieDetailData* zombie = player.GetZombieDetailData(exp->ZombieId);
        // Experience for a zombie that the player doesn't have can't be doubled either.
        return zombie && zombie->CurrentExp < zombie->NeedExp();
    }
    // Whatever isn't zombie experience is read as a currency, so callers may pass only these two
    // kinds. Another would throw here.
    const Currency& purse = player.GetCurrency(std::get<CurrencyReward>(reward.Para).Type);
    return purse.Value < purse.MaxLimitValue;
}

} // namespace

void LevelCompleteDialog::Init(const std::any& userData) {
    m_Data = std::any_cast<const LevelCompleteDialogData&>(userData);
    // Merged for the slots and for their number, which decides about width and scrolling.
    // DoubleClaim goes back to the unmerged list in m_Data.
    m_Rewards = ResultShow::Merge(m_Data.CurrentGoalRewards);
    Owner().Find<Button>("Hurry")->Clicked.Add(this, [this] { Hurry(); });
    Owner().Find<Button>("CloseBackground")->Clicked.Add(this, [this] { Leave(); });
    Owner().Find<Button>("Dialog/Buttons/Continue")->Clicked.Add(this, [this] { Leave(); });
    Owner().Find<Button>("Dialog/Buttons/DoubleClaim")->Clicked.Add(this, [this] { DoubleClaim(); });
}

void LevelCompleteDialog::OnOpen() {
    Object& dialog = Part("Dialog");
    const LevelAttempt::AnalyzeData& battle = m_Data.AnalyzeData;
    const LevelDataConfig& level = *m_Data.LevelDataConfig;
    if (!level.Stamp.empty()) dialog.Find<Text>("CompleteStamp/Text")->Content = level.Stamp;
    if (level.EndsQuietly) {
        for (const char* joy : {"Rays", "Glow", "Confetti"}) Part(joy).SetActive(false);
        for (Object* guest : Part("Crowd").Children())
            if (guest != &Award->Owner()) guest->SetActive(false);
    }
    // The button appears if at least one of the doubled rewards still has room. The player may be
    // full in the others.
    Part("Dialog/Buttons/DoubleClaim")
        .SetActive(AreFilmsShown() && level.LevelType != LevelType::Story && // the first evening sells nothing
                   std::ranges::any_of(ResultShow::Doubled(m_Rewards), CanTakeTwice));
    dialog.Find<Text>("LevelName/Text")->Content = level.Name;
    ResultShow::Stamp(dialog, "CompleteStamp");
    ShowAward();
    ResultShow::Count(dialog, "AnalyzeData/SummonCount", SummonedKey, static_cast<float>(battle.SummonCount), 3);
    ResultShow::Count(dialog, "AnalyzeData/EnergyCost", EnergySpentKey, battle.EnergyCost, 3);
    ResultShow::Count(dialog, "AnalyzeData/KillCount", BittenKey, static_cast<float>(battle.KillCount), 3);
    const AssetHandle item = Assets::Load("Item/LevelDialogGoalItem.prefab");
    AddReleaseDependency(item);
    item.OnComplete(this, [this](const AssetHandle& loaded) { ShowGoals(loaded); });

    RatingData->Init(m_Data.LevelDataConfig, battle);
    RatingData->PlayProgressTween();
    // They pop up larger than they are, which would cut those at the edge.
    auto* view = Owner().Find<ScrollRect>("Dialog/RewardDetailScrollView");
    // Up to five rewards fit, so scrolling and the mask stay off. From the sixth on both are
    // needed.
    view->Horizontal = std::ssize(m_Rewards) > RewardsThatFit;
    view->Viewport()->Owner().Get<Mask>()->SetEnabled(view->Horizontal);
    // Kept, so that ShowDoubled can stop it.
    m_Showing = Start(ShowRewards());
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
    if (!level.EndsQuietly) Game::Audio->PlayUISound(AudioEnum::UISound_Victory);
}

void LevelCompleteDialog::ShowAward() {
    constexpr const char* awards[] = {"award_gold", "award_silver", "award_bronze"};
    const int stage = CompleteLevelDetail::MedalOf(m_Data.AnalyzeData.BestStageIndex);
    // Medals 0 to 2 are gold, silver and bronze. From 3 on there is none, and the array must not
    // be read.
    Award->Owner().SetActive(stage < 3);
    if (stage >= 3) return;
    Award->Sprite = SpriteAtlas::Find(awards[stage]);
    // Starts flat, and OutBack swells a little past full size before it settles.
    Award->Owner().LocalScale = {0, 0, 1};
    TweenScale(Award->Owner(), {1, 1, 1}, 0.5f).SetEase(Ease::OutBack).SetDelay(0.6f);
}

// One line after the other slides in from below.
void LevelCompleteDialog::ShowGoals(const AssetHandle& item) {
    RectTransform& content = *Part("Dialog/GoalData/GoalDetail/Viewport/Content").Rectangle;
    const auto line = item.Get<Template>();
    if (!line) return;
    constexpr float seconds = 0.8f, indent = 80, gap = 10;
    float y = 0, delay = 0;
    std::set<std::string> shown; // some come again and again
    for (const RunTimeGoalPtr& goal : m_Data.RunTimeGoals) {
        // The name is noted last, after the other two tests. Otherwise a hidden goal would use up
        // its name, and a visible one with the same name would be left out.
        if (goal->Goal->NeedHide || IsTimetable(*goal->Goal) || !shown.insert(goal->Goal->Name).second) continue;
        Object& row = line->Instantiate(content.Owner());
        auto* text = row.Get<Text>();
        text->Content = goal->Goal->Name;
        // Each line starts 300 below its place and waits for those before it. With texts 50 high,
        // three lines end at 0, -60 and -120 and start after 0, 0.8 and 1.6 seconds.
        row.Rectangle->AnchoredPosition = {indent, y - 300};
        TweenField(*row.Rectangle, &RectTransform::AnchoredPosition, {indent, y}, seconds)
            .SetDelay(delay)
            .OnComplete([&row, isComplete = IsReached(goal->Goal->Name, m_Data.RunTimeGoals)] {
                if (!isComplete) return;
                Object& mark = *row.Find("Complete");
                mark.SetActive(true);
                row.Find("Open")->SetActive(false);
                PunchScale(mark, {0.1f, 0.1f, 0}, 0.4f);
            });
        // The content grows together with the line that needs the room: one at -120 makes it 220
        // high.
        if (y < -100) TweenField(content, &RectTransform::SizeDelta, {0, 100 - y}, seconds).SetDelay(delay * 1.0125f);
        y -= text->PreferredSize(row.Rectangle->Size().X).Y + gap;
        delay += seconds;
    }
}

Routine LevelCompleteDialog::ShowRewards() {
    constexpr float busy = 1, counting = 4, each = 0.4f, inAHurry = 0.1f;
    // Counted from the opening, so the first second is part of the four. Three rewards without a
    // hurry come at 4, 4.4 and 4.8 seconds, the buttons at 5.2 and the closing background at 6.2.
    // Hurried at 1.5 seconds, they come at 1.5, 1.6 and 1.7, the buttons at 1.8 and the background
    // at 3.3.
    const double end = Time::Now() + counting;
    co_await Seconds(busy); // the finger may still be summoning
    Part("Hurry").SetActive(true);
    const auto isCounted = [=, this] { return m_IsHurried || Time::Now() >= end; };
    co_await Until(isCounted);
    for (const GoalReward& reward : m_Rewards) {
        AddRewardItem(reward);
        co_await Seconds(m_IsHurried ? inAHurry : each);
    }
    Part("Dialog/Buttons").SetActive(true);
    if (m_IsHurried) co_await Seconds(0.5f); // more taps may follow, and a film can't be left
    Part("Hurry").SetActive(false);
    co_await Seconds(1);
    if (std::ssize(m_Rewards) > RewardsThatFit) SlideRewardsTo(0); // the best come first
    // Comes last, because it covers the place of taps that were meant to hurry and would close the
    // dialog with them.
    Part("CloseBackground").SetActive(true);
}

void LevelCompleteDialog::Hurry() {
    // ShowRewards reads this flag in its wait and before each pause, so it goes on without being
    // restarted, and the gap between rewards falls from 0.4 to 0.1 seconds.
    m_IsHurried = true;
    for (const RectTransform* part : Owner().GetAllInChildren<RectTransform>(true)) KillTweens(&part->Owner(), true);
}

void LevelCompleteDialog::AddRewardItem(const GoalReward& reward) {
    auto* view = Owner().Find<ScrollRect>("Dialog/RewardDetailScrollView");
    const AssetHandle load = Assets::Instantiate("Item/RewardItemSlot.prefab", view->Content()->Owner());
    AddReleaseDependency(load);
    // Taken before the load begins, so a slot keeps its number even if the prefabs finish in
    // another order.
    const int number = ++m_RewardIndex;
    constexpr float narrow = 158;
    load.OnComplete(this, [=, this](const AssetHandle& loaded) {
        Object& slot = *loaded.Instance();
        slot.Get<RewardItemSlot>()->Init(reward);
        // Goes by the number of all rewards and not by this one's, so that the slots are equally
        // wide. Five are narrow already, since that is how five fit; four keep their width.
        if (std::ssize(m_Rewards) >= RewardsThatFit) slot.Rectangle->SizeDelta.X = narrow;
        PunchScale(slot, {0.2f, 0.2f, 0}, 0.4f, 0, 0);
        Game::Audio->PlayUISound(AudioEnum::UISound_RewardItem);
        // From the sixth on, the row moves to its end so that the new slot is in view.
        if (number > RewardsThatFit) SlideRewardsTo(1);
    });
}

void LevelCompleteDialog::SlideRewardsTo(float end) {
    auto* view = Owner().Find<ScrollRect>("Dialog/RewardDetailScrollView");
    TweenValue(view, view->NormalizedPosition().X, end, 0.3f, [view](float x) { view->SetNormalizedPosition({x, 0}); });
}

// The film may end after the player has left: the rewards are his all the same.
void LevelCompleteDialog::DoubleClaim() {
    // Hidden before the film starts, so that it can't be claimed a second time.
    Part("Dialog/Buttons/DoubleClaim").SetActive(false);
    // The callback has its own copy of the rewards and only a reference to the dialog. It must not
    // touch m_Data, which goes with the dialog.
    const auto grant = [dialog = Ref<LevelCompleteDialog>(this),
                        rewards = ResultShow::Doubled(m_Data.CurrentGoalRewards)] {
        for (const GoalReward& reward : rewards) GoalComponent::InvokeReward(reward);
        PlayerSave::SaveGame();
        if (dialog) dialog->ShowDoubled();
    };
    ShowRewardVideo(nullptr, Offer, grant);
}

void LevelCompleteDialog::ShowDoubled() {
    // The routine would otherwise go on and slide the row or show the closing background after the
    // doubled rewards are in place.
    m_Showing.Stop();
    for (auto* slot : Part("Dialog/RewardDetailScrollView").GetAllInChildren<RewardItemSlot>(true)) slot->ShowTwice();
    if (std::ssize(m_Rewards) > RewardsThatFit) SlideRewardsTo(0);
    // From now on a stray tap beside the dialog doesn't close it. The Continue button still does.
    Owner().Find<Button>("CloseBackground")->Interactable = false;
}

void LevelCompleteDialog::Leave() {
    // The callback takes the level's pointer and not the dialog, which is disposed of at the end
    // of this method.
    BattleFlow::LeaveVictory(*m_Data.LevelDataConfig, [level = m_Data.LevelDataConfig] {
        Game::Goal->HandleExitVideoAd();
        AskForRating(*level);
        PlayerSave::UploadSave();
    });
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    Dispose();
}

} // namespace Dusktide
