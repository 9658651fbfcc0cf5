/*
 * Shows a level before it is played and starts it from the attack button. Init takes the level,
 * wires the buttons, requests the reward slots, fills in the texts and scales the dialog to
 * nothing; OnOpen lets the story speak, and Show then scales it up. IsHardMode decides what
 * Refresh and the late-arriving slots display, and SwitchMode flips it. Attack closes the dialog
 * through Hide before it starts the level, so what it hands over holds copies and not the dialog.
 */
#include "levels/dialogs/LevelDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "levels/LevelStory.h"
#include "levels/LevelSystem.h"
#include "levels/SceneComponent.h"
#include "levels/dialogs/EnemyCard.h"
#include "levels/dialogs/LevelInfoPreview.h"
#include "levels/dialogs/LevelPreview.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"
#include "ui/RewardItemSlot.h"
#include "ui/TipDialog.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;
namespace {

constexpr const char* EmptyHordeKey = "[LevelDialog.56da08c9b2e2bed018cf921fa1dff1f1]";
constexpr const char* PlaceKey = "[LevelDialog.2577aa8a035933c6fb80286a860ab2b1]";

constexpr int GuardedLevel = 11, ItsGuard = 10; // the first can't be played before the second is won

const CompleteLevelDetail* Won(int levelId) { return UserData::Instance().GetCompleteLevelDetail(levelId); }

// The list is copied into the returned function, which therefore works without the dialog; an
// action added to the dialog's list afterwards isn't in it.
std::function<void()> All(const LevelDialog::Actions& actions) {
    return [actions] {
        for (const auto& action : actions) Guard("action of a level", action);
    };
}

void ResetBlackMarket() {
    BlackMarket& market = UserData::Instance().UserWorld.BlackMarket;
    if (!market.IsShow) return;
    market.NextProbability = 0;
    market.IsShow = false;
    Log::Debug("重置黑市概率");
}

// Why the player can't start the level yet; nothing when he can.
const char* Refusal(const LevelDataConfig& level) {
    const Team& team = UserData::Instance().GetSelectTeam();
    // -1 is an empty place. all_of is also true for a team without any places, so that is refused
    // as well.
    if (std::ranges::all_of(team.UnitIds, [](int id) { return id == -1; })) return EmptyHordeKey;
    if (level.Id == GuardedLevel && !Won(ItsGuard)) return "[LevelDialog.PleaseCompleteTarget]";
    return nullptr;
}

} // namespace

void LevelDialog::Init(const std::any& userData) {
    // The cast wants exactly this pointer type and throws std::bad_any_cast otherwise. The level
    // isn't owned and has to outlive the dialog, since Attack passes the pointer on.
    m_Level = std::any_cast<const LevelDataConfig*>(userData);
    Owner().Find<Button>("CloseBackground")->Clicked.Add(this, [this] { Hide(); });
    LevelLoadAction.push_back(ResetBlackMarket);

    const CompleteLevelDetail* won = Won(m_Level->Id);
    for (const RewardPreview& reward : LevelPreview::NormalRewards(*m_Level, won))
        AddReward(reward, m_NormalRewardSlotList, false);
    for (const RewardPreview& reward : LevelPreview::HardRewards(*m_Level, won))
        AddReward(reward, m_HardRewardSlotList, true);
    Owner().Find<Button>("Dialog/Attack")->Clicked.Add(this, [this] { Attack(); });
    Owner().Find<Button>("Dialog/SwitchMode")->Clicked.Add(this, [this] { SwitchMode(); });
    Refresh();
    // Keeps the dialog out of sight until Show, which waits for the story told in OnOpen.
    Owner().Find("Dialog")->LocalScale = {0, 0, 1};
}

// Whoever has something to say about the level comes first.
void LevelDialog::OnOpen() {
    LevelStory::TellOnce(*m_Level, TriggerTime::OnSelect, Bind(this, [this] { Show(); }));
}

void LevelDialog::Show() {
    TweenScale(*Owner().Find("Dialog"), {1, 1, 1}, 0.2f).SetEase(Ease::OutBack).SetClock(TweenClock::Real);
    Game::Audio->PlayUISound(AudioEnum::UISound_LevelDialogShow);
}

