/*
 * Handles mud in three loops. A living mudman that attacks slows its target and shows mud on it. A
 * dead one leaves an area entity and hands it the blinding values as a MudArea, because its own
 * component is removed at that moment. The third loop finds the area with its buffer of entities
 * and blinds those whose team is against the area's, once.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/RectArea.h"
#include "battle/units/UnitLogic.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Clogs whom it hits, so that he strikes and shoots more slowly. Its death blinds everybody around.
struct ZombieMudData {
    using Rare = void;
    float IncreaseAttackInterval = 0;           // seconds, on top of half of the victim's own interval
    float IncreaseAttackIntervalEffectTime = 0; // seconds
    Float2 Range;                               // of the mud that it leaves
    float BlindingTime = 0;                     // seconds
    float MissProbability = 0;
};
REFLECT(ZombieMudData, IncreaseAttackInterval, IncreaseAttackIntervalEffectTime, Range, BlindingTime, MissProbability)

struct ZombieMudLogicVariable : UnitLogicVariable<ZombieMudData> {};
REFLECT_DERIVED(ZombieMudLogicVariable, UnitLogicVariableBase, Value)

namespace {

// Carries the values over from the dead mudman to its area. Taking it off again is what keeps the
// blinding to a single time.
struct MudArea { // the blinding that is still to come
    float MissProbability;
    float Time;
};

void ShowMud(Entity on, float size, float seconds) {
    const float ground = 1; // the picture lies that much higher
    // The shift grows with the picture: size 0.35 moves it 0.35 down, size 1 a whole unit.
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MudDying,
                                               .Position = {0, -ground * size, 0.01f},
                                               .Scale = {size, size, size},
                                               .Parent = on,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

} // namespace

class ZombieMudSystem final : public System {
    void OnUpdate() override {
        ForEach(Without<Dead>, [](Entity mudman, const ZombieMudData& data, const AttackAction& action) {
            if (!action.IsAttack) return;
            const float seconds = data.IncreaseAttackIntervalEffectTime;
            Commands().Add(action.Target, AdjustAttackInterval{mudman, seconds, {1, data.IncreaseAttackInterval}});
            ShowMud(action.Target, 0.35f, 1);
        });
        ForEach(With<Dead>, [](Entity mudman, const ZombieMudData& data, const TeamId& team, const Translation& at) {
            // One value for both, so that the area and its picture are given the same time.
            constexpr float seconds = 1;
            // Without this the dead unit would match again in the next frame and leave another
            // area. Its data is still read below, so the removal must not take effect before the
            // body ends.
            Commands().Remove<ZombieMudData>(mudman);
            const Entity mud = LeaveArea(at.Value, data.Range, team, seconds);
            Commands().Add(mud, MudArea{data.MissProbability, data.BlindingTime});
            ShowMud(mud, 1, seconds);
        });
        ForEach([](Entity mud, const MudArea& area, const TeamId& team, const Buffer<ResultEntityBuffer>& inside) {
            // The buffer is read at the first match and not again, so whoever enters the area
            // later isn't blinded by it.
            Commands().Remove<MudArea>(mud);
            for (const ResultEntityBuffer& near : inside) {
                const TeamId* other = TryGet<TeamId>(near.Value);
                // Entities without a team are passed over, as are those that the area's team isn't
                // against.
                if (other && EvaluateSystem::IsAgainst(other->Value, team.Value))
                    GiveForAWhile(near.Value, Blinding{mud, area.Time, area.MissProbability});
            }
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ZombieMudSystem)
