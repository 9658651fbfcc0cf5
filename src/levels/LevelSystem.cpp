/*
 * Moves the player between levels, the home base and the map, loading one scene and letting go of
 * the last. StartLevel clears the old place, begins an attempt and loads; the battle follows after
 * a second's delay and after the needed pictures have come or the wait for them has run out.
 * Callbacks of a level are bound to its attempt. One flag keeps two changes from overlapping, and
 * each path that sets it has to reach EndChange.
 */
#include "levels/LevelSystem.h"

#include "battle/GameSystemStatus.h"
#include "battle/ai/AlertSystem.h"
#include "battle/effects/ProxyParticleSystem.h"
#include "battle/map/Map.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Time.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelStory.h"
#include "levels/SceneComponent.h"
#include "levels/dialogs/LevelInfoPreview.h"
#include "levels/hud/Main.h"
#include "levels/map/LevelScene.h"
#include "levels/scene/ExpectedPictures.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/Dialog.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

// For this attempt only.
template <class Seconds> void Later(Seconds seconds, std::function<void()> action) {
    // The address of the attempt is taken when the delay begins, so an action stays with the
    // attempt that asked for it.
    Utility::Coroutine::Run(
        Utility::Coroutine::DelaySecondMethod(seconds, Bind(&LevelAttempt::Current(), std::move(action))));
}

// A browser may still be fetching them. The battle stands still meanwhile, but the network may also be gone.
Routine AwaitPictures(PageSet pictures, std::function<void()> then) {
    constexpr double mostSeconds = 30;
    // The deadline is fixed once, when the lambda is made. It goes by the real clock, because the
    // game's own time is held during the wait. After 30 seconds the battle begins even if pictures
    // are still missing.
    const auto isThere = [pictures, end = Time::RealNow() + mostSeconds] {
        Game::HUD->Loading->ShowProgress(ArrivedShare(pictures));
        return ReadOnlySpriteData::AtlasTexture()->Has(pictures) || Time::RealNow() > end;
    };
    if (!isThere()) {
        // The hold lasts as long as this block, so time is released before then() runs. If
        // everything is there at once, time is never held.
        const TimeSystem::Hold hold;
        co_await Until(isThere);
    }
    then();
}

void ShowPlace(const Map& map) {
    Texture::LeaveScene();
    // A map with a default Size takes the general area. The middle is half the extent from the
    // corner: Y at -20 and a height of 60 give 10.
    const Rect area = map.Size != Rect{} ? map.Size : MapSystem::Area;
    SpawnQuad::Instance().SetMapRect(area, {area.X + area.Width / 2, area.Y + area.Height / 2, 0});
}

void AddDefaultGoals(const LevelDataConfig& level) {
    // Without goals there is nothing to refresh. Unknown ids among the defaults are skipped.
    if (level.Goals.empty()) return;
    for (const std::string& id : level.DefaultGoal)
        if (const Goal* goal = Game::Goal->FindGoal(id)) Game::Goal->AddGoal(*goal);
    Later(1, [] { Game::Goal->OnRefreshMission.Raise(); });
}

// From close by out to the whole field.
void PlayCameraIntro(const LevelDataConfig& level) {
    if (!level.UseAutoScaleScreenInEnter) return;
    const float from = std::min(SpawnQuad::HalfWidth, SpawnQuad::HalfHeight);
    TweenValue(&LevelAttempt::Current(), from, level.EnterCameraSize, 1,
               [](float size) { SpawnQuad::Instance().SetVirtualCameraOrthographicSize(size); });
    // Scene and Map are used unchecked: StartLevel has found both before it lets the battle begin.
    SpawnQuad::Instance().MoveTargetTo(LevelSystem::CurrentScene()->GetInChildren<Map>()->CameraStartPos, 0);
}

void TellOfHardLevels() {
    const bool isHard = LevelAttempt::Current().Difficulty == Difficulty::Hard;
    // The flag is touched only on a hard level, so normal ones before it don't use up the story.
    // True means that the player has been there already.
    if (isHard && !std::exchange(UserData::Instance().IsFirstInToHardModeLevel, true))
        LevelStory::Tell(ConfigComponent::Get<ChapterDatabase>()->OnFirstHardLevel);
}

