/*
 * Takes each unit that has an AttackAction from walking to striking. AttackStatus leads it: None
 * turns into MoveToTarget, in which Approach keeps the path up to date until the target is in
 * reach, and then AttackTarget, in which Fight gathers time, strikes, or sends it walking again. A
 * target that no longer counts sends the unit to IdleAction. The helpers share a Fighter, which
 * refers to the unit's own components, so what one of them changes the next one sees.
 */
#include "battle/ai/Action.h"
#include "battle/ai/EvaluateSystem.h"
#include "battle/ai/PlanActionSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/AudioData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/MoveSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

// Made anew for each unit in each frame; its references must not be kept beyond that.
struct Fighter {
    Engine::Entity Entity;
    UnitData& Unit;
    AttackData& Attack;
    AttackAction& Action;
    PathFollow& Follow;
    const AttackEvaluate& Evaluate;
    Float3 At;
    Int2 Cell;
};

bool IsTarget(Entity target, Entity attacker) {
    if (!target || Has<Dead>(target) || Has<ZombieStealth>(target)) return false;
    const TeamId* other = TryGet<TeamId>(target);
    const TeamId* own = TryGet<TeamId>(attacker);
    // Whatever has no team can be attacked by everybody, and who has none can attack everything.
    if (!other || !own) return true;
    return EvaluateSystem::IsAgainst(other->Value, own->Value);
}

void GoIdle(Entity unit) { PlanActionSystem::NextAction<AttackAction, IdleAction>(unit); }

// Or as near to it as any way leads.
void AskForPath(const Fighter& fighter, Float3 target) {
    // The way leads to Action.Pos, not to the cell of the given point, so callers bring Pos up to
    // date first. If another cell has to do, the point is moved into it.
    const Int2 end = MapSystem::Regions.NearestReachable(fighter.Cell, fighter.Action.Pos);
    if (end != fighter.Action.Pos) target = MapSystem::PathFindingGrid.MakePosInCell(target, end);
    Commands().Add(fighter.Entity, PathFindingParams{fighter.Cell, end, target, false});
}

// Asks for no path; that is left to Approach.
void StartWalking(const Fighter& fighter) {
    fighter.Follow.StartFollow = true;
    fighter.Unit.SwitchAnim(UnitAnimType::Move);
    fighter.Action.AttackStatus = AttackStatus::MoveToTarget;
}

// Only the walk is broken off. Fight calls this in every frame and would otherwise cut short the
// animation of a blow.
void StandStill(const Fighter& fighter) {
    fighter.Follow.StartFollow = false;
    if (fighter.Unit.UnitAnimType == UnitAnimType::Move) fighter.Unit.SwitchAnim(UnitAnimType::Idle);
}

// Takes the target that now seems best, if that is another one.
const LocalToWorld* JudgeSwitchToNewTarget(const Fighter& fighter) {
    const AttackEvaluate& evaluate = fighter.Evaluate;
    if (evaluate.ChangeTargetCount > 0 || !evaluate.Target || evaluate.Target == fighter.Action.Target) return nullptr;
    const LocalToWorld* target = TryGet<LocalToWorld>(evaluate.Target);
    if (!target) return nullptr;
    // The whole action is replaced, with its status and flags, and callers see the new one through
    // their references. AskForPath needs its Pos, so it comes after.
    fighter.Action = evaluate.GetAction();
    AskForPath(fighter, target->Value.Position());
    return target;
}

