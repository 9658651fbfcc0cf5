/*
 * Leads the player from the title screen into the game. A click on Enter first has to pass the
 * dialogs that some channels need; then the loading curtain closes and FindPlayer decides whether
 * to enter with a found player, to enter as a new one or to ask. A question opens the curtain, and
 * its answer closes it again. Once the login has begun, m_IsLoggingIn stays set, so further tries
 * come from the choices in the questions and not from Enter.
 */
#include "game/login/LandScene.h"

#include "engine/app/Platform.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/ads/AdsComponent.h"
#include "framework/ads/BuiltInAds.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/build/ChannelSetting.h"
#include "framework/debug/LogPoint.h"
#include "framework/device/Device.h"
#include "framework/storage/SettingComponent.h"
#include "framework/ui/SplashComponent.h"
#include "game/CenterControlComponent.h"
#include "game/login/AuthenticationDialog.h"
#include "game/login/PlayerDataGetRequestDialog.h"
#include "game/login/SaveChoiceDialog.h"
#include "playerdata/save/UserLoginData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/VersionCheck.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;
namespace {

bool AsksWhoPlays() {
    const std::string& channel = KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name;
    return channel == "ZizEruDavuZor" || channel == "TapTap";
}

void InitAds() {
    if (!Game::Ads) return;
    Game::Ads->SetAdsPlatform(std::make_unique<BuiltInAds>(),
                              AdConfig::Instance(BuildConfiguration::Instance().MarketPlatform));
    Game::Ads->InitAds();
}

} // namespace

void LandScene::OnStart() {
    // The setting turns true once the activation is logged, so this happens on the first start
    // only.
    if (!Game::Setting->GetBool("Setting.IsFirstActivate")) {
        LogPoint::RecordActivateLog({LogPoint::GetChannelId(), Device::GetIMEICode()});
        Game::Setting->SetBool("Setting.IsFirstActivate", true);
        Game::Setting->Save();
    }
    Refresh();
    Enter->Clicked.Add(this, [this] { EnterClicked(); });
    // Enter can't be clicked before the splash has gone; the version check waits for that too.
    Enter->Owner().SetActive(false);
    Game::Splash->AddHideEvent(this, [this] {
        Enter->Owner().SetActive(true);
        CheckVersionCode(this);
    });
    TweenScale(Enter->Owner(), {1.05f, 1.05f, 1}, 0.9f).SetEase(Ease::InOutSine).SetLoops(-1, true);
}

void LandScene::Refresh() {
    PlayerLogin::FindAccount();
    const std::string& id = UserLoginData::Instance().LoginId;
    const auto player = id.empty() ? SaveResult<UserData>() : PlayerSave::LoadUserData(id);
    const std::string name = player ? player->PlayerName : "";
    PlayerName->RichText = false; // players write what they like
    // The player is read only where there is a name, which needs a loaded save. Without an account
    // or a readable save the text stays empty.
    PlayerName->Content = name.empty() ? "" : Format("{0} {1}", player->UserTitle.GetValue(), name);
}

void LandScene::EnterClicked() {
    if (m_IsLoggingIn) return;
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    // The agreement comes before the identity check. Agreeing calls EnterClicked again, which now
    // gets past this point to the next one. After the identity dialog the player has to click
    // Enter again.
    if (AsksWhoPlays() && !Game::Setting->GetBool("Setting.IsAgreeUserInstruction")) {
        Dialog::OpenDialog<PlayerDataGetRequestDialog>({}, [this](PlayerDataGetRequestDialog& dialog) {
            dialog.CallBack = Bind(this, [this] { EnterClicked(); });
        });
        return;
    }
    if (AsksWhoPlays() && !Game::Setting->GetBool("Setting.IsAuthenticationSuccess")) {
        Dialog::OpenDialog<AuthenticationDialog>();
        return;
    }
    // Stands below both checks, so that no ads are started before the player has agreed where the
    // channel asks for it.
    InitAds();
    OnLoginSuccess(UserLoginData::Instance().LoginId);
}

void LandScene::OnLoginSuccess(const std::string& accountId) {
    m_IsLoggingIn = true;
    LogPoint::RecordLoginLog({" ", LogPoint::GetChannelId(), LogPoint::ShortId(accountId), " ", " ", " ", " ",
                              Platform::DeviceModel(), Device::GetIMEICode(), " "});
    Game::Audio->Stop(SoundModuleType::Music, 2);
    BehindTheCurtain([this] {
        // Raised before FindPlayer starts, so listeners run before EnterGame logs the player in.
        OnLand.Raise();
        FindPlayer();
    });
}

