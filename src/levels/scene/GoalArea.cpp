/*
 * Keeps the count of each goal area up to date, every time the system runs. An entity carries a
 * GoalArea and a rule, and the rule decides whether arrivals add up or those present are counted
 * afresh. Whether the count suffices is left to GoalArea::IsReached. The authoring classes at the
 * end turn what is set in a scene into these components.
 */
#include "levels/scene/GoalArea.h"

#include "battle/combat/Dead.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/ComponentAuthoring.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

#include <cmath>

namespace Dusktide {
namespace {

// The area's entity is in the middle, so the box reaches half of Size each way.
template <class Visit> void ForEachInside(const GoalArea& area, Float3 middle, const Visit& visit) {
    QuadrantSystem::ForEachIn(middle.Xy() - area.Size / 2, middle.Xy() + area.Size / 2, visit);
}

// Serves every rule that has a UnitType and a TeamId; both must match.
template <class Rule> bool IsMeant(const Rule& rule, const QuadrantData& unit) {
    return unit.UnitType == rule.UnitType && unit.TeamId == rule.TeamId;
}

} // namespace

class GoalAreaSystem final : public System {
    void OnUpdate() override;
};

void GoalAreaSystem::OnUpdate() {
    ForEach([](GoalArea& area, const EscapeGoalArea& rule, const LocalToWorld& world) {
        ForEachInside(area, world.Value.Position(), [&](const QuadrantData& unit) {
            if (!IsMeant(rule, unit)) return;
            // This count adds up over time. Destroying the unit is what keeps it from being
            // counted again in a later frame.
            ++area.CurrentCount;
            DestroyCommands().Destroy(unit.Entity);
        });
    });
    ForEach([](GoalArea& area, const TargetEscapeGoalArea& rule, const LocalToWorld& world) {
        // A dead target, or one without a position, can't arrive. The target is measured directly
        // instead of through the quadrants, so it needn't be a unit.
        const Translation* target = Has<Dead>(rule.Target) ? nullptr : TryGet<Translation>(rule.Target);
        if (!target) return;
        const Float2 away = target->Value.Xy() - world.Value.Position().Xy();
        // The edge itself is outside: with a Size of 2, an offset of 0.99 counts and one of 1
        // doesn't.
        if (std::abs(away.X) >= area.Size.X / 2 || std::abs(away.Y) >= area.Size.Y / 2) return;
        ++area.CurrentCount;
        if (rule.NeedDestroy) DestroyCommands().Destroy(rule.Target);
    });
    ForEach([](GoalArea& area, const HasUnitGoalArea& rule, const LocalToWorld& world) {
        // Starts from zero each time, so the count falls when units leave. On an entity with a
        // second rule, this would wipe out what the loops above have added.
        area.CurrentCount = 0;
        ForEachInside(area, world.Value.Position(),
                      [&](const QuadrantData& unit) { area.CurrentCount += IsMeant(rule, unit); });
    });
}

// The same in a scene.
class GoalAreaAuthoring final : public ComponentAuthoring<GoalArea> {
public:
    // Unless the scene says otherwise, a single arrival in a square of two by two is enough.
    GoalAreaAuthoring() {
        Expression = Dusktide::Expression::GreaterOrEqual;
        RequireCount = 1;
        Size = {2, 2};
    }
};
REFLECT_DERIVED(GoalAreaAuthoring, Component, CurrentCount, Expression, RequireCount, Size)

class EscapeGoalAreaAuthoring final : public ComponentAuthoring<EscapeGoalArea> {};
REFLECT_DERIVED(EscapeGoalAreaAuthoring, Component, UnitType, TeamId)

class HasUnitGoalAreaAuthoring final : public ComponentAuthoring<HasUnitGoalArea> {};
REFLECT_DERIVED(HasUnitGoalAreaAuthoring, Component, UnitType, TeamId)

class TargetEscapeGoalAreaAuthoring final : public Component, public ConvertsToEntity {
public:
    Ref<Object> Target;
    bool NeedDestroy = true;

private:
    // A scene can only refer to an object, while the rule needs an entity, so the conversion looks
    // up the one made from Target.
    void Convert(Entity entity, World& world, const Conversion& conversion) override {
        world.Add(entity, TargetEscapeGoalArea{conversion.PrimaryEntity(Target.Get()), NeedDestroy});
    }
};
REFLECT_DERIVED(TargetEscapeGoalAreaAuthoring, Component, Target, NeedDestroy)

class TargetAuthoring final : public Component, public ConvertsToEntity {
    void Convert(Entity entity, World& world, const Conversion&) override { world.Add(entity, Target{}); }
};
REFLECT_DERIVED(TargetAuthoring, Component)

} // namespace Dusktide

SYSTEM(Dusktide::GoalAreaSystem)
