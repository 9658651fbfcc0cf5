/*
 * Turns the configuration databases into the read-only data for sprites, particles and variables.
 * The databases have to be loaded before this runs, as each one is dereferenced as soon as it is
 * fetched. A failure in the picture data is logged and ends the loading.
 */
#include "battle/render/EcsParticleDatabase.h"
#include "battle/render/ReadOnlyParticleData.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "engine/core/Log.h"
#include "shell/config/ConfigComponent.h"
#include "shell/config/StaticUnitDatabase.h"
#include "shell/config/VariableDatabase.h"
#include "shell/config/WeaponDatabase.h"
#include "shell/control/CenterControlComponent.h"

namespace Dusktide {

void CenterControlComponent::LoadResource() {
    try {
        ReadOnlySpriteData::BakeAnimators(*ConfigComponent::Get<SpriteSheetDatabase>());
        ReadOnlySpriteData::LoadBaseData();
        ReadOnlySpriteData::BakeStaticUnitData(*ConfigComponent::Get<StaticUnitDatabase>());
        ReadOnlySpriteData::BakeWeaponSprite(*ConfigComponent::Get<WeaponDatabase>(),
                                             *ConfigComponent::Get<AnimationDatabase>());
        ReadOnlyParticleData::BakeParticle(*ConfigComponent::Get<EcsParticleDatabase>());
    } catch (const std::exception&) {
        EngineLog::Error("图片数据烘焙失败，需重置图集");
        // The exception goes on to the caller, so the variable data below isn't created after a
        // failed bake.
        throw;
    }
    ReadOnlyVariableData::Create(*ConfigComponent::Get<VariableDatabase>());
}

} // namespace Dusktide
