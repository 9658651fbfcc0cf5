/*
 * Moves a unit through a cycle of walking, resting and paying, with marker components and a stage
 * number as its memory. SetOut sends off whoever lacks the move marker, LieDownToRest makes it
 * rest when the way ends, and WakeUp takes the markers off so that SetOut finds it again. Produce
 * runs a second clock, which starts after a finished rest and goes on through later walks and
 * rests until a payment is due. The fourth payment leaves the stage at 5, and the next waking ends
 * the unit.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Wanders about, rests, wanders on, and pays energy four times; the last time with luck. Then it is spent.
struct EnergyNucleationData {
    using Rare = void;
    int MinMoveCell = 1;
    float PathFindingSuccessWaitTime = 1; // of a rest
    int DoubleSpeedWeight = 0, ThreeFourthsSpeedWeight = 0;
    float FirstAddWaitTime = 0, FirstAddEnergy = 0;
    float SecondAddWaitTime = 0, SecondAddEnergy = 0;
    float ThirdAddWaitTime = 0, ThirdAddEnergy = 0;
    float LastAddWaitTime = 0, LastAddEnergy = 0;
    int EnergyDoubleWeight = 0, GetStarDustWeight = 0; // in percent, of the last payment
    Int2 StarDustRange;

    float CurrentWaitingTime = 0;
    // Grows just while IsCanCheckProduceTime is set, and goes back to 0 with each payment.
    float CurrentWaitingProduceTime = 0;
    // 1 to 4 name the payment that comes next; 5 means that all are made.
    int ProduceStage = 1;
    bool IsCanCheckProduceTime = false; // it has rested since the last payment

    float GetAddWaitTime() const {
        return Stage(FirstAddWaitTime, SecondAddWaitTime, ThirdAddWaitTime, LastAddWaitTime);
    }
    float GetAddEnergy() const { return Stage(FirstAddEnergy, SecondAddEnergy, ThirdAddEnergy, LastAddEnergy); }

private:
    // A stage outside 2 to 4 gets the first value, and so does 5, after the last payment.
    float Stage(float first, float second, float third, float last) const {
        return ProduceStage == 2 ? second : ProduceStage == 3 ? third : ProduceStage == 4 ? last : first;
    }
};
// Lists the settings alone; the clocks, the stage and the flag are running state and stay out.
REFLECT(EnergyNucleationData, MinMoveCell, PathFindingSuccessWaitTime, DoubleSpeedWeight, ThreeFourthsSpeedWeight,
        FirstAddWaitTime, FirstAddEnergy, SecondAddWaitTime, SecondAddEnergy, ThirdAddWaitTime, ThirdAddEnergy,
        LastAddWaitTime, LastAddEnergy, EnergyDoubleWeight, GetStarDustWeight, StarDustRange)

struct EnergyNucleationLogicVariable : UnitLogicVariable<EnergyNucleationData> {};
REFLECT_DERIVED(EnergyNucleationLogicVariable, UnitLogicVariableBase, Value)

namespace {

// on its way, or at rest at the end of it
struct EnergyNucleationInitMoveState {
    using Rare = void;
};
struct EnergyNucleationWaitingState {
    using Rare = void;
}; // at rest

float DrawPace(const EnergyNucleationData& data, Random& random) {
    // The weights are percentages here. With 20 and 30, a draw below 20 doubles the speed, 20 to
    // 49 gives three quarters, and the rest keep the normal pace.
    const int draw = random.Int(0, 100);
    return draw < data.DoubleSpeedWeight ? 2 : draw < data.DoubleSpeedWeight + data.ThreeFourthsSpeedWeight ? 0.75f : 1;
}

} // namespace

class EnergyNucleationSystem final : public System {
    void OnUpdate() override {
        // Without a valid map no clock advances either, so neither rests nor payments come closer.
        if (!MapSystem::DataValid) return;
        const float dt = TimeSystem::DeltaTime();
        SetOut();
        LieDownToRest();
        WakeUp(dt);
        Produce(dt);
    }

    void SetOut() {
        ForEach(
            Without<Dead, EnergyNucleationInitMoveState>,
            [](Entity unit, SpeedData& speed, const EnergyNucleationData& data, const Translation& at, Random& random) {
                // Reckoned from the original value, so that the paces of several walks don't
                // multiply. An original speed of 2 becomes 4, 1.5 or 2.
                speed.BasicValue.CurrentValue = speed.BasicValue.OriginalValue * DrawPace(data, random);
                TakeFromPlanner(unit);
                WalkSomewhere(unit, at.Value, data.MinMoveCell, random);
                // Keeps SetOut from choosing a new way on the next update; WakeUp takes it off
                // again.
                Commands().Add(unit, EnergyNucleationInitMoveState{});
            });
    }

    // On the last steps of its way, or where a payment has stopped it, or where there is no way.
    void LieDownToRest() {
        ForEach(With<EnergyNucleationData, EnergyNucleationInitMoveState>, Without<Dead, Dizziness>,
                [](Entity unit, PathFollow& follow) {
                    // Either sign is enough: no path node, or following switched off, as Produce
                    // does when it pays. The Dizziness added below also keeps a resting unit out
                    // of this loop, so it isn't laid down twice.
                    if (follow.PathNodeIndex != -1 && follow.StartFollow) return;
                    follow.StartFollow = true;
                    Commands().Add(unit, Dizziness{-1, unit});
                    Commands().Add(unit, EnergyNucleationWaitingState{});
                });
    }

    void WakeUp(float dt) {
        ForEach(With<EnergyNucleationWaitingState>, Without<Dead>,
                [dt](Entity entity, EnergyNucleationData& data, UnitData& unit, HPData& hp) {
                    data.CurrentWaitingTime += dt;
                    if (data.CurrentWaitingTime < data.PathFindingSuccessWaitTime) return;
                    data.CurrentWaitingTime = 0;
                    // Set before Produce runs, so this update's time already counts towards the
                    // payment. With a rest of 1 second and a first wait of 10, the first payment
                    // comes about 11 seconds after it lay down.
                    data.IsCanCheckProduceTime = true;
                    Commands().Remove<EnergyNucleationWaitingState>(entity);
                    // This is what lets SetOut pick the unit up again.
                    Commands().Remove<EnergyNucleationInitMoveState>(entity);
                    Commands().Remove<Dizziness>(entity);
                    // Checked at the end of a rest and not on paying, so the unit still gets a
                    // rest after its fourth payment.
                    if (data.ProduceStage > 4) LieDown(entity, unit, hp);
                });
    }

    void Produce(float dt) {
        ForEach(Without<Dead>, [dt, this](Entity unit, PathFollow& follow, EnergyNucleationData& data,
                                          const Translation& at, Random& random) {
            if (data.IsCanCheckProduceTime) data.CurrentWaitingProduceTime += dt;
            if (data.CurrentWaitingProduceTime < data.GetAddWaitTime()) return;
            follow.StartFollow = false;
            SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Inspiration,
                                                       .Position = {-0.6f, 0.87f, -0.01f},
                                                       .Parent = unit,
                                                       .UseCustomLifeTime = true,
                                                       .LifeTime = 1.5f});
            // Must come before the stage is raised, as Pay reads from it both the amount and
            // whether luck applies.
            Pay(data, at.Value, random);
            data.CurrentWaitingProduceTime = 0;
            data.IsCanCheckProduceTime = false;
            ++data.ProduceStage;
        });
    }

    void Pay(const EnergyNucleationData& data, Float3 at, Random& random) {
        float energy = data.GetAddEnergy();
        if (data.ProduceStage == 4) {
            const int draw = random.Int(0, 100);
            // With weights of 30 and 20, a draw below 30 doubles the energy, and 30 to 49 gives
            // stardust instead: that branch returns early, so neither energy nor the payment event
            // follows. From 50 on the plain amount is paid.
            if (draw < data.EnergyDoubleWeight)
                energy *= 2;
            else if (draw < data.EnergyDoubleWeight + data.GetStarDustWeight)
                return m_Drops.Add(
                    {CurrencyType::Stardust, random.Int(data.StarDustRange.X, data.StarDustRange.Y), at});
        }
        UserDataModifySystem::GetCurrencyTypeParallelWriter(CurrencyType::Energy).Add(energy);
        m_Payments.Add({at});
    }

    EcsEvent<UserDataModifySystem::OnCurrencyDropEvent> m_Drops;
    EcsEvent<UserDataModifySystem::OnEnergyPaidEvent> m_Payments;
};

} // namespace Dusktide

SYSTEM(Dusktide::EnergyNucleationSystem)
