#include "levels/dialogs/LevelFailedDialog.h"

#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/dialogs/ResultShow.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneGame::Game;

void LevelFailedDialog::Init(const std::any& userData) {
    ChildInit();
    m_Data = std::any_cast<const LevelFailedDialogData&>(userData);
    Object& dialog = *Owner().Find("Dialog");
    ResultShow::Stamp(dialog, "FailedStamp");
    dialog.Find<Text>("LevelName/Text")->Content = m_Data.LevelDataConfig->Name;
    RatingData->Init(m_Data.LevelDataConfig, m_Data.AnalyzeData);
    Reason->Content = m_Data.Reason;
    Continue->Clicked.Add(this, [this] { Leave(); });
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
    Game::Audio->PlayUISound(AudioEnum::UISound_Defeat);
}

void LevelFailedDialog::Leave() {
    const AnalyzeData& history = UserData::Instance().AnalyzeData;
    const auto tellExit = [level = m_Data.LevelDataConfig] {
        Game::Goal->HandleExitVideoAd();
        ResultShow::TellExit(*level, TriggerTime::OnLevelFailedExit);
    };
    if (!history.GetBool("EscapePrison"))
        BattleFlow::RestartLevel(); // nothing lies outside of the prologue
    else if (history.GetBool("HasMotherBase"))
        BattleFlow::EndLevelAndGoToMotherBase(tellExit);
    else
        BattleFlow::EndLevelAndGoToMap(tellExit);
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    Dispose();
}

} // namespace Dusktide
