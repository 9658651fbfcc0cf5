#include "home/NewBuildingDialog.h"

#include "framework/utility/Coroutine.h"
#include "playerdata/PlayerSave.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void NewBuildingDialog::Init(const std::any& userData) {
    m_Building = std::any_cast<MotherBaseBuildingType>(userData);
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(m_Building);
    if (!config) return Dispose();
    Announce(SpriteAtlas::Find(config->Icon), config->Name, config->Desc);
}

void NewBuildingDialog::OnContinue() {
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(m_Building);
    const auto save = [building = m_Building] {
        std::erase(UserData::Instance().UnannouncedBuildings, building);
        PlayerSave::SaveGame();
        PlayerSave::UploadSave();
    };
    Utility::Coroutine::Run("LevelEvent", Event::RunEvent(config->OnConstructCompleteEvents, save));
}

} // namespace Dusktide