// The level's own music goes first, then that of a boss level, then the chapter's. Every area that
// isn't a city gets the village music.
AudioEnum MusicOf(const LevelDataConfig& level) {
    if (level.Music != AudioEnum::None) return level.Music;
    if (level.LevelType == LevelType::Boss) return AudioEnum::Music_Boss;
    const ChapterConfig& chapter = ConfigComponent::Get<ChapterDatabase>()->ChapterOf(level.Id);
    return level.AreaType == AreaType::City ? chapter.CityMusic : chapter.VillageMusic;
}

void StartBattle(const LevelDataConfig& level, const std::function<void()>& onBeforeStart) {
    if (const SpritePtr earth = SpriteAtlas::Find("effect_pit")) earth->Texture->Handle(); // for the first summon
    AlertSystem::ResetAlert(level.DefaultAlertValue);
    QuadrantSystem::InitMapSetting();
    // The callback runs before IsInLevel is set and before the energy is filled, so an amount of
    // energy set in it is replaced below.
    if (onBeforeStart) onBeforeStart();
    LevelAttempt& attempt = LevelAttempt::Current();
    attempt.IsInLevel = true;

    UserData& player = UserData::Instance();
    // The limit goes before the amount, so the initial energy is set under the limit of this
    // attempt and not under the former one.
    player.GetCurrency(CurrencyType::Energy).MaxLimitValue = attempt.GetStatValue(StatType::EnergyMaxLimit);
    player.SetCurrencyValue(CurrencyType::Energy, attempt.GetStatValue(StatType::InitialEnergy));
    AddDefaultGoals(level);
    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(14);
    BattleFlow::BattleStart();
    if (!level.IsSilent) Game::Audio->PlaySound(SoundModuleType::Music, MusicOf(level), 0.5f);
    Later(0.4f, [&level] { PlayCameraIntro(level); });
    // The change counts as finished only here. Until then StartLevel and ChangePlace turn down
    // other wishes. The load callback is copied, so it may replace the stored one during its own
    // call.
    Game::HUD->Loading->DelayHide(LoadingStageType::Game, 0.5f, Bind(&LevelAttempt::Current(), [] {
                                      LevelSystem::EndChange();
                                      Game::Goal->OnRefreshMission.Raise();
                                      if (const auto onLevelLoad = Game::Goal->OnLevelLoad) onLevelLoad();
                                      TellOfHardLevels();
                                  }));
}

} // namespace

// The flag is set in either case, and the result tells whether the caller was the one to set it.
// Only that caller owes an EndChange.
bool LevelSystem::BeginChange(std::string_view what) {
    if (s_IsChanging) Log::Info("Another level is on its way; the wish to {0} is ignored.", what);
    return !std::exchange(s_IsChanging, true);
}

bool LevelSystem::ChangePlace(std::string_view what, LoadingStageType next, std::function<void()> enter) {
    if (!BeginChange(what)) return false;
    Game::HUD->Loading->Show(next, [enter = std::move(enter)] {
        Windows::HideAll();
        Dialog::LeaveAll();
        // The flag must be cleared before enter(), which may itself start a level: BeginChange
        // would otherwise refuse it.
        EndChange();
        enter();
    });
    return true;
}

