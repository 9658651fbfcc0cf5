/*
 * Turns a dead smoker into a cloud that hurts its enemies once a second. The table row, with the
 * player's statistic added, becomes SmokerData on the unit; at death its numbers pass to a new
 * area entity with PoisonArea. From then on the cloud works alone, striking whoever its
 * ResultEntityBuffer lists.
 */
#include "battle/ai/EvaluateSystem.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/RectArea.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Leaves a cloud of poison where it falls.
struct SmokerData {
    using Rare = void;
    int Atk = 0;     // a second, of the cloud
    float Time = 0;  // seconds that the cloud stays
    float Scale = 1; // its width; it is twice as deep
};
REFLECT(SmokerData, Atk, Time, Scale)

struct SmokerLogicVariable : UnitLogicVariable<SmokerData> {
    void AddComponent(World& world, Entity smoker) const override {
        SmokerData data = Value;
        // The bonus goes into a copy, as the table's Value is shared by all smokers of the row.
        // Its fraction is cut off: 10 with a statistic of 4.7 gives 14.
        data.Atk += Truncate<int>(LevelAttempt::Current().GetStatValue(StatType::ZombieLongRangeDamage));
        world.Add(smoker, data);
    }
};
REFLECT_DERIVED(SmokerLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct PoisonArea {
    float Atk;
    float NextAtkTime; // seconds until then
};

// The picture is scaled from its drawn width: a cloud 1.5 wide gets a scale of 0.5. As the area is
// twice as deep as wide, width is also half its depth.
void ShowCloud(Entity cloud, float width) {
    constexpr float drawnWidth = 3;
    const float size = width / drawnWidth;
    const Float3 around{0, -width, 0}; // the picture's foot is the near edge
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Smoker_dying,
                                               .Position = around,
                                               .Scale = {size, size, size},
                                               .Parent = cloud});
}

} // namespace

class SmokerSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(With<Dead>, [](Entity smoker, const SmokerData& data, const TeamId& team, const Translation& at) {
            // Without this the dead smoker would match again and leave another cloud every frame.
            Commands().Remove<SmokerData>(smoker);
            const Entity cloud = LeaveArea(at.Value, {data.Scale, 2 * data.Scale}, team, data.Time);
            // A wait of 0 lets the cloud strike at its first update.
            Commands().Add(cloud, PoisonArea{static_cast<float>(data.Atk), 0});
            ShowCloud(cloud, data.Scale);
        });
        ForEach([dt](Entity cloud, PoisonArea& poison, const TeamId& team, const Buffer<ResultEntityBuffer>& inside) {
            poison.NextAtkTime -= dt;
            if (poison.NextAtkTime > 0) return;
            // Set to 1 rather than raised by 1, so a long frame brings one strike and not several.
            poison.NextAtkTime = 1;
            for (const ResultEntityBuffer& near : inside) {
                // Things without a team are spared.
                const TeamId* other = TryGet<TeamId>(near.Value);
                if (other && EvaluateSystem::IsAgainst(other->Value, team.Value))
                    Commands().Append(near.Value, DamageEvent{.Attacker = cloud, .Damage = poison.Atk});
            }
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SmokerSystem)
