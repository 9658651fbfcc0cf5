/*
 * Prepares the game's read-only data and opens the main menu as soon as the configuration is
 * there. Launcher merely subscribes to OnLoaded; the work happens in that callback. LoadResource
 * bakes sprites and particles from the config databases and then creates the variable data, after
 * which LoadMainMenu starts the music and puts the opening canvas under the root.
 */
#include "shell/control/CenterControlComponent.h"

#include "battle/effects/EcsParticleDatabase.h"
#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "framework/audio/AudioComponent.h"
#include "shell/config/ConfigComponent.h"
#include "shell/config/StaticUnitDatabase.h"
#include "shell/config/VariableDatabase.h"
#include "shell/config/WeaponDatabase.h"
#include "shell/control/Game.h"

namespace Dusktide {

void CenterControlComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    KorvaneGame::Game::Config->OnLoaded.Add(this, [this] {
        // Baking comes first, and an exception from it leaves this callback before the menu is
        // opened.
        LoadResource();
        LoadMainMenu();
    });
}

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
        // Logged here for the hint about the atlas, then passed on, so that nobody goes on with
        // half-baked data.
        throw;
    }
    // Outside the try block, since the message about pictures would mislead for a failure in the
    // variables.
    ReadOnlyVariableData::Create(*ConfigComponent::Get<VariableDatabase>());
}

void CenterControlComponent::LoadMainMenu() {
    using namespace KorvaneFramework::Runtime;
    KorvaneGame::Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BattleMusic);
    Assets::Instantiate("Opening_Hero/Open_HeroCanvas.prefab", Object::Root());
}

} // namespace Dusktide