// Walks toward target, but measures the reach to nearest.
void Approach(const Fighter& fighter, Float3 target, Float3 nearest) {
    constexpr float touching = 0.5f; // close enough to strike through a wall's corner
    auto& [entity, unit, attack, action, follow, evaluate, at, cell] = fighter;
    const float distance = Distance(nearest.Xy(), at.Xy());
    const bool isInReach = distance <= attack.AttackDistance();
    // In reach but behind a wall, the unit walks on, unless it is closer than touching.
    if (isInReach && (distance < touching || QuadrantSystem::CanSeeSomeOne(MapSystem::WallGrid, at, nearest))) {
        action.AttackStatus = AttackStatus::AttackTarget;
        return StandStill(fighter);
    }

    // Between two targets, whoever goes round one comes nearer to the other; it would never get to either.
    if (action.IsClosingIn && action.FocusTime < 2) return; // SurroundSystem leads it
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const Int2 targetCell = grid.GetXY(target);
    if (const LocalToWorld* next = JudgeSwitchToNewTarget(fighter)) {
        const Float3 nextAt = next->Value.Position();
        if (grid.GetXY(nextAt) == cell)
            follow.EndWorldPos = nextAt;
        else if (grid.GetXY(nextAt) != targetCell)
            action.ForceUpdatePathFinding = true;
        // What follows reckons with the old target's point and cell, so the new one has to wait
        // for the next frame.
        return;
    }
    // After two seconds of closing in a unit may change its target, but its path still isn't
    // touched here.
    if (action.IsClosingIn) return;
    // Within one cell there is no way to search for, so it goes straight to the point.
    if (targetCell == cell) {
        follow.EndWorldPos = target;
        return;
    }
    // A moving target isn't followed at every step. If it goes from cell (4, 4) to (5, 4), the old
    // goal stays while PathNodeIndex is 5; at 2, Pos becomes (5, 4) and a new path is asked for.
    const bool hasMoved = action.UpdatePos && follow.PathNodeIndex <= 2 && targetCell != action.Pos;
    if (hasMoved) action.Pos = targetCell;
    const bool isThere = follow.PathNodeIndex == -1 && grid.GetXY(follow.EndWorldPos) == cell;
    // At the end of its path and with the target still out of reach of any way, it waits, or it
    // would ask for the same path in every frame.
    const bool hasToWait = isThere && !MapSystem::CanReach(at, target);
    if (hasMoved || action.ForceUpdatePathFinding || (follow.PathNodeIndex == -1 && !hasToWait))
        AskForPath(fighter, target);
    action.ForceUpdatePathFinding = false;
}

void StrikeWithHands(const Fighter& fighter) {
    const bool isHuman = fighter.Unit.UnitType == UnitType::Human;
    DamageSystem::Strike(fighter.Action.Target, {.Attacker = fighter.Entity,
                                                 .AttackerPos = fighter.At,
                                                 .Damage = static_cast<float>(fighter.Attack.Atk()),
                                                 .LeechLife = fighter.Attack.LeechLife,
                                                 .RepulseForce = fighter.Attack.AttackRepulseForce});
    fighter.Unit.SwitchAnim(UnitAnimType::Attack);

    using enum SpriteSheetParticleValue;
    constexpr Float3 inFront{-0.4f, 0.1f, -0.01f};
    SpriteSheetParticleSystem::CreateParticle(
        {.Id = isHuman ? HumenFighting : ZombieBitting, .Position = inFront, .Parent = fighter.Entity});
    if (isHuman)
        Commands().Create(AudioData{}, HumanPunch{});
    else
        Commands().Create(AudioData{}, ZombieBit{});
}

void Strike(const Fighter& fighter) {
    auto& [entity, unit, attack, action, follow, evaluate, at, cell] = fighter;
    // Until this has run down, Fight neither strikes nor goes after the target.
    action.AttackAnimTime = attack.AttackInterval();
    // Holds for one frame: OnUpdate clears it at the start of the next.
    action.IsAttack = true;
    attack.CurrentAttackTime = 0;
    attack.LastTarget = action.Target;

    const LinkWeaponData* link = TryGet<LinkWeaponData>(entity);
    // A link to something without WeaponData counts as bare hands.
    if (!link || !Has<WeaponData>(link->WeaponEntity)) return StrikeWithHands(fighter);
    const GunData* gun = TryGet<GunData>(link->WeaponEntity);
    // The gathered time is spent already, so with an empty gun the next try comes a whole interval
    // later.
    if (gun && gun->RemainBulletCount < 1) return;
    // No damage is dealt here; the weapon is only told that it is used.
    Commands().Add(link->WeaponEntity, UseWeapon{});
    unit.SwitchAnim(UnitAnimType::Attack);
}

