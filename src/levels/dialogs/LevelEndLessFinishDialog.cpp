/*
 * Shows the result of an endless level and leads back to the mother base. Init only stores the
 * data; OnOpen fills in the name, the counts and the rating and starts the timer for the Continue
 * button, whose click ends in Leave. Leave hands the level's exit story to BattleFlow and then
 * disposes of the dialog.
 */
#include "levels/dialogs/LevelEndLessFinishDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelStory.h"
#include "levels/dialogs/ResultShow.h"
#include "levels/hud/Main.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/StoryLock.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

constexpr const char* EndLessSummonedKey = "[LevelEndLessFinishDialog.0c8b748260d3ddaedf249168f0ee6fc6]";
constexpr const char* EndLessEnergyKey = "[LevelEndLessFinishDialog.10a82c6bf7c1225c5d5973a987a9ab51]";
constexpr const char* EndLessBittenKey = "[LevelEndLessFinishDialog.ff763c204dd1cf1a07a65b828857470e]";

void LevelEndLessFinishDialog::Init(const std::any& userData) {
    m_Data = std::any_cast<const LevelEndLessFinishDialogData&>(userData);
}

void LevelEndLessFinishDialog::OnOpen() {
    Object& dialog = *Owner().Find("Dialog");
    const LevelAttempt::AnalyzeData& battle = m_Data.AnalyzeData;
    dialog.Find<Text>("LevelName/Text")->Content = m_Data.LevelDataConfig->Name;
    ResultShow::Stamp(dialog, "FinishStamp");
    ResultShow::Count(dialog, "AnalyzeData/SummonCount", EndLessSummonedKey, static_cast<float>(battle.SummonCount), 3);
    ResultShow::Count(dialog, "AnalyzeData/EnergyCost", EndLessEnergyKey, battle.EnergyCost, 3);
    ResultShow::Count(dialog, "AnalyzeData/KillCount", EndLessBittenKey, static_cast<float>(battle.KillCount), 3);
    RatingEndLessData->Init(m_Data.AnalyzeEndLessData, battle);
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
    Game::Audio->PlayUISound(AudioEnum::UISound_Victory);

    auto* leave = dialog.Find<Button>("Continue");
    leave->Clicked.Add(this, [this] { Leave(); });
    // The click is connected at once, but the button is switched on after four seconds. Nothing
    // here switches it off before, so the wait counts only if it starts out inactive.
    Start([button = Ref<Object>(&leave->Owner())]() -> Routine {
        co_await Seconds(4.0f);
        button->SetActive(true);
    });
}

void LevelEndLessFinishDialog::Leave() {
    // Shared by both functions below. The inner one is empty and exists to hold the lock until the
    // story lets go of its callback. The level pointer is copied so that neither needs the dialog.
    const auto lock = std::make_shared<StoryLock>(StoryLock::Hud);
    BattleFlow::EndLevelAndGoToMotherBase(
        [level = m_Data.LevelDataConfig, lock] { LevelStory::Tell(level->OnLevelCompleteExitEvents, [lock] {}); });
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    Dispose();
}

} // namespace Dusktide
