/*
 * Brings up the main interface and then sends the player to the place that their progress calls
 * for. EnterGame fills in the selected team and calls NextFlowchart, which looks at two flags in
 * AnalyzeData and starts the prologue, the mother base or the first level.
 */
#include "framework/audio/AudioComponent.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "shell/config/ChapterDatabase.h"
#include "shell/config/ConfigComponent.h"
#include "shell/control/CenterControlComponent.h"
#include "shell/control/Game.h"
#include "shell/hud/HUDComponent.h"
#include "shell/hud/Main.h"

// From the player's login to the first thing that they can play.

namespace Dusktide {

using KorvaneGame::Game;

void CenterControlComponent::EnterGame() {
    // The rest waits in the callback because Game::MainHUD is used there and has to be
    // instantiated by then.
    Game::HUD->InstantiateMainHud([this] {
        Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam());
        NextFlowchart();
    });
}

void CenterControlComponent::NextFlowchart() {
    constexpr int first = 0, prologue = 26;
    const UserData& player = UserData::Instance();
    const auto& levels = *ConfigComponent::Get<ChapterDatabase>();
    // This flag is tested first, so until it is set the prologue starts whatever HasMotherBase
    // says. With it set and no mother base yet, level 0 follows.
    if (!player.AnalyzeData.GetBool("EscapePrison")) {
        // The camera is set when the level has loaded, not when it is asked for.
        const auto lookClosely = [] { SpawnQuad::Instance().SetVirtualCameraOrthographicSize(11); };
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(prologue), {.OnLoadComplete = lookClosely});
    } else if (player.AnalyzeData.GetBool("HasMotherBase")) {
        Game::Audio->PlaySound(KorvaneFramework::Runtime::SoundModuleType::Music,
                               KorvaneFramework::Runtime::AudioEnum::Music_MotherBase);
        LevelSystem::EnterMotherBase();
    } else {
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(first));
    }
}

} // namespace Dusktide