void LevelDialog::Hide() {
    // Only the first call gets through; a second one would start another closing tween with its
    // own Dispose. The flag is set 0.2 seconds before Dispose, and Attack checks it for presses in
    // between.
    if (std::exchange(m_HasDestroy, true)) return;
    Object& dialog = *Owner().Find("Dialog");
    // An opening tween that still runs would pull the scale back towards 1.
    KillTweens(&dialog);
    TweenScale(dialog, {0, 0, 1}, 0.2f).SetEase(Ease::InBack).SetClock(TweenClock::Real).OnComplete(Bind(this, [this] {
        Dispose();
    }));
    TweenAlpha(*Owner().Get<Image>(), 0, 0.2f).SetClock(TweenClock::Real);
}

void LevelDialog::AddReward(const RewardPreview& reward, std::vector<Ref<Object>>& list, bool isHard) {
    const AssetHandle load = Assets::Instantiate("Item/RewardItemSlot.prefab", *Owner().Find("Dialog/Reward"));
    AddReleaseDependency(load);
    // May run after Init has returned: reward is copied because the loop's reference is gone by
    // then, while list is one of the dialog's own members.
    load.OnComplete(this, [=, this, &list](const AssetHandle& loaded) {
        auto* slot = loaded.Instance()->Get<RewardItemSlot>();
        slot->Init(reward.GoalReward);
        slot->Owner().Find("Mask/FirstPassReward")->SetActive(reward.OnlyOnce);
        slot->Owner().Find("ForGold")->SetActive(reward.ForGold);
        // IsHardMode is read on arrival, so a slot that comes after a switch is right at once,
        // though SwitchMode couldn't find it in the list.
        slot->Owner().SetActive(isHard == IsHardMode);
        list.push_back(&slot->Owner());
    });
}

void LevelDialog::Refresh() {
    ShowBackground();
    ShowTexts();
    ShowSwitchMode();
    const auto& enemies = m_Level->EnemyInfoConfigs;
    // Every card is set again: with two enemies, cards 0 and 1 get them and the rest get null.
    // Enemies beyond MaxEnemies have no card.
    for (size_t i = 0; i < LevelPreview::MaxEnemies; ++i)
        Owner()
            .Find<EnemyCard>(Format("Dialog/Emery/Cards/Emery{0}", i))
            ->Show(i < enemies.size() ? &enemies[i] : nullptr);
    Owner().Find("Dialog/Emery")->SetActive(!enemies.empty() || !m_Level->Tip.empty());
    ShowGoals();
}

// The new paper comes in over the old one, which goes when it is covered.
void LevelDialog::ShowBackground() {
    Image& shown = IsHardMode ? *HardModeBackground : *NormalBackground;
    Image& left = IsHardMode ? *NormalBackground : *HardModeBackground;
    for (const Tracked* faded : {static_cast<Tracked*>(&shown), static_cast<Tracked*>(&left),
                                 static_cast<Tracked*>(HardModeRibbonCanvasGroup.Get())})
        KillTweens(faded, true);
    left.Owner().SetSiblingIndex(0);
    TweenAlpha(shown, 1, 0.5f).SetEase(Ease::Linear);
    // After 0.3 of its 0.5 seconds, a new paper that started from zero is at 60 percent; the old
    // one is gone after 0.8 seconds.
    TweenAlpha(left, 0, 0.5f).SetEase(Ease::Linear).SetDelay(0.3f);
    TweenAlpha(*HardModeRibbonCanvasGroup, IsHardMode ? 1 : 0, 0.5f);
}

void LevelDialog::ShowTexts() {
    Object& dialog = *Owner().Find("Dialog");
    const auto show = [&dialog](const char* path, std::string text) {
        dialog.Find<Engine::Text>(path)->Content = std::move(text);
    };
    dialog.Find<Image>("Thumbnail")->Sprite = SpriteAtlas::Find(m_Level->Thumbnail);
    show("Name/Text", m_Level->Name);
    show("Thumbnail/Type/Text", Format(Words(PlaceKey), EnumLabel::GetAreaTypeLabel(m_Level->AreaType),
                                       EnumLabel::GetAreaSizeLabel(m_Level->AreaSize)));
    show("Thumbnail/Threat/Value", LevelPreview::ThreatText(m_Level->ThreatValue, IsHardMode));
    show("LevelDesc", m_Level->Desc);
    show("Emery/Tip", m_Level->Tip);
    dialog.Find<Image>("Attack")->Sprite = SpriteAtlas::Find(IsHardMode ? "button_fight_Hard" : "button_fight_Normal");
}

