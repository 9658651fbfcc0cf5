/*
 * Works out and pays what the horde gathered while the player was away. ComeBack notes when he
 * left, and Offer turns that into a span once the server's time is known and opens the dialog if
 * it is long enough. Init computes the rewards, and either button pays them through Give; the
 * second pays them again after a film. OfflineSince keeps the start of an unclaimed span until
 * Give clears it.
 */
#include "home/offers/OfflineRewardAdDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/scene/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/net/ServerComponent.h"
#include "levels/hud/Main.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr int DoubleIncomeOffer = 0;

void Credit(const std::vector<CurrencyReward>& rewards, const std::vector<Float3>& places) {
    // Both lists go by the same index, so there must be a place for each reward.
    for (size_t i = 0; i < rewards.size(); ++i)
        if (rewards[i].Count > 0) PopUpRewardTip::CreateTip(places[i], rewards[i].Type, rewards[i].Count);
    PlayerSave::SaveGame();
}

} // namespace

// He may leave again before he is welcomed.
void OfflineRewardAdDialog::ComeBack() {
    UserData& player = UserData::Instance();
    // A time already noted is kept, since LastSaveTime moves on with later saves.
    if (player.LeftAt.IsNever()) player.LeftAt = player.LastSaveTime;
}

DialogHandle OfflineRewardAdDialog::Offer() {
    DateTime& leftAt = UserData::Instance().LeftAt;
    if (leftAt.IsNever() || !Game::Server->HasSynchronizeWebTime()) return {};
    // Taking the time empties LeftAt, so another call gives nothing until ComeBack sets it again.
    return Offer(std::exchange(leftAt, {}), Game::Server->NetworkUtcTime());
}

DialogHandle OfflineRewardAdDialog::Offer(DateTime lastSaveTime, DateTime now) {
    UserData& player = UserData::Instance();
    const bool hasHome = std::ranges::count(player.MotherBaseAreaEnableList, MotherBaseAreaSwitchType::LeaderBuilding);
    if (lastSaveTime.IsNever() || !hasHome || LevelAttempt::Current().IsInLevel) return {};
    // A time server may have been wrong when the income began to wait.
    const DateTime since = player.OfflineSince.IsNever() ? lastSaveTime : std::min(player.OfflineSince, lastSaveTime);
    const auto limit = static_cast<double>(player.GetStatValue(StatType::OfflineRewardMaxTime));
    // The limit is in minutes: a value of 480 stops the count at eight hours.
    const TimeSpan away = std::min(now - since, TimeSpan::Minutes(limit));
    // A handle that was never filled has a null IsOpen, so it is tested before it is read.
    const bool isOpen = s_Opened.IsOpen && *s_Opened.IsOpen;
    // Exactly one hour is enough. A start later than now makes the span negative, which ends here
    // too.
    if (isOpen || away < TimeSpan::Hours(1)) return {};
    player.OfflineSince = since;
    player.LastSaveTime = now; // whoever leaves again before he claims it was away from here on
    return s_Opened = OpenDialog<OfflineRewardAdDialog>(away);
}

std::vector<CurrencyReward> OfflineRewardAdDialog::IncomeOf(TimeSpan away) {
    const UserData& player = UserData::Instance();
    const auto hours = static_cast<float>(away.TotalHours());
    const auto shareOf = [&](StatType room) {
        // A fifth of the room for each hour: with room for 1000 that is 200, and 1000 after five
        // hours. Fractions are dropped.
        return static_cast<int64_t>(hours * (player.GetStatValue(room) * 0.3f * 2 / 3));
    };
    const auto levels = static_cast<int>(player.CompleteLevelDetailDic.size());
    // Ten levels give 1200 / 3 = 400; none gives 66, as the division is in whole numbers.
    const int money = (levels * 100 + 200) / 3; // an hour
    return {{CurrencyType::Blood, shareOf(StatType::BloodMaxLimit)},
            {CurrencyType::Brain, shareOf(StatType::BrainMaxLimit)},
            {CurrencyType::Money, static_cast<int64_t>(hours * static_cast<float>(money))}};
}

void OfflineRewardAdDialog::Init(const std::any& userData) {
    const auto away = std::any_cast<TimeSpan>(userData);
    OfflineTime->Content = away.ToString();
    m_Rewards = IncomeOf(away);
    // RewardSlots needs at least as many entries as IncomeOf returns, which is three.
    for (size_t i = 0; i < m_Rewards.size(); ++i)
        RewardSlots[i]->Init(GoalReward::GetGoalReward(m_Rewards[i].Type, m_Rewards[i].Count));
    DoubleClaim->Owner().SetActive(AreFilmsShown());
    if (!AreFilmsShown()) Claim->Owner().Rectangle->AnchoredPosition.X = 0;
    Claim->Clicked.Add(this, [this] {
        // HasClick is shared by both buttons, so the first tap on either shuts out the other while
        // the dialog fades.
        if (!HasClick) Give();
    });
    DoubleClaim->Clicked.Add(this, [this] {
        if (HasClick) return;
        Give();
        // The film may end long after this dialog.
        ShowRewardVideo(nullptr, DoubleIncomeOffer, [rewards = m_Rewards] {
            Credit(rewards, std::vector(rewards.size(), Game::MainHUD->Owner().WorldPosition()));
        });
    });
}

void OfflineRewardAdDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void OfflineRewardAdDialog::Give() {
    HasClick = true;
    // Cleared before Credit saves, so the saved game no longer holds a span that has been paid.
    UserData::Instance().OfflineSince = {};
    std::vector<Float3> places;
    for (const Ref<RewardItemSlot>& slot : RewardSlots) places.push_back(slot->Owner().WorldPosition());
    Credit(m_Rewards, places);
    TweenAlpha(*Get<CanvasGroup>(), 0, 0.2f).SetDelay(0.5f).OnComplete([this] { Dispose(); });
}

} // namespace Dusktide
