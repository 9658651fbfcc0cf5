/*
 * Binds the sliders, toggles and buttons of the settings to the stored values and to the audio,
 * device and localization code. A change takes effect at once and is put into Game::Setting, but
 * the write to disk waits in m_SaveIn until the changes pause; closing the dialog or a pause of
 * the game writes it early. Whether a level is running is asked once, in Init: it decides if
 * language and font can be changed and if feedback and quitting are offered. Quitting goes through
 * a local save, then an upload.
 */
#include "ui/settings/SettingDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/app/Application.h"
#include "engine/app/Platform.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/LogPoint.h"
#include "framework/device/Device.h"
#include "framework/localization/FontComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "framework/storage/SettingComponent.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"
#include "ui/settings/ChoiceDialog.h"
#include "ui/settings/FeedbackDialog.h"
#include "ui/settings/PolicyLink.h"
#include "ui/settings/VersionCheck.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

constexpr const char* NewVersionKey = "[SettingDialog.f4aba399483c1b9940f90170c619ac97]";
constexpr const char* BothVersionsKey = "[SettingDialog.7eff3179e5ef36a915d3e84855030c4a]";
constexpr const char* UpdateKey = "[SettingDialog.32ac152be1911e9360047dcb0898cf70]";

void PlayClick() { Game::Audio->PlayUISound(AudioEnum::UISound_StoreBtn); }

// The speaker that is crossed out stands in front of the ordinary one.
void ShowMute(const Toggle& mute, bool muted) { mute.TargetGraphic()->Color = muted ? Color{1, 1, 1, 0} : White; }

} // namespace

// The order matters at the end: all buttons of the group are hidden first, and ShowButtonsOfMenu
// then brings back those that belong outside a level. The two messages redraw the labels when the
// language or font changes while the dialog is open.
void SettingDialog::Init(const std::any& userData) {
    Dialog::Init(userData);
    RegisterUIMessageReceiver("ChangeLanguage", [this] { RefreshLabels(); });
    RegisterUIMessageReceiver("ChangeGameFont", [this] { RefreshLabels(); });
    for (const char* way : {"CloseBackground", "Dialog/Continue"})
        Owner().Find<Button>(way)->Clicked.Add(this, [this] { Dispose(); });
    InitMusic();
    InitSound();
    InitVibration();
    InitChoices();
    LinkToPolicy(*UserAgreementButton, "/#/toUserAgreement");
    LinkToPolicy(*PrivacyPolicyButton, "/#/toPrivacyPolicy");
    InitNewVersion();
    for (Object* button : ButtonGroup->Children()) button->SetActive(false);
    if (!LevelAttempt::Current().IsInLevel) ShowButtonsOfMenu();
}

// Slider and mute work on each other: pulling the slider to 0 switches the mute on, and moving it
// above 0 lifts it. Muting leaves the stored volume alone, so a volume of 0.6 is back after
// unmuting.
void SettingDialog::InitMusic() {
    Music->SetValueSilently(Game::Setting->GetFloat("Setting.MusicVolume", DefaultMusic));
    Music->Changed.Add(this, [this](float volume) {
        Game::Audio->SetVolume(SoundModuleType::Music, volume);
        Game::Setting->SetFloat("Setting.MusicVolume", volume);
        SaveSoon();
        MusicMute->SetOn(volume == 0);
    });
    MusicMute->Changed.Add(this, [this](bool muted) {
        // SetValue runs the slider's listener first, which stores the default; the line below then
        // reads 1 and not 0.
        if (!muted && Music->Value == 0) Music->SetValue(DefaultMusic); // pulled down to nothing: it would stay silent
        const float volume = Game::Setting->GetFloat("Setting.MusicVolume", DefaultMusic);
        Game::Audio->SetVolume(SoundModuleType::Music, muted ? 0 : volume);
        Game::Setting->SetBool("Setting.MusicMuted", muted);
        SaveSoon();
        ShowMute(*MusicMute, muted);
    });
    // Set after its listener is added, so that a stored mute also reaches the audio and the icon.
    MusicMute->SetOn(Game::Setting->GetBool("Setting.MusicMuted"));
}

