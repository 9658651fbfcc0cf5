/*
 * Makes the main HUD for the player and leads them on: past the opening film if they have seen it,
 * else through it, and then into the level or base that their progress calls for. Each stage
 * starts the next from a callback, since the HUD, the film and the loading screen all take their
 * time. The way is chosen from UserData::Instance(), so the player must be in place before.
 */
#include "engine/assets/Assets.h"
#include "engine/scene/StateAnimator.h"
#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "game/CenterControlComponent.h"
#include "levels/LevelSystem.h"
#include "levels/hud/Main.h"
#include "levels/touch/SpawnQuad.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/HUDComponent.h"

// From the player's login to the first thing that they can play.

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::SoundModuleType;
using KorvaneGame::Game;

void CenterControlComponent::EnterGame() {
    Game::HUD->InstantiateMainHud([this] {
        Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam());
        if (UserData::Instance().HasSawOpening)
            NextFlowchart();
        else
            PlayOpening();
    });
}

// Once for each player. Whoever skips it has seen it too.
void CenterControlComponent::PlayOpening() {
    Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_MotherBase);
    Assets::Instantiate("Story/Opening.prefab", *Game::HUD->DialogRoot)
        .OnComplete(this, [this](const AssetHandle& opening) {
            StateAnimator* film = opening.Instance() ? opening.Instance()->Get<StateAnimator>() : nullptr;
            // HasSawOpening is left unset here, so a film that could not be made is due again next
            // time.
            if (!film) return NextFlowchart();
            film->Finished.Add(this, [this, opening](const std::string&) {
                UserData::Instance().HasSawOpening = true;
                // The film is released from the loading screen's callback; the copied handle keeps
                // it within reach until then.
                Game::HUD->Loading->Show(LoadingStageType::Map, [this, opening] {
                    opening.Release();
                    NextFlowchart();
                });
            });
            film->Owner().Find<Button>("Skip")->Clicked.Add(film, [film] { film->SetEnabled(false); });
            Game::HUD->Loading->DelayHide(LoadingStageType::Game, 0.1f, Bind(film, [film] { film->Play("Opening"); }));
        });
}

void CenterControlComponent::NextFlowchart() {
    // These numbers must be found in the chapter table: without EscapePrison level 26 starts, with
    // it but without HasMotherBase level 0.
    constexpr int first = 0, prologue = 26;
    const UserData& player = UserData::Instance();
    const auto& levels = *ConfigComponent::Get<ChapterDatabase>();
    if (!player.AnalyzeData.GetBool("EscapePrison")) {
        const auto lookClosely = [] { SpawnQuad::Instance().SetVirtualCameraOrthographicSize(11); };
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(prologue), {.OnLoadComplete = lookClosely});
    } else if (player.AnalyzeData.GetBool("HasMotherBase")) {
        LevelSystem::EnterMotherBase();
    } else {
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(first));
    }
}

} // namespace Dusktide