// The level is captured by reference in the callbacks below, so its row has to live as long as the
// attempt. The event is moved into them.
void LevelSystem::StartLevel(const LevelDataConfig& level, StartLevelEvent event, Difficulty difficulty) {
    if (!BeginChange("start a level")) return;
    Log::Debug("开始加载关卡{0}", level.Name);
    // This ends the old attempt and releases its scene, so it must come before Begin and before
    // CurrentMap is filled again.
    EndLevel(); // wherever the player was
    LevelScene::SetLevelMapVisible(false);
    LevelAttempt::Begin(level, difficulty);
    Game::Audio->Stop(SoundModuleType::Music, 2);
    SetGameSystemStatus(false);
    LevelAttempt::Current().SetLevelDifficulty(level.Id);
    LevelAttempt::Current().SetNormalLevelDifficulty(level.Id);
    Game::Goal->SetLevelDataConfig(level);

    CurrentMap = Assets::LoadScene(level.Scene);
    CurrentMap.OnComplete(&LevelAttempt::Current(), [&level, event = std::move(event),
                                                     difficulty](const AssetHandle& scene) {
        const Map* map = scene.Instance() ? scene.Instance()->GetInChildren<Map>() : nullptr;
        // Neither a missing instance nor a missing Map can carry a battle. The flag is cleared by
        // hand on this path, as the callback in StartBattle won't be reached.
        if (!map) {
            Log::Error("The scene \"{0}\" of level {1} has no battlefield; back to the map.", level.Scene, level.Id);
            EndChange();
            if (auto* preview = FindInScene<LevelInfoPreview>()) preview->Hide();
            return BattleFlow::EndLevelAndGoToMap();
        }
        ShowPlace(*map);
        if (difficulty == Difficulty::Hard)
            for (Object* root : scene.Instance()->Children())
                if (root->Name == "HardMode") root->SetActive(true);
        Game::Goal->OnBeforeStart = event.OnBeforeStart;
        // The needed pictures are those the battle waits for. The expected ones are only
        // announced, and once the wait is over they are announced alone.
        const PageSet needed = NeededPictures(*scene.Instance()), expected = ExpectedPictures(*scene.Instance());
        ReadOnlySpriteData::AtlasTexture()->Expect(needed, expected); // the others would share the line
        Game::Goal->OnLevelLoad = event.OnLoadComplete;
        Game::Goal->OnLevelComplete = event.OnLevelComplete;
        Game::Goal->OnLevelFailed = event.OnLevelFailed;
        Later(1, [&level, start = event.OnBeforeStart, needed, expected] {
            // The wait may last half a minute, in which the player may leave. The start is
            // therefore bound to the attempt a second time, after the delay.
            const auto begin = Bind(&LevelAttempt::Current(), [&level, start, expected] {
                ReadOnlySpriteData::AtlasTexture()->Expect(expected);
                StartBattle(level, start);
            });
            Utility::Coroutine::Run(AwaitPictures(needed, begin));
        });
    });
}

void LevelSystem::EnterMotherBase(const std::function<void()>& onComplete) {
    constexpr int island = 3; // the chapter from which on the horde lives there
    EndLevel();
    LevelScene::SetLevelMapVisible(false);
    // Chapter index 3 loads the island base, index 2 still the valley.
    const bool isOnIsland = UserData::Instance().CurrentChapterIndex >= island;
    if (Game::MainHUD) Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam()); // somebody may have joined it
    CurrentMap = Assets::LoadScene(isOnIsland ? "4/LslandBase.scene" : "1/ValleyBase.scene");
    // No attempt is tied to this scene, as EndLevel has just ended the last one.
    CurrentMap.OnComplete(nullptr, [onComplete](const AssetHandle& scene) {
        if (const Map* map = scene.Instance() ? scene.Instance()->GetInChildren<Map>() : nullptr) {
            ShowPlace(*map);
            SpawnQuad::Instance().SetVirtualCameraOrthographicSize(MotherBaseView);
            SpawnQuad::Instance().MoveTargetTo(map->CameraStartPos, 0);
            Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_MotherBase);
            Game::HUD->Loading->DelayHide(LoadingStageType::MotherBase, 0.3f);
        } else {
            Log::Error("The home base has no scene; the map takes its place.");
            // This drops the failed handle through EndLevel and shows the map. onComplete follows
            // in either case.
            LeaveMotherBase();
        }
        if (onComplete) onComplete();
    });
}

void LevelSystem::LeaveMotherBase() {
    EndLevel();
    LevelScene::SetLevelMapVisible(true);
    SceneComponent::OnEnterMap();
}

// Entities go before the map data and the scene. Emptying the handle lets a second call pass
// without releasing anything, which matters because StartLevel and EnterMotherBase call this
// whatever came before.
void LevelSystem::EndLevel() {
    LevelAttempt::End();
    TimeSystem::GameSpeed = 1; // the player may have hurried the last moments, and the idea machine keeps time at home
    Engine::World& world = World::Current();
    world.DestroyAll();
    MapSystem::DisposeData();
    world.FindSystem<ProxyParticleSystem>()->Reset();
    if (CurrentMap.Data) CurrentMap.Release();
    CurrentMap = {};
}

} // namespace Dusktide
