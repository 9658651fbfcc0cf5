/*
 * Moves a unit by tunnels and lets it jump at its target. MoleSystem draws a tunnel for each new
 * mole, then runs Leap, Dig, Scratch and Rest in every frame with valid map data. MoleMoveState
 * stands for a tunnel from the first fading until the mole surfaces, MoleSpecialAtkState for the
 * blows after a leap, and Leap starts only when neither is there. Timers and the number of blows
 * left are kept in MoleData; the tunnel itself only sets a speed and measures how far the unit has
 * come.
 */
#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

struct MoleRange {
    float MinValue = 0, MaxValue = 0;
    float Draw(Random& random) const { return random.Float(MinValue, MaxValue); }
};
REFLECT(MoleRange, MinValue, MaxValue)

// Never takes a step above the ground: it burrows on, where nothing hurts it, and leaps out under its victim.
struct MoleData {
    using Rare = void;
    MoleRange MoveRange;         // length of a tunnel
    MoleRange MoveNeedTimeRange; // seconds for it
    MoleRange MoveIntervalRange; // seconds above the ground in between
    int CheckRadius = 0;         // of a leap
    // Rest refills the blows from this, but with one at most. Zero or less means that no leap
    // comes back once the first blows are used up.
    int SpecialAtkNumberOfTimes = 1;
    float SlowDownProportion = 0;
    float SlowDownContinueTime = 0;              // seconds
    float SpecialAtkColdDown = 1;                // seconds until it may leap again
    // Can be set in the table, unlike the three fields below, so the first leap may bring more
    // blows than later ones.
    int CurrentSpecialAtkNumberOfTimes = 0;      // blows that its next leap brings
    // A factor on the frame's time and not an addition to it: 1 changes nothing, and with 2 a
    // SpecialAtkColdDown of 6 is over after 3 seconds of fighting.
    float ColdDownRestoreSpeedAddProportion = 1; // how much sooner while it fights

    float CurrentTime = 0;     // above the ground
    float MoveInterval = 0;    // drawn
    float CurrentWaitTime = 0; // towards the next leap
};
REFLECT(MoleData, MoveRange, MoveNeedTimeRange, MoveIntervalRange, CheckRadius, SpecialAtkNumberOfTimes,
        SlowDownProportion, SlowDownContinueTime, SpecialAtkColdDown, CurrentSpecialAtkNumberOfTimes,
        ColdDownRestoreSpeedAddProportion)

struct MoleLogicVariable : UnitLogicVariable<MoleData> {};
REFLECT_DERIVED(MoleLogicVariable, UnitLogicVariableBase, Value)

namespace {

// Marks that the first tunnel has been drawn. Leap, Rest and the pause in Dig ask for it, so they
// don't touch a mole that isn't set up.
struct MoleInitState {
    using Rare = void;
};
struct MoleSpecialAtkState {
    using Rare = void;
};                     // it has leapt
// Has two phases, told apart by IsUnder: first the mole fades on the spot, then it travels unseen.
struct MoleMoveState { // it is below the ground, or on its way there
    using Rare = void;
    // Worked out in Burrow but not used until GoUnder, so the mole doesn't slide along while it
    // fades.
    float Speed;
    float EscapeMaxValue; // how far it goes
    Float3 OldPos;
    float CurrentBurrowTime = 0;
    bool IsUnder = false;
    float CurrentAccumulateMove = 0;
    // Not set before GoUnder, and destroyed in ComeUp.
    Entity Mound;
};

Entity ShowMole(SpriteSheetParticleValue effect, Float3 at, Entity parent = {}) {
    return SpriteSheetParticleSystem::CreateParticle({.Id = effect, .Position = at, .Parent = parent});
}
constexpr Float3 BehindMole{0, 0, 1};

// Draws the whole tunnel beforehand, and with it the pause that follows. Nothing is hidden or
// locked yet; Dig does that once the fading is over.
void Burrow(Entity mole, MoleData& data, Float3 at, Random& random) {
    constexpr float leastSeconds = 0.01f;
    const float length = data.MoveRange.Draw(random);
    // Keeps the division below from failing if the range allows zero seconds. A length of 6 in 2
    // seconds gives a speed of 3.
    const float seconds = std::max(data.MoveNeedTimeRange.Draw(random), leastSeconds);
    data.MoveInterval = data.MoveIntervalRange.Draw(random);
    Commands().Add(mole, MoleMoveState{length / seconds, length, at});
    ShowMole(SpriteSheetParticleValue::Mole_burrow, at + BehindMole);
}

// ComeUp has to undo whatever is done here. Only CurrentValue of the speed is changed;
// OriginalValue stays as it was, and that is the one a mix adds up.
void GoUnder(Entity mole, MoleMoveState& move, SpeedData& speed, SpriteColor& color) {
    color.Value = {0, 0, 0, 0};
    speed.BasicValue.CurrentValue = move.Speed;
    move.IsUnder = true;
    move.Mound = ShowMole(SpriteSheetParticleValue::Mole_mound, {}, mole);
    // LockHp and the missing force buffer each make CanBeDragged in Mix.cpp refuse the mole, so a
    // mix can't pull it while it is below.
    Commands().Add(mole, LockHp{});
    Commands().Remove<Buffer<ForceBuffer>>(mole);
}

void ComeUp(Entity mole, const MoleMoveState& move, Float3 at, SpeedData& speed, SpriteColor& color) {
    color.Value = {1, 1, 1, 1};
    speed.BasicValue.CurrentValue = 0;
    ShowMole(SpriteSheetParticleValue::Mole_drillOut, at + BehindMole);
    Commands().Destroy(move.Mound);
    Commands().Remove<LockHp>(mole);
    Commands().Remove<MoleMoveState>(mole);
    // A new, empty buffer: forces from before the tunnel don't come back.
    Commands().Add(mole, Buffer<ForceBuffer>());
}

} // namespace

class MoleSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        ForEach(Without<Dead, MoleInitState>,
                [](Entity mole, MoleData& data, SpeedData& speed, const Translation& at, Random& random) {
                    // Above the ground its speed is zero, here and after ComeUp. Without this it
                    // would walk while it fades into its first tunnel.
                    speed.BasicValue.CurrentValue = 0;
                    Commands().Add(mole, MoleInitState{});
                    Burrow(mole, data, at.Value, random);
                });
        Leap();
        Dig(dt);
        Scratch();
        Rest(dt);
    }

    void Dig(float dt) {
        // The pause between tunnels. It doesn't count while the mole has MoleMoveState, and so
        // begins when it surfaces.
        ForEach(With<MoleInitState>, WithAny<IdleAction, AttackAction, ObeyAction>,
                Without<Dead, Dizziness, MoleMoveState>,
                [dt](Entity mole, MoleData& data, const Translation& at, const AttackAction* action, Random& random) {
                    data.CurrentTime += dt;
                    if (data.CurrentTime <= data.MoveInterval) return;
                    // Reset before it is known whether it burrows. A mole that is idle when a
                    // pause of 2 seconds ends waits another 2 and doesn't try again in the next
                    // frame.
                    data.CurrentTime = 0;
                    // With an attack it must still be on its way to the target; without one it
                    // needs an order to obey. An idle mole stays where it is.
                    if (action ? action->AttackStatus == AttackStatus::MoveToTarget : Has<ObeyAction>(mole))
                        Burrow(mole, data, at.Value, random);
                });
        ForEach(WithAny<AttackAction, ObeyAction>, Without<Dead, Dizziness>,
                [dt](Entity mole, MoleMoveState& move, SpeedData& speed, SpriteColor& color, const AttackAction* action,
                     const Translation& at) {
                    constexpr float secondsToGoDown = 0.6f;
                    if (!move.IsUnder) {
                        move.CurrentBurrowTime += dt;
                        // Falls from 1 to 0 in 0.6 seconds, so it is 0.5 after 0.3 seconds. A long
                        // frame may push it below zero, but GoUnder then sets the colour to zero.
                        const float left = 1 - move.CurrentBurrowTime / secondsToGoDown;
                        color.Value = {left, left, left, left};
                        if (left <= 0) GoUnder(mole, move, speed, color);
                        return;
                    }
                    // Adds up the way really travelled and not the distance from the start, so
                    // detours use up the tunnel too.
                    move.CurrentAccumulateMove += Distance(at.Value, move.OldPos);
                    move.OldPos = at.Value;
                    const bool isThere = action && action->AttackStatus == AttackStatus::AttackTarget;
                    // Checked once a frame, so it may go a little too far: with 0.3 a frame, a
                    // length of 5 ends at 5.1. Reaching the victim ends the tunnel early.
                    if (isThere || move.CurrentAccumulateMove >= move.EscapeMaxValue)
                        ComeUp(mole, move, at.Value, speed, color);
                });
    }

    // Through walls too, and in front of the victim, so that both are seen.
    void Leap() {
        ForEach(With<MoleInitState>, Without<Dead, Dizziness, MoleSpecialAtkState, MoleMoveState>,
                [](Entity mole, MoleData& data, const AttackAction& action, Translation& at) {
                    if (action.AttackStatus != AttackStatus::MoveToTarget) return;
                    // The target may have gone since it was chosen, and then there is no leap and
                    // no blow is spent.
                    const LocalToWorld* target = TryGet<LocalToWorld>(action.Target);
                    if (!target || data.CurrentSpecialAtkNumberOfTimes <= 0) return;
                    const Float3 to = target->Value.Position();
                    if (Distance(at.Value, to) > static_cast<float>(data.CheckRadius)) return;
                    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
                    const bool isInWall = !grid.GetGridObject(grid.GetXY(to)).IsPassable();
                    // Only for targets with UnitData. One without it can be leapt at even if its
                    // cell can't be walked on.
                    if (isInWall && Has<UnitData>(action.Target)) return; // whom a script leads through it, but no mole
                    // Both effects come before the position changes, as this one needs the place
                    // the mole leaves.
                    ShowMole(SpriteSheetParticleValue::Mole_burrow, at.Value + BehindMole);
                    ShowMole(SpriteSheetParticleValue::Mole_drillOut, to + BehindMole);
                    // A little below the victim, but kept in the victim's cell. Otherwise a victim
                    // at the lower edge would put the mole into the next cell, which may be a
                    // wall.
                    at.Value = grid.MakePosInCell(to - Float3{0, 0.1f, 0}, grid.GetXY(to));
                    data.CurrentTime = 0; // it has no need to burrow on
                    Commands().Add(mole, MoleSpecialAtkState{});
                });
    }

    // A blow in each frame until none is left.
    void Scratch() {
        ForEach(
            With<MoleSpecialAtkState>, Without<Dead>,
            [](Entity mole, MoleData& data, AttackData& attack, const AttackAction& action) {
                attack.CurrentAttackTime = 0;
                // Tested before a blow, so the state lasts one frame longer than the blows: with 3
                // left it strikes in three frames and is released in the fourth.
                if (data.CurrentSpecialAtkNumberOfTimes <= 0) return Commands().Remove<MoleSpecialAtkState>(mole);
                // Counted before the target is looked up. Blows at a victim that has gone are
                // lost, and the state still comes to an end.
                --data.CurrentSpecialAtkNumberOfTimes;
                const LocalToWorld* target = TryGet<LocalToWorld>(action.Target);
                if (!target) return;
                Commands().Append(action.Target, DamageEvent{.Attacker = mole,
                                                             .AttackerPos = target->Value.Position(),
                                                             .Damage = static_cast<float>(attack.Atk())});
                Commands().Add(action.Target, SlowDown{mole, data.SlowDownContinueTime, {data.SlowDownProportion, 0}});
                ShowMole(SpriteSheetParticleValue::Mole_scratch, {}, action.Target);
            });
    }

    // Only one blow comes back, so its first leap is its worst.
    void Rest(float dt) {
        ForEach(With<MoleInitState>, Without<Dead>, [dt](MoleData& data, const AttackAction& action) {
            // The wait doesn't begin while blows are left, so a mole that hasn't used its leap
            // gathers nothing towards another one.
            if (data.CurrentSpecialAtkNumberOfTimes > 0) return;
            const bool isFighting = action.AttackStatus == AttackStatus::AttackTarget;
            data.CurrentWaitTime += isFighting ? dt * data.ColdDownRestoreSpeedAddProportion : dt;
            if (data.CurrentWaitTime < data.SpecialAtkColdDown) return;
            data.CurrentWaitTime = 0;
            data.CurrentSpecialAtkNumberOfTimes = std::min(1, data.SpecialAtkNumberOfTimes);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::MoleSystem)
