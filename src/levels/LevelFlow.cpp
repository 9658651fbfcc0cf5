/*
 * Loads the scene of a level, sets up the battle on it and clears everything away at the end.
 * StartLevel makes a new attempt and begins to load; once the scene is there, it hands the
 * caller's callbacks to the goal component and lets StartBattle follow a second later. The delayed
 * steps are bound to the attempt, which EndLevel resets before it takes the world apart. The
 * changing flag is set at the start and cleared when the loading curtain goes or the scene proves
 * unusable.
 */
#include "battle/ai/AlertSystem.h"
#include "battle/effects/ProxyParticleSystem.h"
#include "battle/map/Map.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "game/CenterControlComponent.h"
#include "game/Game.h"
#include "game/SceneComponent.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/hud/HUDComponent.h"

// How a level comes and goes: its scene loads, a second later the battle is set up, and then the player sees it.

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

GoalComponent& Goals() { return *KorvaneGame::Game::Goal; }

// For this attempt only.
template <class Seconds> void Later(Seconds seconds, std::function<void()> action) {
    // The attempt is read now, not when the delay is over, so the action belongs to the attempt
    // that asked for it.
    Utility::Coroutine::Run(
        Utility::Coroutine::DelaySecondMethod(seconds, Bind(LevelSystem::Attempt(), std::move(action))));
}

void ShowPlace(const Map& map) {
    CenterControlComponent::CurrentMap = &map;
    // A map whose Size was left at its default gets the general area instead. The second argument
    // is the middle of the field: with X at 10 and a width of 40 it lies at 30.
    const Rect area = map.Size != Rect{} ? map.Size : MapSystem::Area;
    SpawnQuad::Instance().SetMapRect(area, {area.X + area.Width / 2, area.Y + area.Height / 2, 0});
}

void AddDefaultGoals(const LevelDataConfig& level) {
    // A level without goals raises no refresh either. Default ids that FindGoal doesn't know are
    // passed over.
    if (level.Goals.empty()) return;
    for (const std::string& id : level.DefaultGoal)
        if (const Goal* goal = Goals().FindGoal(id)) Goals().AddGoal(*goal);
    Later(1, [] { Goals().OnRefreshMission.Raise(); });
}

// From close by out to the whole field.
void PlayCameraIntro(const LevelDataConfig& level) {
    if (!level.UseAutoScaleScreenInEnter) return;
    // The smaller half extent is the starting size, and EnterCameraSize is where the tween ends.
    const float from = std::min(SpawnQuad::HalfWidth, SpawnQuad::HalfHeight);
    TweenValue(LevelSystem::Attempt(), from, level.EnterCameraSize, 1,
               [](float size) { SpawnQuad::Instance().SetVirtualCameraOrthographicSize(size); });
    if (const Map* map = CenterControlComponent::CurrentMap.Get())
        SpawnQuad::Instance().MoveTargetTo(map->CameraStartPos, 0);
}

// Alert, counters and quadrants are reset before onBeforeStart, so what the callback adds to the
// counters isn't wiped out here. Energy is set after it, so a change the callback makes to the
// energy is replaced.
void StartBattle(const LevelDataConfig& level, const std::function<void()>& onBeforeStart) {
    AlertSystem::ResetAlert(level.DefaultAlertValue);
    LevelSystem::DeadCount = 0;
    LevelSystem::LevelAnalyzeData = {};
    LevelSystem::LevelAnalyzeEndLessData = {};
    QuadrantSystem::InitMapSetting();
    if (onBeforeStart) onBeforeStart();
    KorvaneGame::Game::CenterControl->SetLevelStatus(true);

    UserData& player = UserData::Instance();
    player.SetCurrencyValue(CurrencyType::Energy, player.GetStatValue(StatType::InitialEnergy));
    AddDefaultGoals(level);
    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(14);
    Goals().BattleStart();
    KorvaneGame::Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BattleMusic, 0.5f);
    // The size of 14 set above stands until this begins. The level is held by reference, so its
    // row must outlive the delay.
    Later(0.4f, [&level] { PlayCameraIntro(level); });
    // Other level changes are refused until this callback runs. OnLevelLoad is copied before the
    // call, so it may replace the stored callback while it is running.
    KorvaneGame::Game::HUD->Loading->DelayHide(LoadingStageType::Game, 0.5f, Bind(LevelSystem::Attempt(), [] {
                                                   LevelSystem::EndChange();
                                                   Goals().OnRefreshMission.Raise();
                                                   if (const auto onLevelLoad = Goals().OnLevelLoad) onLevelLoad();
                                               }));
}

} // namespace

