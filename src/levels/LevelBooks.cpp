/*
 * Each update of a running level turns the positions queued for infection into player zombies,
 * tallies the newly fallen, and then fades and removes the bodies. The Dead component carries the
 * state between these steps: two flags keep a body from being tallied twice, and its Time decides
 * on fading, infection and removal. Positions queued during removal are taken up by the next
 * update. The totals live in the current LevelAttempt, and OnCountsChanged is raised when they
 * have moved.
 */
#include "levels/LevelBooks.h"

#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "playerdata/UserData.h"
#include "tables/GameUtility.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {
namespace {

constexpr float HumansLie = 3, OthersLie = 5; // seconds

// A count of zero is dropped here, so an update in which nobody fell books no deed.
void Record(const char* key, int count) {
    if (count > 0) UserData::Instance().CountDeed(key, count);
}

} // namespace

void LevelBooks::OnUpdate() {
    if (!LevelAttempt::Current().IsLevelStart) return;
    const float dt = TimeSystem::DeltaTime();
    RaiseInfected();
    CountDeaths();
    FadeAndRemove(dt);
}

void LevelBooks::RaiseInfected() {
    LevelAttempt& attempt = LevelAttempt::Current();
    // The queue is emptied before the limit is looked at: when the horde is full, the waiting
    // infections are lost, not postponed.
    const std::vector<Float3> infected = attempt.Infected.TakeAll();
    if (attempt.PlayerEntityCount >= Constant::MaxPlayerEntityCount) return;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    for (const Float3 at : infected) {
        if (!grid.GetGridObject(grid.GetXY(at)).IsWalkable) continue; // a car has flung him out of the battle
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::BecomeZombie, .Position = at});
        UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, Constant::DefaultZombieUnitId, at);
    }
}

void LevelBooks::CountDeaths() {
    Engine::World& world = World::Current();
    int kills = 0, humans = 0, zombies = 0;
    // The exchange comes first in the condition, so the body of a friend is marked as well and not
    // looked at again. The flag differs from the one used below because one body may count twice:
    // a fallen human on a hostile team adds one to the kills and one to the humans.
    world.ForEachInOrder([&](Dead& dead, const TeamId& team) {
        if (!std::exchange(dead.HasBeenKillStatistics, true) && GameUtility::IsPlayerEnemy(team.Value)) ++kills;
    });
    world.ForEachInOrder(With<HumanData>, [&](Dead& dead) { humans += !std::exchange(dead.HasBeenStatistics, true); });
    world.ForEachInOrder(With<ZombieData>,
                         [&](Dead& dead) { zombies += !std::exchange(dead.HasBeenStatistics, true); });
    Record("KillEnemy", kills);
    Record("HumanDead", humans);
    Record("ZombieDead", zombies);
    LevelAttempt& attempt = LevelAttempt::Current();
    attempt.LevelAnalyzeData.KillCount += kills;
    UserData::Instance().UserWorld.TotalHumanDeathCount += kills;

    // CountUnits overwrites both numbers, so the old ones are kept first. A kill raises the signal
    // even if they stay equal, as when one of ten enemies falls and another one appears.
    const int enemiesBefore = attempt.EnemyCount, zombiesBefore = attempt.ZombieCount;
    CountUnits();
    if (kills > 0 || attempt.EnemyCount != enemiesBefore || attempt.ZombieCount != zombiesBefore)
        OnCountsChanged.Raise();
}

// Counts afresh instead of adjusting the old numbers, so it can be called at any moment and
// repeated without harm to the totals.
void LevelBooks::CountUnits() {
    Engine::World& world = World::Current();
    LevelAttempt& attempt = LevelAttempt::Current();
    attempt.HumanCount = world.Count(With<UnitData, HumanData>, Without<Dead>);
    attempt.ZombieCount = world.Count(With<UnitData, ZombieData>, Without<Dead>);
    attempt.EnemyCount = attempt.PlayerEntityCount = 0;
    world.ForEachInOrder(With<UnitData>, Without<Dead>, [&](const TeamId& team) {
        attempt.EnemyCount += GameUtility::IsPlayerEnemy(team.Value);
        attempt.PlayerEntityCount += team.Value == Constant::PlayerZombieTeamId;
    });
}

// A body keeps its full opacity until its Time passes 2, is at half at 2.5 and gone from sight at
// 3. That is when a human is tagged for removal.
void LevelBooks::FadeAndRemove(float dt) {
    // Bosses lie there as long as the battle lasts, and don't get up again.
    ForEach(Without<Hero>,
            [](SpriteColor& color, const Dead& dead) { color.Value.W = 1 - std::max(dead.Time - 2, 0.0f); });
    ParallelQueue<Float3>& infected = LevelAttempt::Current().Infected;
    const float infection = LevelAttempt::Current().GetStatValue(StatType::ProbabilityOfInfection);
    ForEach(With<HumanData>, Without<Hero>,
            [&, infection](Entity human, const Dead& dead, const Translation& at, Random& random) {
                if (dead.Time <= HumansLie) return;
                if (random.Float() < infection) infected.Add(at.Value);
                Commands().Add(human, DestroyTag{});
            });
    ForEach(Without<HumanData>, [](Entity entity, const Dead& dead) {
        if (dead.Time > OthersLie) Commands().Add(entity, DestroyTag{});
    });
    // Ageing comes last, so the steps above judge a body by its age at the end of the update
    // before.
    ForEach([dt](Dead& dead) { dead.Time += dt; });
}

} // namespace Dusktide

SYSTEM(Dusktide::LevelBooks)
