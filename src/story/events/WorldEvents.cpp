/*
 * Applies the story's changes to the player's data, the running level and the home base. Events
 * that name a level or a scene object look it up first, and leave things as they are if it isn't
 * found. Where a screen shows the changed data, as the home base does, it is refreshed after the
 * change.
 */
#include "story/events/WorldEvents.h"

#include "battle/units/UnitFactory.h"
#include "battle/world/LevelAttempt.h"
#include "home/MotherBaseController.h"
#include "levels/hud/Main.h"
#include "skills/SkillBar.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {

Routine AddLevelSceneKey::Invoke() const {
    UserData::Instance().AddLevelSceneKey(Key);
    co_return;
}

Routine RemoveLevelSceneKey::Invoke() const {
    UserData::Instance().RemoveLevelSceneKey(Key);
    co_return;
}

Routine AdjustLevelDifficulty::Invoke() const {
    auto& known = UserData::Instance().LevelDifficultyDic;
    // Only a level that already has a difficulty on record is changed; an unknown one gets no new
    // entry.
    if (const auto level = known.find(LevelId); level != known.end()) level->second = LevelDifficulty;
    co_return;
}

Routine ForceLevelComplete::Invoke() const {
    const LevelDataConfig* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(LevelId);
    // Time and best stage come from the current attempt, even if LevelId names another level.
    const auto& books = LevelAttempt::Current().LevelAnalyzeData;
    if (level) UserData::Instance().CompleteLevel(*level, books.LevelTime, books.BestStageIndex);
    co_return;
}

Routine KillAllZombies::Invoke() const {
    UnitFactory::KillAllZombies();
    co_return;
}

Routine EnableArea::Invoke() const {
    UserData::Instance().EnableArea(MotherBaseAreaSwitchType);
    if (MotherBaseController* home = MotherBaseController::Current()) home->RefreshMotherBase();
    co_return;
}

Routine DisableUseZombieAndSkill::Invoke() const {
    // Sealing passes over slots whose UnitId is -1, but unsealing reaches every existing slot, so
    // one that has lost its unit since isn't left sealed.
    for (const Ref<UnitSlot>& slot : Game::MainHUD->Slots)
        if (slot && (!IsDisable || slot->UnitId != -1)) slot->SetSealState(IsDisable);
    if (SkillBar::Current) SkillBar::Current->SetSkillSeal(IsDisable);
    co_return;
}

Routine SetActive::Invoke() const {
    if (Object* object = Path.GetSceneObject()) object->SetActive(Active);
    co_return;
}

Routine SetLighthouseOrganizationActive::Invoke() const {
    UserWorld& world = UserData::Instance().UserWorld;
    world.LighthouseOrganization.Active = Active;
    // A raid whose level isn't in the database can't be recognised as theirs, and stays in its
    // chapter.
    const auto isTheirs = [](const LevelInfo& raid) {
        const LevelDataConfig* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(raid.Id);
        return level && level->LimitLevelType == LimitLevelType::LighthouseOrganizationPower;
    };
    // Switching them off also takes their raids out of the chapters. Switching them on adds none
    // here.
    if (!Active)
        for (ChapterInfo& chapter : world.ChapterInfos) std::erase_if(chapter.LimitLevelInfos, isTheirs);
    co_return;
}

Routine AddTag::Invoke() const {
    UserData::Instance().TagList.insert(Tag);
    co_return;
}

} // namespace Dusktide
