/*
 * Opens the dialog that fits the end of a battle, with one overload each for victory, defeat and
 * endless play. They share one helper, which passes the result on and puts away the menus and
 * offers still open.
 */
#include "levels/LevelResult.h"

#include "levels/dialogs/LevelCompleteDialog.h"
#include "levels/dialogs/LevelEndLessFinishDialog.h"
#include "levels/dialogs/LevelFailedDialog.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/OfferDialog.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {
namespace {

// In place of what the player may have opened while the last blow fell, which would come home with him.
template <class T> void Open(const std::any& result) {
    // The result travels as std::any, so the dialog must ask for exactly the type that was put in.
    // Both dialogs of defeat get LevelFailedDialogData.
    Dialog::OpenDialog<T>(result, [](T&) {
        const Object& dialogs = *Game::HUD->DialogRoot;
        for (SettingDialog* menu : dialogs.GetAllInChildren<SettingDialog>()) menu->Dispose();
        for (OfferDialog* offer : dialogs.GetAllInChildren<OfferDialog>()) offer->Dispose();
        Game::MainHUD->Observer->SetActive(false);
    });
}

} // namespace

void ShowLevelResult(const LevelCompleteDialogData& result) { Open<LevelCompleteDialog>(result); }

void ShowLevelResult(const LevelFailedDialogData& result) {
    // LevelDataConfig is read here and must not be null.
    if (result.LevelDataConfig->LevelType == LevelType::TimeLimit) {
        Open<LevelFailedDialog>(result);
    } else {
        // The limited levels are refreshed before the dialog opens, not after.
        UserData::Instance().UserWorld.HandleRefreshLimitLevel();
        Open<LevelFailedHelpDialog>(result);
    }
}

void ShowLevelResult(const LevelEndLessFinishDialogData& result) { Open<LevelEndLessFinishDialog>(result); }

} // namespace Dusktide