// Works as the music does, but one slider drives two modules, the sounds of the game and those of
// the UI. Both are stored under their own keys with the same value; only those of the game are
// read back here.
void SettingDialog::InitSound() {
    constexpr double tickSeconds = 0.1; // a drag changes the value in every frame
    const auto setVolume = [](float volume) {
        Game::Audio->SetVolume(SoundModuleType::Sound, volume);
        Game::Audio->SetVolume(SoundModuleType::UISound, volume);
    };
    Sound->SetValueSilently(Game::Setting->GetFloat("Setting.SoundVolume", DefaultSound));
    Sound->Changed.Add(this, [=, this](float volume) {
        setVolume(volume);
        Game::Setting->SetFloat("Setting.SoundVolume", volume);
        Game::Setting->SetFloat("Setting.UISoundVolume", volume);
        SaveSoon();
        SoundMute->SetOn(volume == 0);
        // Stands last, because it leaves the listener: volume and saving must follow each change,
        // only the tick is held back. After a tick at 10.00 seconds, a change at 10.05 is silent
        // and one at 10.12 ticks again.
        if (Time::RealNow() - m_LastTick < tickSeconds) return;
        m_LastTick = Time::RealNow();
        Game::Audio->PlayUISound(AudioEnum::UISound_Slider);
    });
    SoundMute->Changed.Add(this, [=, this](bool muted) {
        if (!muted && Sound->Value == 0) Sound->SetValue(DefaultSound);
        setVolume(muted ? 0 : Game::Setting->GetFloat("Setting.SoundVolume", DefaultSound));
        Game::Setting->SetBool("Setting.SoundMuted", muted);
        Game::Setting->SetBool("Setting.UISoundMuted", muted);
        SaveSoon();
        ShowMute(*SoundMute, muted);
    });
    SoundMute->SetOn(Game::Setting->GetBool("Setting.SoundMuted"));
}

// The whole row disappears on a device that can't vibrate. The toggle gets its state before the
// listener is added, so opening the dialog neither taps the device nor plans a save.
void SettingDialog::InitVibration() {
    Vibration->Owner().Parent()->SetActive(Platform::CanVibrate());
    Vibration->SetOn(Device::GetVibratorEnabled());
    Vibration->Changed.Add(this, [this](bool enabled) {
        Device::SetVibratorEnabled(enabled);
        // Comes after the switch, so the tap already falls under the new setting.
        Device::Tap();
        Game::Setting->SetBool("Setting.Vibration", enabled);
        SaveSoon();
    });
}

// They load everything anew, which a running battle wouldn't survive.
void SettingDialog::InitChoices() {
    RefreshLabels();
    const bool isOpen = !LevelAttempt::Current().IsInLevel;
    const Color color = isOpen ? Color{0.91f, 0.9f, 0.86f, 1} : Color{0.55f, 0.52f, 0.47f, 1};
    LanguageButton->Interactable = GameFontButton->Interactable = isOpen;
    CurrentLanguageLabel->Color = CurrentGameFont->Color = color;
    LanguageButton->Clicked.Add(this, [] { OpenDialog<LanguageDialog>(); });
    GameFontButton->Clicked.Add(this, [] { OpenDialog<GameFontDialog>(); });
}

// Also fills the label of the update button, even while that is hidden, since its text depends on
// the language as well.
void SettingDialog::RefreshLabels() {
    CurrentLanguageLabel->Content = LocalizationComponent::GetLanguageLabel(Game::Localization->Language());
    CurrentGameFont->Content = FontComponent::GetFontLabel(Game::GameFont->GameFont());
    NewVersion->Owner().Find<Text>("Label")->Content = Format(Words(NewVersionKey), OnlineVersion);
}

