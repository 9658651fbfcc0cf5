/*
 * Shows one day of the attendance calendar and gives out its reward. UpdateData derives the look
 * from the Wallet, the daily flag and the server's time; Tap then claims the day, asks for the
 * time or shows the details. Claim and ClaimAgain change the player's data and save it before
 * anything is shown. OnClaim tells listeners when the display of a claim has got as far as the
 * reward.
 */
#include "shops/AttendanceDayItem.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/save/PlayerSave.h"
#include "shops/AttendanceDayDialog.h"
#include "shops/Offer.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/RewardVideo.h"
#include "ui/TipDialog.h"
#include "ui/announcements/NewRewardDialog.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* UnknownDayKey = "[AttendanceDayItem.748d083a069384341ded6235278bf659]";

Wallet& Attendance() { return UserData::Instance().UserWorld.Wallet; }
bool& CanClaimAgain() { return UserData::Instance().UserWorld.DailyReset.DailySurpriseCanGetDoubleAttendanceReward; }

void ShowReward(const AttendanceRewardConfig& config) {
    Dialog::OpenDialog<NewRewardDialog>(
        NewRewardDialog::Data{SpriteAtlas::Find(config.Icon), config.IconScale, config.Name, config.Desc});
}

void AskForTime() {
    // Retrying only asks for the time. The day isn't claimed by it, so the player has to tap
    // again.
    const auto retry = [] { Game::Server->SynchronizeWebTime(); };
    TipDialog::Show({TipType::Tip,
                     Words(UnknownDayKey),
                     {{Words("[AttendanceDayItem.Later]"), {}}, {Words("[AttendanceDayItem.Retry]"), retry}}});
}

} // namespace

bool AttendanceDayItem::Claim(const AttendanceRewardConfig& config, int day, DateTime now) {
    // Turned down before anything is changed, so a false result leaves the Wallet and the save as
    // they were.
    if (!Attendance().CanClaim(day, now)) return false;
    // The day is marked as taken before the reward is given, and the save comes last to hold both.
    // When LastDay goes from 3 to 4, day 4 satisfies m_Day <= LastDay and is shown as taken.
    ++Attendance().LastDay;
    Attendance().LastAttendanceTime = now;
    Attendance().UpdateData(now);
    Give(config.GoalRewards);
    PlayerSave::SaveGame();
    return true;
}

bool AttendanceDayItem::ClaimAgain(const AttendanceRewardConfig& config) {
    // Reads and clears the flag in one step, so that a second film that ends later finds false and
    // gives nothing.
    if (!std::exchange(CanClaimAgain(), false)) return false;
    Give(config.GoalRewards);
    PlayerSave::SaveGame();
    return true;
}

void AttendanceDayItem::OnCreate() {
    ClaimButton->Clicked.Add(this, [this] { Tap(); });
    DoubleBtn->Clicked.Add(this, [this] {
        constexpr int offer = 2;
        // The film may end when nothing of the phone is left.
        ShowRewardVideo(nullptr, offer, [config = Value, item = Ref(this)] {
            // The reward needs just the copied config, so it is given even if the item is gone;
            // only the signal needs the item.
            if (!ClaimAgain(config)) return;
            ShowReward(config);
            if (item) item->OnClaim.Raise();
        });
    });
}

void AttendanceDayItem::UpdateData(const AttendanceRewardConfig& value, const std::any& userData) {
    UIObject::UpdateData(value, userData);
    // The day comes as an int in userData, and any other type makes any_cast throw. Tap uses the
    // stored value later.
    m_Day = std::any_cast<int>(userData);
    // Stamp switches the button off, so an item that is refreshed has to get it back here.
    ClaimButton->Interactable = true;
    Icon->Sprite = SpriteAtlas::Find(value.Icon);
    Icon->Owner().LocalScale = {value.IconScale, value.IconScale, 1};
    Title->Content = value.Name;
    if (Desc) Desc->Content = value.Desc;
    Day->Content = Format("D{0}", m_Day);

    const DateTime now = Game::Server->NetworkTime();
    const bool isTimeKnown = Game::Server->HasSynchronizeWebTime();
    // Calendar dates are compared, not hours passed: a claim at 23:50 no longer counts as today's
    // at 00:10.
    const bool hasClaimedToday = Attendance().LastAttendanceTime.Date() == now.Date();
    const bool isTaken = m_Day <= Attendance().LastDay;
    AlreadyClaim->SetActive(isTaken);
    Icon->Color.W = isTaken ? 0.35f : 1;
    // Until the time is synchronized neither the claim mark nor the double button is shown,
    // because both depend on what day it is.
    Active->SetActive(isTimeKnown && Attendance().CanClaim(m_Day, now));
    DoubleBtn->Owner().SetActive(isTimeKnown && hasClaimedToday && !value.IsSpecial && CanClaimAgain() &&
                                 AreFilmsShown());
}

void AttendanceDayItem::Tap() {
    // Comes before the claim, so that no day is ever claimed here by a time that the server hasn't
    // confirmed.
    if (!Game::Server->HasSynchronizeWebTime()) return AskForTime();
    if (Claim(Value, m_Day, Game::Server->NetworkTime())) return Stamp();
    // Reached when the day can't be claimed, be it taken already or still to come: the tap then
    // just shows what it brings.
    Dialog::OpenDialog<AttendanceDayDialog>(AttendanceDayDialog::Data{Value, m_Day});
}

// Pure display, as Claim has given and saved the reward by now; closing the game during the
// animation loses nothing of it.
void AttendanceDayItem::Stamp() {
    constexpr float falling = 0.3f;
    ClaimButton->Interactable = false; // an impatient tap opens nothing over the reward
    Active->SetActive(false);
    AlreadyClaim->SetActive(true);
    // The mark shrinks from ten times its size to its own in 0.3 seconds. InQuart starts slowly
    // and ends fast, so it seems to hit the card, and the shake, the sound and the reward follow
    // on that moment.
    AlreadyClaim->LocalScale = {10, 10, 10};
    TweenScale(*AlreadyClaim, {1, 1, 1}, falling).SetEase(Ease::InQuart).OnComplete([this] {
        ShakeRotation(Owner(), 1, {4.5f, 15, 0}, 4, 90);
        Game::Audio->PlayUISound(AudioEnum::UISound_Stamp);
        ShowReward(Value);
        OnClaim.Raise();
    });
}

} // namespace Dusktide