void Fight(const Fighter& fighter, float distance, float dt) {
    AttackData& attack = fighter.Attack;
    StandStill(fighter); // a path that was asked for on the way may have arrived only now
    // Also gathers while the last blow's animation runs, so that the next can follow right after
    // it.
    attack.CurrentAttackTime += dt;
    if (fighter.Action.AttackAnimTime > 0) return;
    if (distance > attack.AttackDistance()) return StartWalking(fighter);
    // Blows are wasted on a target that can't be hurt, but without a better one it is struck all
    // the same.
    if (Has<LockHp>(fighter.Action.Target) && JudgeSwitchToNewTarget(fighter)) return;
    if (attack.CurrentAttackTime >= attack.AttackInterval()) Strike(fighter);
}

} // namespace

// Leads every unit with an AttackAction to its target and lets it strike there, again and again.
class AttackSystem final : public System {
    void OnUpdate() override;
};

void AttackSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    ForEach([](AttackAction& action) { action.IsAttack = false; }); // of the stunned and dead too
    ForEach(Without<Dead, Dizziness, ElectricShock>,
            [dt](Entity entity, UnitData& unit, AttackData& attack, AttackAction& action, PathFollow& follow,
                 const AttackEvaluate& evaluate, const Translation& at) {
                // Runs down while walking too, not only in a fight.
                action.AttackAnimTime -= dt;
                if (!IsTarget(action.Target, entity)) return GoIdle(entity);
                const LocalToWorld* target = TryGet<LocalToWorld>(action.Target);
                if (!target) {
                    // Whatever it attacks next is struck almost at once, even the same target
                    // again, which SetWantToAttack would not favour.
                    attack.CurrentAttackTime = attack.AttackInterval() - 0.01f;
                    return GoIdle(entity);
                }
                action.FocusTime += dt;
                action.RelativePosition = target->Value.Position() - at.Value;
                const auto* bounds = TryGet<BoundsData>(action.Target);
                const Float3 middle = target->Value.Position();
                // The unit walks to the near side of the bounds and measures its reach to their
                // nearest foot. Without bounds, both are the target's position.
                const Float3 prey = bounds ? bounds->NearSide(middle, at.Value) : middle;
                const Float3 nearest = bounds ? bounds->NearestFoot(prey, at.Value) : prey;

                Int2 cell = MapSystem::PathFindingGrid.GetXY(at.Value);
                MapSystem::PathFindingGrid.ValidateGridPosition(cell.X, cell.Y);
                const Fighter fighter{entity, unit, attack, action, follow, evaluate, at.Value, cell};
                // A new action always starts by walking, even next to its target. Approach can end
                // the walk in this same frame, and the first blow comes in the next at the
                // earliest.
                if (action.AttackStatus == AttackStatus::None) {
                    StartWalking(fighter);
                    // With an interval of 1 second, a new target starts at 0.99, so a first frame
                    // of 0.02 in Fight is enough.
                    attack.SetWantToAttack(action.Target);
                    action.ForceUpdatePathFinding =
                        MapSystem::PathFindingGrid.GetXY(follow.EndWorldPos) != action.Pos; // it leads elsewhere
                }
                if (action.AttackStatus == AttackStatus::MoveToTarget)
                    Approach(fighter, prey, nearest);
                else
                    Fight(fighter, Distance(nearest.Xy(), at.Value.Xy()), dt);
            });
    // Who strikes or closes in looks at the target; others on their way are left alone. The
    // stunned are not left out here, so they turn too.
    ForEach(Without<Dead>, [](Scale& scale, const AttackAction& action, const LocalToWorld& world) {
        if (action.AttackStatus != AttackStatus::AttackTarget && !action.IsClosingIn) return;
        if (const LocalToWorld* target = TryGet<LocalToWorld>(action.Target))
            MoveSystem::ComputeLookAt(scale.Value, target->Value.Position(), world.Value.Position());
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::AttackSystem)
