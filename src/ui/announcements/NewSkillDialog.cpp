/*
 * Fills the card for the skill whose id is the dialog's data, which must be an int. An unknown id
 * disposes of the dialog before anything is announced.
 */
#include "ui/announcements/NewSkillDialog.h"

#include "framework/localization/LocalizationComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/CharacterSkillDatabase.h"

namespace Dusktide {

void NewSkillDialog::Init(const std::any& userData) {
    const int id = std::any_cast<int>(userData);
    const CharacterSkillConfig* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
    if (!skill) return Dispose();
    std::string desc = skill->GetDesc(skill->Label, 1);
    // Only a skill for which this check fails gets the extra sentence, on a new line below its
    // description.
    if (!UserData::Instance().CheckEquipHasSameSkill(id))
        desc += "\n" + Game::Localization->GetScriptString("[NewSkillDialog.TakeAlong]");
    Announce(SpriteAtlas::Find(skill->Icon), skill->Name, desc);
}

} // namespace Dusktide
