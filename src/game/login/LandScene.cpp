#include "game/login/LandScene.h"

#include "engine/app/Application.h"
#include "engine/app/Platform.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/scene/Tween.h"
#include "framework/ads/AdsComponent.h"
#include "framework/ads/BuiltInAds.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/build/ChannelSetting.h"
#include "framework/debug/Log.h"
#include "framework/debug/LogPoint.h"
#include "framework/device/Device.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/storage/SettingComponent.h"
#include "game/CenterControlComponent.h"
#include "playerdata/PlayerSave.h"
#include "playerdata/UserLoginData.h"
#include "tables/Game.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;
using KorvaneGame::Game;

namespace {

// The login of this device. One that can't be read is kept by the save service; the player begins anew.
const std::string& LoginId() {
    auto saved = Game::Save->BinaryLoad<UserLoginData>("TempAccount");
    if (saved && !saved->LoginId.empty()) {
        UserLoginData::Load(std::move(saved.Object));
    } else {
        UserLoginData::Instance().LoginId = "KorvaneAccount" + NewGuid();
        Game::Save->BinarySave("TempAccount", UserLoginData::Instance());
    }
    return UserLoginData::Instance().LoginId;
}

bool IsAllowed() {
    const std::string& channel = KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name;
    const bool asksForIdentity = channel == "ZizEruDavuZor" || channel == "TapTap";
    return !asksForIdentity || Game::Setting->GetBool("Setting.IsAuthenticationSuccess");
}

void InitAds() {
    if (!Game::Ads) return;
    Game::Ads->SetAdsPlatform(std::make_unique<BuiltInAds>(),
                              AdConfig::Instance(BuildConfiguration::Instance().MarketPlatform));
    Game::Ads->InitAds();
}

} // namespace

void LandScene::OnStart() {
    if (!Game::Setting->GetBool("Setting.IsFirstActivate")) {
        LogPoint::RecordActivateLog({LogPoint::GetChannelId(), Device::GetIMEICode()});
        Game::Setting->SetBool("Setting.IsFirstActivate", true);
        Game::Setting->Save();
    }
    Refresh();
    Enter->Clicked.Add(this, [this] { EnterClicked(); });
    TweenScale(Enter->Owner(), {1.05f, 1.05f, 1}, 0.9f).SetEase(Ease::InOutSine).SetLoops(-1, true);
}

void LandScene::Refresh() {
    const auto player = PlayerSave::LoadUserData(LoginId());
    const bool isNamed = player && !player->PlayerName.empty();
    PlayerName->RichText = false; // players write what they like
    PlayerName->Content = isNamed ? Format("{0} {1}", player->UserTitle.GetValue(), player->PlayerName) : "";
}

void LandScene::EnterClicked() {
    if (m_IsLoggingIn) return;
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    InitAds();
    if (IsAllowed()) OnLoginSuccess(UserLoginData::Instance().LoginId);
}

void LandScene::OnLoginSuccess(const std::string& accountId) {
    m_IsLoggingIn = true;
    LogPoint::RecordLoginLog({" ", LogPoint::GetChannelId(), LogPoint::ShortId(accountId), PlayerName->Content, " ",
                              " ", " ", Platform::DeviceModel(), Device::GetIMEICode(), " "});
    Game::Audio->Stop(SoundModuleType::Music, 2);
    Game::HUD->Loading->Show(LoadingStageType::Game, Bind(this, [this, accountId] {
                                 OnLand.Raise();
                                 LoadPlayer(accountId);
                             }));
}

void LandScene::LoadPlayer(const std::string& accountId) {
    if (auto player = PlayerSave::LoadUserData(accountId)) return EnterGame(std::move(player.Object));
    if (BuildConfiguration::Instance().SupportCloudSave) return SeekForCloudSave(accountId);
    EnterGameAnew(accountId);
}

void LandScene::SeekForCloudSave(const std::string& accountId) {
    const auto found = [this, accountId](std::unique_ptr<UserData> player) {
        Log::Info(player ? "有云存档" : "没有云存档");
        if (player) return EnterGame(std::move(player));
        EnterGameAnew(accountId);
    };
    const auto failed = [this, accountId] {
        const auto retry = Bind(this, [this, accountId] {
            Game::HUD->Loading->Show(LoadingStageType::Game,
                                     Bind(this, [this, accountId] { SeekForCloudSave(accountId); }));
        });
        const auto text = [](const char* key) { return Game::Localization->GetScriptString(key); };
        TipDialog::Show(
            {TipType::Warning,
             text("[CloudSave.NetworkErrorContent]"),
             {{text("[CenterControlComponent.132c5cdcceb0f1f17c8c088a42959aa4]"), retry},
              {text("[CenterControlComponent.c3992269b4bced00356095dc9c5be6d2]"), [] { Application::Quit(); }}}});
        Game::HUD->Loading->Hide(LoadingStageType::Game);
    };
    PlayerSave::CheckCloudSaveData(accountId, this, found, failed);
}

void LandScene::EnterGame(std::unique_ptr<UserData> player) {
    Game::CenterControl->Login(std::move(player));
    Owner().Destroy();
}

void LandScene::EnterGameAnew(const std::string& accountId) {
    UserData::Instance().PlayerId = accountId;
    EnterGame(nullptr);
}

} // namespace Dusktide