// The button appears only if the server has told a version and this build is older. An empty
// OnlineVersion means that nothing is known, and must be tested before the comparison.
void SettingDialog::InitNewVersion() {
    const BuildConfiguration& build = BuildConfiguration::Instance();
    const bool isOld = !OnlineVersion.empty() && !build.IsNewOrEqualThan(OnlineVersion);
    NewVersion->Owner().SetActive(isOld);
    if (!isOld) return;
    NewVersion->Clicked.Add(this, [version = build.VersionCode()] {
        TipDialog::Show({TipType::Tip,
                         Format(Words(BothVersionsKey), version, OnlineVersion),
                         {{Words(UpdateKey), [] { GoToUpdate(); }}, {Words(CancelKey), {}}}});
    });
}

// Runs only outside a level; the other buttons of the group stay hidden as Init left them.
void SettingDialog::ShowButtonsOfMenu() {
    Feedback->Owner().SetActive(true);
    Feedback->Clicked.Add(this, [this] {
        OpenDialog<FeedbackDialog>();
        Dispose();
    });
    ExitGame->Owner().SetActive(true);
    ExitGame->Clicked.Add(this, [this] { Quit(); });
}

// Leaves only after the save has reported back. If it failed, the player chooses between another
// try, which runs this method again, and quitting without the save.
void SettingDialog::Quit() {
    PlayClick();
    PlayerSave::SaveGame(Bind(this, [this](bool isSaved) {
        if (isSaved) return SendAndQuit();
        TipDialog::Show({TipType::Warning,
                         Words("[PlayerSave.Failed]"),
                         {{Words(TryAgainKey), Bind(this, [this] { Quit(); })},
                          {Words("[SettingDialog.ExitGame]"), [] { Application::Quit(); }}}});
    }));
}

// The upload gets a moment; a server that doesn't answer keeps nobody here.
void SettingDialog::SendAndQuit() {
    constexpr float uploadSeconds = 3;
    // A second tap would start another upload and another log entry.
    ExitGame->Interactable = false;
    // Whichever comes first ends the game: the finished upload or the delay started at the end of
    // this method.
    PlayerSave::UploadSave([] { Application::Quit(); });
    const UserData& player = UserData::Instance();
    // The length of the session by the server's clock, logged with one decimal: 75.26 seconds
    // become 75.3.
    const double seconds = (Game::Server->NetworkTime() - player.StartGameTime).TotalSeconds();
    LogPoint::RecordLogOutLog({" ", LogPoint::GetChannelId(), LogPoint::ShortId(player.PlayerId), " ", " ", " ", " ",
                               Format("{0:0.0}", seconds)});
    Utility::Coroutine::Run(Utility::Coroutine::DelaySecondMethod(uploadSeconds, [] { Application::Quit(); }));
}

void SettingDialog::OnOpen() {
    Dialog::OnOpen();
    FadeIn();
}

void SettingDialog::OnDispose() {
    // After this no update comes to finish the countdown, so a change made just before closing is
    // written here.
    SaveNow();
    Dialog::OnDispose();
}

// A moving slider would write to the disk in every frame.
void SettingDialog::SaveSoon() { m_SaveIn = 0.3f; }

void SettingDialog::SaveNow() {
    // The exchange clears the countdown and tells whether one was running. So a call with nothing
    // waiting writes nothing, and one change isn't written twice.
    if (std::exchange(m_SaveIn, 0.0f) > 0) Game::Setting->Save();
}

// The game may end there without another frame.
void SettingDialog::OnPause(bool) { SaveNow(); }

void SettingDialog::OnUpdate() {
    // Compared before subtracting, because SaveNow writes only while m_SaveIn is still above 0.
    // With frames of 0.125 seconds, 0.3 falls to 0.175 and 0.05, and the third frame saves. At 0
    // each frame ends in SaveNow, which then does nothing. Real time is used, so a halted battle
    // doesn't hold up the save.
    if (m_SaveIn > Time::RealDelta())
        m_SaveIn -= Time::RealDelta();
    else
        SaveNow();
}

} // namespace Dusktide
