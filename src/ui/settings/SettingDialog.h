#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/Dialog.h"

namespace Dusktide {

// The settings. In a level they are the pause menu too (levels/hud/PauseMenu.h): the battle stands still behind them.
class SettingDialog final : public Dialog {
public:
    Ref<Slider> Music, Sound;
    Ref<Toggle> MusicMute, SoundMute, Vibration;
    Ref<Button> LanguageButton, GameFontButton;
    Ref<Text> CurrentLanguageLabel, CurrentGameFont;
    Ref<Button> UserAgreementButton, PrivacyPolicyButton;
    Ref<Object> ButtonGroup; // of what can be done here
    Ref<Button> Feedback, Observer, BindAccount, RestartLevel, ExitLevel, ExitGame;
    Ref<Button> NewVersion;

    static constexpr float DefaultMusic = 1, DefaultSound = 0.8f; // volumes
    static inline std::string OnlineVersion;                      // the newest one there is, when the server has told

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnDispose() override;
    void OnPause(bool inBackground) override;
    void OnUpdate() override;

private:
    void InitMusic();
    void InitSound();
    void InitVibration();
    void InitChoices();
    void InitNewVersion();
    void ShowButtonsOfMenu();

    void RefreshLabels();
    void SaveSoon();
    void SaveNow(); // what waits for it
    void Quit();
    void SendAndQuit();

    float m_SaveIn = 0;    // seconds; 0: nothing to save
    double m_LastTick = 0; // of the sound slider
};
REFLECT_DERIVED(SettingDialog, Dialog, Music, Sound, MusicMute, SoundMute, Vibration, LanguageButton, GameFontButton,
                CurrentLanguageLabel, CurrentGameFont, UserAgreementButton, PrivacyPolicyButton, ButtonGroup, Feedback,
                Observer, BindAccount, RestartLevel, ExitLevel, ExitGame, NewVersion)

} // namespace Dusktide
