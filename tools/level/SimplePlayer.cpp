#include "level/SimplePlayer.h"

#include "battle/bosses/Organs.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/BuildingData.h"
#include "battle/map/QuadrantSystem.h"
#include "engine/ecs/Transform.h"
#include "level/LevelPlay.h"
#include "levels/GoalComponent.h"
#include "levels/scene/GoalArea.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

using namespace Dusktide;

namespace {

std::optional<Float2> Nearest(Float2 from, const std::vector<Entity>& targets) {
    std::optional<Float2> nearest;
    for (const Entity target : targets) {
        if (!Exists(target) || Has<Dead>(target)) continue;
        if (const auto* area = TryGet<GoalArea>(target); area && area->IsReached()) continue;
        const Float2 at = Get<Translation>(target).Value.Xy();
        if (!nearest || Distance(from, at) < Distance(from, *nearest)) nearest = at;
    }
    return nearest;
}

std::vector<Entity> Enemies() {
    World& world = World::Current();
    std::vector<Entity> enemies;
    for (const Entity human : world.Entities(With<HumanData, TeamId>, Without<Dead>))
        if (QuadrantSystem::IsBuildingCanDeployUnit(Get<Translation>(human).Value)) enemies.push_back(human);
    for (const Entity door : world.Entities(With<DoorData, TeamId>, Without<Dead>)) enemies.push_back(door);
    for (const Entity organ : world.Entities(With<SproutData, Translation>, Without<LockHp>)) enemies.push_back(organ);
    return enemies;
}

std::vector<Entity> GoalTargets() {
    std::vector<Entity> targets;
    for (const RunTimeGoalPtr& goal : Game::Goal->CurrentGoalDataList) {
        if (goal->Goal->NeedHide || goal->IsFinish) continue;
        for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList)
            for (const EntityGoal& target : subGoal->EntityGoals) targets.push_back(target.Entity);
    }
    return targets;
}

// A free place two steps before it, on the way from the entrance.
Float2 Before(Float2 target) {
    const Float2 entrance = LevelPlay::Entrance();
    const float distance = Distance(entrance, target);
    for (float away = 2; away < distance; away += 0.5f) {
        const Float2 at = Lerp(target, entrance, away / distance);
        if (LevelPlay::CanSummon(at)) return at;
    }
    return entrance;
}

} // namespace

Float2 SimplePlayer::ChoosePlace() const {
    const Float2 entrance = LevelPlay::Entrance();
    if (m_Way == Entrance) return entrance;
    std::optional<Float2> target = m_Way == Goals ? Nearest(entrance, GoalTargets()) : std::nullopt;
    if (!target) target = Nearest(entrance, Enemies());
    return target ? Before(*target) : entrance;
}

std::optional<Float2> SimplePlayer::NextTap() {
    constexpr double cost = 5, full = 0.9;
    const UserData& player = UserData::Instance();
    const double energy = player.GetCurrencyValue(CurrencyType::Energy);
    const bool saves = m_Way == SaveThenPour && !m_IsPouring;
    m_IsPouring = energy >= (saves ? full * player.GetStatValue(StatType::EnergyMaxLimit) : cost);
    m_UntilTap -= 1.0f / LevelPlay::FrameRate;
    if (!m_IsPouring || m_UntilTap > 0) return {};
    m_LastTap = ChoosePlace();
    m_UntilTap = m_Hand.Float(0.3f, 1.2f);
    return m_LastTap;
}

void SimplePlayer::Play() {
    if (const std::optional<Float2> place = NextTap()) LevelPlay::Summon(*place);
}
