/*
 * Decides, frame by frame, whether and where a player with one fixed habit taps, and summons a
 * zombie there through `LevelPlay`. `NextTap` handles the timing from energy and a seeded random
 * pause, and `ChoosePlace` turns the way of playing into a target and a free place before it. Time
 * is counted in calls, so `NextTap` or `Play`, which calls it, should run once per frame of a
 * level that has started.
 */
#include "level/SimplePlayer.h"

#include "battle/bosses/Organs.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/map/BuildingData.h"
#include "battle/map/Map.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/TransportCarrier.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Transform.h"
#include "level/LevelPlay.h"
#include "levels/GoalComponent.h"
#include "levels/scene/GoalArea.h"
#include "playerdata/UserData.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"

using namespace Dusktide;

namespace {

// Below this no way taps, and it is the limit for the ordinary zombies of `Team`.
constexpr double EnergyOfOne = 5;

// Lists may name entities that are gone or dead or areas already reached, so these are passed
// over. At equal distance the first in the list stays; if nothing remains the result is empty.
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
    // Humans count only where units may be deployed; doors and sprouts are taken wherever they
    // stand.
    for (const Entity human : world.Entities(With<HumanData, TeamId>, Without<Dead>))
        if (QuadrantSystem::IsBuildingCanDeployUnit(Get<Translation>(human).Value)) enemies.push_back(human);
    for (const Entity door : world.Entities(With<DoorData, TeamId>, Without<Dead>)) enemies.push_back(door);
    for (const Entity organ : world.Entities(With<SproutData, Translation>, Without<LockHp>)) enemies.push_back(organ);
    return enemies;
}

std::vector<Entity> OwnLorries() {
    std::vector<Entity> lorries;
    World& world = World::Current();
    for (const Entity lorry : world.Entities(With<TransportCarrier, TeamId>, Without<Dead>))
        if (Get<TeamId>(lorry).Value == Constant::PlayerZombieTeamId) lorries.push_back(lorry);
    return lorries;
}

// What the level begins with, between the counters and the team.
bool IsInFirstView(Float2 at) {
    // Measured from the camera's start: a size of 10 reaches 5.5 to either side and 7 up and down.
    const float size = LevelAttempt::Current().Level->EnterCameraSize;
    const Float2 away = at - FindInScene<Map>()->CameraStartPos.Xy();
    return std::abs(away.X) < 0.55f * size && std::abs(away.Y) < 0.7f * size;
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
    // With the entrance at (0, 0) and the target at (0, 10) it tries (0, 8), then (0, 7.5) and so
    // on towards the entrance. A target within two units skips the loop, which also rules out a
    // division by zero.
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
    std::optional<Float2> target;
    // Falls through in steps: without a lorry `Lorries` goes for the goals, and without a goal
    // target it goes for the enemies, as `Goals` does. The other ways begin with the enemies.
    // `FirstView` drops those out of sight, and with nobody left it taps at the entrance.
    if (m_Way == Lorries) target = Nearest(entrance, OwnLorries());
    if (!target && (m_Way == Goals || m_Way == Lorries)) target = Nearest(entrance, GoalTargets());
    std::vector<Entity> enemies = target ? std::vector<Entity>() : Enemies();
    if (m_Way == FirstView)
        std::erase_if(enemies, [](Entity enemy) { return !IsInFirstView(Get<Translation>(enemy).Value.Xy()); });
    if (!target) target = Nearest(entrance, enemies);
    return target ? Before(*target) : entrance;
}

bool SimplePlayer::HasLorry() { return !OwnLorries().empty(); }

// A finger that has lain for a second summons without a pause, all that the energy gives.
std::optional<Float2> SimplePlayer::NextOfHold(double energy) {
    constexpr float patience = 1, longest = 8;
    // 0 marks a new touch. The place is chosen then and kept until the finger lifts, even if its
    // target dies.
    if (m_Held == 0) m_LastTap = ChoosePlace();
    m_Held += 1.0f / LevelPlay::FrameRate;
    // Lifting returns nothing in this frame, as 0 is below the patience; the next call chooses a
    // new place and waits a second again.
    if (m_Held > longest) m_Held = 0;
    if (m_Held < patience || energy < EnergyOfOne) return {};
    return m_LastTap;
}

std::optional<Float2> SimplePlayer::NextTap() {
    constexpr double full = 0.9;
    const UserData& player = UserData::Instance();
    const double energy = player.GetCurrencyValue(CurrencyType::Energy);
    if (m_Way == FingerDown) return NextOfHold(energy);
    // With a limit of 100, saving lasts until 90 energy; then pouring goes on until less than 5 is
    // left, and saving begins again. The other ways tap from 5 upwards.
    const bool saves = (m_Way == SaveThenPour || m_Way == Team) && !m_IsPouring;
    m_IsPouring = energy >= (saves ? full * player.GetStatValue(StatType::EnergyMaxLimit) : EnergyOfOne);
    // Runs on while energy is being saved, so the first tap of a pour usually comes without a
    // pause.
    m_UntilTap -= 1.0f / LevelPlay::FrameRate;
    if (!m_IsPouring || m_UntilTap > 0) return {};
    m_LastTap = ChoosePlace();
    m_UntilTap = m_Way == FirstView ? m_Hand.Float(0.8f, 2) : m_Hand.Float(0.3f, 1.2f);
    return m_LastTap;
}

void SimplePlayer::Play() {
    LevelPlay::SkipTalk();
    const std::optional<Float2> place = NextTap();
    if (!place) return;
    constexpr int crowd = 5; // in which a special one comes along
    // Taps are counted for `Team` alone: four of five are limited to cost 5, and the fifth has no
    // limit, so the dearest ready zombie that the energy pays for is chosen.
    if (m_Way == Team && ++m_Taps % crowd != 0)
        LevelPlay::Summon(*place, EnergyOfOne);
    else
        LevelPlay::Summon(*place);
}
