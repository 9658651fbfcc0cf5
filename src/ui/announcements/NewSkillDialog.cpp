#include "ui/announcements/NewSkillDialog.h"

#include "tables/ConfigComponent.h"
#include "tables/player/CharacterSkillDatabase.h"

namespace Dusktide {

void NewSkillDialog::Init(const std::any& userData) {
    const int id = std::any_cast<int>(userData);
    const CharacterSkillConfig* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
    if (!skill) return Dispose();
    Announce(SpriteAtlas::Find(skill->Icon), skill->Name, skill->GetDesc(skill->Label, 1));
}

} // namespace Dusktide