void LandScene::BehindTheCurtain(std::function<void()> work) {
    Game::HUD->Loading->Show(LoadingStageType::Game, Bind(this, std::move(work)));
}

void LandScene::FindPlayer() {
    using Finding = PlayerLogin::Finding;
    PlayerLogin::FindPlayer(this, [this](Finding finding, PlayerLogin::Found found) {
        // Both choices lead back to FindPlayer, the second after PlayerLogin::BeginAnew, so the
        // same question can come up more than once.
        const Choice again{TryAgainKey, [this] { FindPlayer(); }};
        const Choice anew{"[LandScene.BeginAnew]", [this] { BeginAnew(); }};
        switch (finding) {
        case Finding::Known:
            return EnterGame(std::move(found.Saved.Object));
        case Finding::Doubtful:
            return AskWhich(std::move(found));
        case Finding::New:
            return EnterGameAnew();
        case Finding::Unreadable:
            return Ask(Words("[LandScene.Unreadable]"), {again, anew});
        case Finding::Unreachable:
            return Ask(Words("[LandScene.Unreachable]"), {again, anew});
        }
    });
}

void LandScene::BeginAnew() {
    PlayerLogin::BeginAnew();
    FindPlayer();
}

// Opens the curtain for it, and closes it again for what the player chooses.
void LandScene::Ask(const std::string& question, const std::vector<Choice>& choices) {
    std::vector<BtnItem> buttons;
    // Each button keeps its own copy of the choice, because the callers pass lists that are gone
    // when the player clicks.
    for (const Choice& choice : choices)
        buttons.push_back({Words(choice.Label), Bind(this, [this, choice] { BehindTheCurtain(choice.Action); })});
    // The question is put up before the curtain opens, so the title screen isn't bare in between.
    TipDialog::Show({TipType::Warning, question, std::move(buttons)});
    Game::HUD->Loading->Hide(LoadingStageType::Game);
}

void LandScene::AskWhich(PlayerLogin::Found found) {
    // Kept in the member because the dialog gets only a pointer, and the answer comes after this
    // method has returned.
    m_Found = std::move(found);
    const auto listen = [this](SaveChoiceDialog& dialog) {
        dialog.OnBeginAnew.Add(this, [this] { BehindTheCurtain([this] { BeginAnew(); }); });
        // Only the chosen player is moved out of m_Found, and not before the curtain is closed.
        dialog.OnChosen.Add(this, [this](bool isUploaded) {
            BehindTheCurtain(
                [this, isUploaded] { EnterGame(std::move((isUploaded ? m_Found.Uploaded : m_Found.Saved).Object)); });
        });
    };
    // The cast adds the const that SaveChoiceDialog names in its any_cast, which accepts nothing
    // but the exact type.
    Dialog::OpenDialog<SaveChoiceDialog>(static_cast<const PlayerLogin::Found*>(&m_Found), listen);
    Game::HUD->Loading->Hide(LoadingStageType::Game);
}

void LandScene::EnterGame(std::unique_ptr<UserData> player) {
    Game::CenterControl->Login(std::move(player));
    // The scene ends here, so callers must not touch its members after EnterGame.
    Owner().Destroy();
}

// Saved at once, so that the next start finds a player and asks no server for one, and so that whoever can't keep
// anything knows it before he plays.
void LandScene::EnterGameAnew() {
    // Set before the save, so that the saved player carries the id of the login.
    UserData::Instance().PlayerId = UserLoginData::Instance().LoginId;
    PlayerSave::SaveGame(Bind(this, [this](bool isSaved) {
        const auto enter = [this] {
            // The null pointer says that no loaded player is handed over. The save that follows
            // uses nothing of this scene and comes after the login, so it can hold what that
            // changed.
            EnterGame(nullptr);
            PlayerSave::SaveGame();
        };
        if (isSaved) return enter();
        const Choice again{TryAgainKey, [this] { EnterGameAnew(); }};
        // Trying again repeats the save; going on enters the game although the first save failed.
        Ask(Words("[PlayerSave.Failed]"), {again, {"[PlayerSave.GoOn]", enter}});
    }));
}

} // namespace Dusktide
