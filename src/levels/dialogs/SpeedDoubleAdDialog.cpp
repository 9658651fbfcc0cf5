#include "levels/dialogs/SpeedDoubleAdDialog.h"

#include "battle/world/TimeSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneGame::Game;

namespace {

constexpr float Seconds = 900;
constexpr int SpeedOffer = 2;

void Grant(const std::function<void()>& then) {
    TimeSystem::TimeDoubleTimeRemaining += Seconds;
    if (then) then();
}

} // namespace

void SpeedDoubleAdDialog::Init(const std::any&) {
    const bool hadFreeUse = UserData::Instance().IsFirstUseSwitchGameSpeed;
    Refuse->Owner().SetActive(hadFreeUse);
    Play->Owner().SetActive(hadFreeUse);
    Free->Owner().SetActive(!hadFreeUse);
    Refuse->Clicked.Add(this, [this] { Dispose(); });
    Play->Clicked.Add(this, [this] { PlayVideo(); });
    Free->Clicked.Add(this, [this] {
        UserData::Instance().IsFirstUseSwitchGameSpeed = true;
        Grant(OnCallBack);
        Dispose();
    });
}

void SpeedDoubleAdDialog::OnOpen() {
    auto& group = Owner().GetOrAdd<CanvasGroup>();
    group.Alpha = 0;
    TweenAlpha(group, 1, 0.2f).SetClock(TweenClock::Real);
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void SpeedDoubleAdDialog::PlayVideo() {
    ShowRewardVideo(nullptr, SpeedOffer, [then = OnCallBack] { Grant(then); });
    Dispose();
}

} // namespace Dusktide
