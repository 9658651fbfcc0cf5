#include "levels/LevelResult.h"

#include "levels/dialogs/LevelCompleteDialog.h"
#include "levels/dialogs/LevelEndLessFinishDialog.h"
#include "levels/dialogs/LevelFailedDialog.h"
#include "playerdata/UserData.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

void ShowLevelResult(const LevelCompleteDialogData& result) { Dialog::OpenDialog<LevelCompleteDialog>(result); }

void ShowLevelResult(const LevelFailedDialogData& result) {
    if (result.LevelDataConfig->LevelType == LevelType::TimeLimit) {
        Dialog::OpenDialog<LevelFailedDialog>(result);
    } else {
        UserData::Instance().UserWorld.HandleRefreshLimitLevel();
        Dialog::OpenDialog<LevelFailedHelpDialog>(result);
    }
}

void ShowLevelResult(const LevelEndLessFinishDialogData& result) {
    Dialog::OpenDialog<LevelEndLessFinishDialog>(result);
}

} // namespace Dusktide
