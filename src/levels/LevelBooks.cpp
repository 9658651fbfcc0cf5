#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "game/CenterControlComponent.h"
#include "levels/LevelSystem.h"
#include "playerdata/UserData.h"
#include "tables/GameUtility.h"
#include "tables/sprites/SpriteData.h"

// What LevelSystem does in every frame of a battle: it counts the fallen, clears them away and lets some rise again.

namespace Dusktide {
namespace {

constexpr float HumansLie = 3, OthersLie = 5; // seconds

void Record(const char* key, int count) {
    if (count > 0) UserData::Instance().AnalyzeData.EventKey(key, count);
}

} // namespace

void LevelSystem::OnUpdate() {
    if (!CenterControlComponent::IsLevelStart || !World().Count(WithAny<UnitData, Dead>)) return;
    const float dt = TimeSystem::DeltaTime();
    RaiseInfected();
    CountDeaths();
    FadeAndRemove(dt);
    LevelAnalyzeData.TotalTime += dt;
}

void LevelSystem::RaiseInfected() {
    const std::vector<Float3> infected = m_Infected.TakeAll();
    if (PlayerEntityCount >= Constant::MaxPlayerEntityCount) return;
    for (const Float3 at : infected) {
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::BecomeZombie, .Position = at});
        CenterControlComponent::SpawnUnitEntity(Constant::PlayerZombieTeamId, Constant::DefaultZombieUnitId, at);
    }
}

void LevelSystem::CountDeaths() {
    int kills = 0, humans = 0, zombies = 0;
    ForEachInOrder([&](Dead& dead, const TeamId& team) {
        if (!std::exchange(dead.HasBeenKillStatistics, true) && GameUtility::IsPlayerEnemy(team.Value)) ++kills;
    });
    ForEachInOrder(With<HumanData>, [&](Dead& dead) { humans += !std::exchange(dead.HasBeenStatistics, true); });
    ForEachInOrder(With<ZombieData>, [&](Dead& dead) { zombies += !std::exchange(dead.HasBeenStatistics, true); });
    Record("KillEnemy", kills);
    Record("HumanDead", humans);
    Record("ZombieDead", zombies);
    LevelAnalyzeData.KillCount += kills;
    DeadCount += kills;
    UserData::Instance().UserWorld.TotalHumanDeathCount += kills;

    const int enemiesBefore = EnemyCount, zombiesBefore = ZombieCount;
    CountUnits();
    if (kills > 0 || EnemyCount != enemiesBefore || ZombieCount != zombiesBefore) OnCountsChanged.Raise();
}

void LevelSystem::CountUnits() {
    Engine::World& world = World::Current();
    HumanCount = world.Count(With<UnitData, HumanData>, Without<Dead>);
    ZombieCount = world.Count(With<UnitData, ZombieData>, Without<Dead>);
    EnemyCount = PlayerEntityCount = 0;
    world.ForEachInOrder(With<UnitData>, Without<Dead>, [](const TeamId& team) {
        EnemyCount += GameUtility::IsPlayerEnemy(team.Value);
        PlayerEntityCount += team.Value == Constant::PlayerZombieTeamId;
    });
}

void LevelSystem::FadeAndRemove(float dt) {
    ForEach([](SpriteColor& color, const Dead& dead) { color.Value.W = 1 - std::max(dead.Time - 2, 0.0f); });
    const float infection = UserData::Instance().GetStatValue(StatType::ProbabilityOfInfection);
    ForEach(With<HumanData>, [=, this](Entity human, const Dead& dead, const Translation& at, Random& random) {
        if (dead.Time <= HumansLie) return;
        if (random.Float() < infection) m_Infected.Add(at.Value);
        Commands().Add(human, DestroyTag{});
    });
    ForEach(Without<HumanData>, [](Entity entity, const Dead& dead) {
        if (dead.Time > OthersLie) Commands().Add(entity, DestroyTag{});
    });
    ForEach([dt](Dead& dead) { dead.Time += dt; });
}

} // namespace Dusktide

SYSTEM(Dusktide::LevelSystem)