// Returns the opposite of the old flag: the first caller gets true and sets it, a second one gets
// false and leaves it set. Whoever gets true must see to it that EndChange follows, or no other
// level can start.
bool LevelSystem::BeginChange(std::string_view what) {
    if (s_IsChanging) Log::Info("Another level is on its way; the wish to {0} is ignored.", what);
    return !std::exchange(s_IsChanging, true);
}

void LevelSystem::StartLevel(const LevelDataConfig& level, StartLevelEvent event, std::string sceneType) {
    if (!BeginChange("start a level")) return;
    Log::Debug("开始加载关卡{0}", level.Name);
    // This destroys the attempt before it. It has to precede the loading below, whose callback is
    // tied to the new one.
    s_Attempt = std::make_unique<LevelAttempt>();
    KorvaneGame::Game::Audio->Stop(SoundModuleType::Music, 2);
    TimeSystem::GameSpeed = 1;
    UserData::Instance().SetLevelDifficulty(level.Id);
    UserData::Instance().SetNormalLevelDifficulty(level.Id);
    DefaultAlertValue = level.DefaultAlertValue;
    Goals().SetLevelDataConfig(level, sceneType);
    SetTurnValue(sceneType, level.Id);

    CurrentMap = Assets::LoadScene(level.Scene);
    CurrentMap.OnComplete(s_Attempt.get(), [&level, event = std::move(event), sceneType](const AssetHandle& scene) {
        // A scene without an instance and one without a Map in it end in the same way.
        const Map* map = scene.Instance() ? scene.Instance()->GetInChildren<Map>() : nullptr;
        if (!map) {
            Log::Error("The scene \"{0}\" of level {1} has no battlefield; back to the map.", level.Scene, level.Id);
            // StartBattle will not come to clear the flag on this path, so it is cleared here,
            // before the way back to the map.
            EndChange();
            return Goals().EndLevelAndGoToMap();
        }
        ShowPlace(*map);
        if (sceneType == "hard")
            for (Object* root : scene.Instance()->Children())
                if (root->Name == "HardMode") root->SetActive(true);
        Goals().OnLevelLoad = event.OnLoadComplete;
        Goals().OnLevelComplete = event.OnLevelComplete;
        Goals().OnLevelFailed = event.OnLevelFailed;
        Later(1, [&level, start = event.OnBeforeStart] { StartBattle(level, start); });
    });
}

void LevelSystem::EnterMotherBase(const std::function<void()>& onComplete) {
    CenterControlComponent::SetLevelMapVisible(true);
    SceneComponent::OnEnterMap();
    if (onComplete) onComplete();
}

void LevelSystem::EndLevel(const std::function<void()>& onComplete) {
    s_Attempt.reset();
    Engine::World& world = World::Current();
    world.DestroyAll();
    MapSystem::DisposeData();
    world.FindSystem<ProxyParticleSystem>()->Reset();
    CenterControlComponent::CurrentMap = nullptr;
    // The handle is emptied after its release, so a second call finds no Data and releases nothing
    // twice.
    if (CurrentMap.Data) CurrentMap.Release();
    CurrentMap = {};
    if (onComplete) onComplete();
}

} // namespace Dusktide
