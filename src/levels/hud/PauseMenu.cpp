/*
 * Sets up the settings dialog's buttons for a level: each is shown or hidden by the state of the
 * attempt and gets its handler. Looking at the field and restarting close the dialog at once,
 * while giving up first asks in a second dialog and closes the settings only if the player agrees.
 */
#include "levels/hud/PauseMenu.h"

#include "battle/world/LevelAttempt.h"
#include "framework/audio/AudioComponent.h"
#include "levels/BattleFlow.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/TipDialog.h"
#include "ui/Windows.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {

namespace {

constexpr const char* ReallyGiveUpKey = "[SettingDialog.350ce86470e5c4a258455bc4a3608306]";
constexpr const char* GiveUpKey = "[SettingDialog.38cf16f2204ffab8a6e0187070558721]";
constexpr const char* CalledBackKey = "[SettingDialog.b8c07b4ae75fdf815d34c8048fb4fe2e]";

void PlayClick() { Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_StoreBtn); }

void AskToGiveUp(SettingDialog& settings) {
    const auto giveUp = [&settings] {
        BattleFlow::BattleFailed(Words(CalledBackKey));
        settings.Dispose();
    };
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    // Without a level it counts as no raid, and the general question is asked.
    const bool isRaid = level && level->LevelType == LevelType::TimeLimit; // it is gone from the map then
    const std::string question = Words(isRaid ? "[SettingDialog.GiveUpRaid]" : ReallyGiveUpKey);
    TipDialog::Ask(settings, {TipType::Warning, question, {{Words(GiveUpKey), giveUp}, {Words(CancelKey), {}}}});
    PlayClick();
}

} // namespace

void ShowButtonsOfLevel(SettingDialog& settings) {
    const LevelAttempt& attempt = LevelAttempt::Current();
    const bool isFought = !attempt.IsDecided; // later nothing can be changed any more, and the result is about to come
    settings.Observer->Owner().SetActive(isFought);
    settings.Observer->Clicked.Add(&settings, [&settings] {
        Windows::HideAll(); // the upgrades, and a skill's card over them
        settings.Dispose();
        // This is the HUD's observer, not the button of the same name in the settings.
        Game::MainHUD->Observer->SetActive(true);
        PlayClick();
    });
    // A raid, or an attempt without a level, can't be begun anew.
    settings.RestartLevel->Owner().SetActive(isFought && attempt.Level &&
                                             attempt.Level->LevelType != LevelType::TimeLimit);
    settings.RestartLevel->Clicked.Add(&settings, [&settings] {
        // Read at the click, not when the dialog opens. If IsLevelStart is false, the click just
        // closes the settings.
        if (LevelAttempt::Current().IsLevelStart) BattleFlow::RestartLevel();
        settings.Dispose();
        PlayClick();
    });
    settings.ExitLevel->Owner().SetActive(isFought && UserData::Instance().AnalyzeData.GetBool("HasMotherBase"));
    settings.ExitLevel->Clicked.Add(&settings, [&settings] { AskToGiveUp(settings); });
}

} // namespace Dusktide
