/*
 * Tells the player why the battle was lost and what would help next time. Init lets ChildInit run
 * first, then joins the given reason with what WhatWasLeft reads from the goals, and ShowNextTime
 * puts the one advice chosen by AdviceFor beside an enemy card. Both read the current goals and
 * LevelAttempt, so they have to run before another battle takes their place. Leave picks the way
 * out by how far the player has come.
 */
#include "levels/dialogs/LevelFailedDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelStory.h"
#include "levels/dialogs/EnemyCard.h"
#include "levels/dialogs/ResultShow.h"
#include "levels/hud/GoalHUDItem.h"
#include "playerdata/Reserve.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/units/UnitDatabase.h"
#include "ui/widgets/OpeningShield.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

// Nothing when it wasn't close.
std::string HowLittleWasLeft(const GoalBindData& subGoal) {
    constexpr float close = 0.6f;
    // Mean health of 0.5 gives 50, and 0.004 is cut to 0 and raised to 1, so a living target never
    // reads as 0; above 0.6 nothing is said. Other kinds of goal come in as 0 and say nothing
    // either.
    const float left = subGoal.SubGoal->GoalType == GoalType::KillTarget ? subGoal.MeanHp() : 0;
    if (left <= 0 || left > close) return "";
    return "\n" + Format(Words("[LevelFailedDialog.Left]"), std::max(static_cast<int>(left * 100), 1));
}

// A goal that failed names itself in the reason. When time was over, the first that was still to be reached.
std::string WhatWasLeft() {
    const auto& goals = Game::Goal->CurrentGoalDataList;
    const bool hasFailed = std::ranges::count(goals, GoalStatus::Failed, &RunTimeGoal::GoalStatus) > 0;
    for (const RunTimeGoalPtr& goal : goals) {
        if (goal->Goal->LevelGoalType != LevelGoalType::Main || goal->Goal->NeedHide) continue;
        if (goal->GoalStatus != (hasFailed ? GoalStatus::Failed : GoalStatus::Executing)) continue;
        for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList) {
            const GoalType type = subGoal->SubGoal->GoalType;
            if (subGoal->GoalStatus != GoalStatus::Executing || subGoal->SubGoal->Name.empty()) continue;
            if (type == GoalType::Time || type == GoalType::Comment) continue;
            const std::string name = subGoal->SubGoal->Name + " " + ProgressText(*subGoal);
            const std::string standing = "\n" + Format(Words("[LevelFailedDialog.Standing]"), name);
            // The first sub-goal that passes the checks ends the search. After a failure only the
            // health line is added, because the reason already has the name; otherwise name and
            // progress come first.
            return (hasFailed ? "" : standing) + HowLittleWasLeft(*subGoal);
        }
    }
    return "";
}

// Somebody whom the player could have taken along, and hasn't even looked at.
const UnitDataConfig* WhoStayedAtHome() {
    UserData& player = UserData::Instance();
    const bool hasRoom = std::ranges::count(player.GetSelectTeam().UnitIds, -1) > 0;
    // -1 is a free place in the team. Only the first in reserve is considered: if that one isn't
    // new, nobody is suggested.
    const UnitDataConfig* zombie = hasRoom && player.AnalyzeData.GetBool("HasMotherBase") ? FirstInReserve() : nullptr;
    return zombie && player.GetZombieDetailData(zombie->UnitId)->IsNew ? zombie : nullptr;
}

struct Advice {
    // Held by value, since the entry for a zombie at home is built on the spot and lies in no
    // table.
    std::optional<EnemyInfoConfig> Who; // is seen beside it
    std::string Text;
};

// Only what would have helped most.
Advice AdviceFor(const LevelDataConfig& level) {
    // The cases are tried in order and the first that fits returns, so the upgrade hint is only
    // added to the level's own tip or the general one.
    const bool hasTimeWon = LevelAttempt::Current().EnemyCount == 0 && LevelAttempt::Current().ZombieCount > 0;
    if (hasTimeWon) return {{}, Words("[LevelFailedDialog.Undefended]")};
    if (const UnitDataConfig* zombie = WhoStayedAtHome())
        return {EnemyInfoConfig{.UnitId = zombie->UnitId}, Format(Words("[LevelFailedDialog.AtHome]"), zombie->Name)};

    Advice advice{{}, level.Tip.empty() ? Words("[LevelFailedDialog.Tip]") : level.Tip};
    const auto& enemies = level.EnemyInfoConfigs;
    const auto dangerous = std::ranges::find(enemies, true, &EnemyInfoConfig::IsDangerous);
    // The first enemy marked as dangerous is preferred, else the first of the list; without
    // enemies Who stays empty.
    if (!enemies.empty()) advice.Who = dangerous == enemies.end() ? enemies.front() : *dangerous;
    const bool isHomeOpen = UserData::Instance().AnalyzeData.GetBool("HasMotherBase");
    if (isHomeOpen && (UpgradeOffer::CanBuyAny(UpgradeType::Physique) || UpgradeOffer::CanBuyAny(UpgradeType::Ability)))
        advice.Text += "\n" + Words("[LevelFailedDialog.Upgrades]");
    return advice;
}

} // namespace

void LevelFailedDialog::Init(const std::any& userData) {
    // Runs before m_Data is filled, so an override has to get by without the battle's data.
    ChildInit();
    m_Data = std::any_cast<const LevelFailedDialogData&>(userData);
    Object& dialog = *Owner().Find("Dialog");
    ResultShow::Stamp(dialog, "FailedStamp");
    dialog.Find<Text>("LevelName/Text")->Content = m_Data.LevelDataConfig->Name;
    RatingData->Init(m_Data.LevelDataConfig, m_Data.AnalyzeData);
    Reason->Content = m_Data.Reason + WhatWasLeft();
    ShowNextTime();
    Continue->Clicked.Add(this, [this] { Leave(); });
    constexpr float busy = 1; // the finger may still be summoning
    OpeningShield::Cover(Owner(), busy);
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
    Game::Audio->PlayUISound(AudioEnum::UISound_Defeat);
}

void LevelFailedDialog::ShowNextTime() {
    const Advice advice = AdviceFor(*m_Data.LevelDataConfig);
    Text& tip = *NextTime->Find<Text>("Tip");
    tip.Content = advice.Text;
    NextTime->Find<EnemyCard>("Enemy")->Show(advice.Who ? &*advice.Who : nullptr);
    // Without a picture the tip's left edge moves to 40, which changes the room for the text; the
    // other three edges stay.
    if (advice.Who) return;
    RectTransform& place = *tip.Owner().Rectangle;
    place.SetOffsets({40, place.OffsetMin().Y}, place.OffsetMax());
}

void LevelFailedDialog::Leave() {
    const AnalyzeData& history = UserData::Instance().AnalyzeData;
    // Handed to BattleFlow, so it holds the level and not the dialog, which is disposed of below.
    // The save is uploaded when the story calls back.
    const auto tellExit = [level = m_Data.LevelDataConfig] {
        Game::Goal->HandleExitVideoAd();
        LevelStory::TellOnce(*level, TriggerTime::OnLevelFailedExit, [] { PlayerSave::UploadSave(); });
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