void LevelDialog::ShowSwitchMode() {
    const bool isPossible = m_Level->LevelType != LevelType::TimeLimit && m_Level->LevelType != LevelType::Story;
    // Whole division gives the chapter: level 11 yields 0, which is earlier as soon as the current
    // chapter is 1 or more.
    const bool isEarlier = m_Level->Id / 1000 < UserData::Instance().CurrentChapterIndex;
    Object& button = *Owner().Find("Dialog/SwitchMode");
    button.SetActive(isPossible && (isEarlier || SceneComponent::GetCurrentChapterIsFinish()));

    // Visible and open are two things. A button shown while hard mode is still locked gets the
    // third picture and no label, and a press on it ends in SwitchMode's tip.
    const bool isOpen = LevelPreview::CanPlayHardMode(Won(m_Level->Id));
    const char* picture = !isOpen ? "button_levelDegree3" : IsHardMode ? "button_levelDegree2" : "button_levelDegree1";
    button.Get<Image>()->Sprite = SpriteAtlas::Find(picture);
    auto* label = button.Find<Engine::Text>("Text");
    label->Content = Words(IsHardMode ? "[LevelDialog.HardMode]" : "[LevelDialog.NormalMode]");
    label->Owner().SetActive(isOpen);
}

void LevelDialog::SwitchMode() {
    if (!LevelPreview::CanPlayHardMode(Won(m_Level->Id)))
        return TipDialog::Show(TipType::Tip, Words("[LevelDialog.HardModeUnlockTip]"));
    IsHardMode = !IsHardMode;
    // Refresh doesn't touch the rewards, so the slots that have arrived are swapped here.
    for (const Ref<Object>& slot : m_NormalRewardSlotList) slot->SetActive(!IsHardMode);
    for (const Ref<Object>& slot : m_HardRewardSlotList) slot->SetActive(IsHardMode);
    Refresh();
}

void LevelDialog::ShowGoals() {
    const auto show = [this](const char* path, const std::string& text) {
        auto* goal = Owner().Find("Dialog/GoalView")->Find<Engine::Text>(path);
        goal->Content = text;
        // Text of nothing but blanks counts as empty, and its line is hidden.
        goal->Owner().SetActive(text.find_first_not_of(" \t\r\n") != std::string::npos);
    };
    show("SuccessSubGoal/0", LevelPreview::MainGoals(*m_Level));
    show("SuccessSubGoal/1", LevelPreview::BranchGoals(*m_Level));
    show("FailedSubGoal/0", LevelPreview::FailedGoals(*m_Level));
}

void LevelDialog::Attack() {
    // During a battle there is nothing to start, and the button just closes the dialog.
    if (LevelAttempt::Current().IsInLevel) return Hide();
    // A dialog on its way out skips the refusal: the press still makes its sound, then ends at the
    // check below.
    if (!m_HasDestroy)
        if (const char* refusal = Refusal(*m_Level)) return TipDialog::Show(TipType::Warning, Words(refusal));
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    if (m_HasDestroy) return;
    Hide();

    const Difficulty difficulty = IsHardMode ? Difficulty::Hard : Difficulty::Normal;
    auto* preview = FindInScene<LevelInfoPreview>();
    // None of these functions holds the dialog: the action lists are copied as they are now, and
    // the preview is a Ref that is tested before use.
    const LevelSystem::StartLevelEvent start{[preview = Ref<LevelInfoPreview>(preview)] {
                                                 if (preview) preview->Hide();
                                             },
                                             All(LevelLoadAction), All(LevelCompleteAction), All(LevelFailedAction)};
    const auto enter = [=, level = m_Level] { LevelSystem::StartLevel(*level, start, difficulty); };
    if (LevelSystem::ChangePlace("attack", LoadingStageType::Map, enter) && preview)
        preview->ShowLevelInfo(*m_Level, difficulty);
}

} // namespace Dusktide
