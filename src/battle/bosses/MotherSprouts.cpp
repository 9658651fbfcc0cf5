#include "battle/bosses/Mother.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Conversion.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

struct SproutMove { // flies to where it will take root
    Entity ParentEntity;
    Float3 TargetPos;
};
struct SproutLifeCheck { // has taken root
    float CurrentLiveTime;
};

struct Look {
    SpriteSheetParticleValue Picture;
    float Depth; // who is drawn in front of whom
};
Look LookOf(const SproutData& organ) {
    using enum SpriteSheetParticleValue;
    const auto ofLevel = [&organ](SpriteSheetParticleValue first) {
        return static_cast<SpriteSheetParticleValue>(static_cast<int>(first) + std::clamp(organ.Level, 1, 3) - 1);
    };
    switch (organ.OrganStyle) {
    case OrganStyle::Lump:
        return {ofLevel(Mother_meatBall1), 0.01f};
    case OrganStyle::Eye:
        return {ofLevel(Mother_eye1), organ.Level == 3 ? 0.15f : 0.02f};
    case OrganStyle::Mouth:
        return {Mother_mouth1, 0.03f};
    case OrganStyle::SpecialMouth:
        return {Mother_mouth2, 0};
    case OrganStyle::Sprout:
        return {Mother_bud, 0};
    }
    return {Mother_bud, 0};
}

// What can be seen, found and broken.
template <class Changes> void TakeRoot(Changes& changes, Entity organ) {
    changes.Add(organ, BoundsData{BoundsType::Box, 0, {}, {0.5f, 0}});
    changes.Add(organ, Target{});
    changes.Add(organ, HPData{Value(1000)});
    changes.Add(organ, Buffer<DamageEvent>());
    changes.Add(organ, Buffer<LumpMeetMudUnit>());
}

// Eyes can't be hurt: they die with the lump that they belong to.
template <class Changes>
void Grow(Changes& changes, Entity organ, const SproutData& sprout, Float3 at, float betweenBirths) {
    const auto [picture, depth] = LookOf(sprout);
    auto look = SpriteSheetParticleSystem::GetParticleData(picture);
    look.LifeTime = -1;
    changes.Add(organ, look);
    changes.Add(organ, Translation{{at.X, at.Y, at.Y * Constant::YRatio + depth}});
    changes.Add(organ, sprout);
    switch (sprout.OrganStyle) {
    case OrganStyle::Lump: {
        constexpr int mud[] = {0, 1, 2, 4};
        changes.Add(organ, OrganLumpData{0, betweenBirths});
        changes.Add(organ, OrganLumpShrink{mud[std::clamp(sprout.Level, 0, 3)]});
        if (sprout.Level >= 3) Close(changes, organ);
        break;
    }
    case OrganStyle::Eye:
        changes.Add(organ, OrganEyeData{});
        if (sprout.Level < 3) changes.Add(organ, OrganEyeNormalAttack{0});
        if (sprout.Level > 1) changes.Add(organ, OrganEyeLaserAttack{0});
        if (sprout.Level > 2) changes.Add(organ, OrganEyeSeal{0});
        Close(changes, organ);
        break;
    case OrganStyle::Mouth:
        changes.Add(organ, OrganMouthData{0});
        break;
    case OrganStyle::SpecialMouth:
        changes.Add(organ, OrganSpecialMouthData{0});
        Close(changes, organ);
        break;
    case OrganStyle::Sprout:
        changes.Add(organ, SproutLifeCheck{0});
        break;
    }
}

// Free ground, and no organ beside it.
bool CanTakeRoot(Float3 place) {
    const int key = QuadrantSystem::GetStandardPosHashMapKey(place);
    for (int ring = 0; ring <= 1; ++ring)
        if (!QuadrantSystem::VisitRing(QuadrantSystem::EntityNativeMultiHashMap, key, ring,
                                       [](const QuadrantData& near) {
                                           return !Has<SproutData>(near.Entity) && !Has<MotherNodeData>(near.Entity);
                                       }))
            return false;
    return true;
}

Entity MudAt(Float3 place) {
    const int key = QuadrantSystem::GetStandardPosHashMapKey(place);
    for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key])
        if (Has<MeatMudData>(near.Entity)) return near.Entity;
    return {};
}

} // namespace

void PlaceOrgan(World& world, Entity entity, Entity parent, OrganStyle style, int level, Float3 at) {
    constexpr float betweenBirths = 5;
    const bool canGrow = level == 1 && (style == OrganStyle::Lump || style == OrganStyle::Eye);
    SpriteSheetParticleSystem::AddParticle(world, {.Id = SpriteSheetParticleValue::Mother_bud}, entity);
    world.Add(entity, TeamId{Constant::HumanTeamId});
    TakeRoot(world, entity);
    Grow(world, entity, {parent, level, style == OrganStyle::Mouth ? 2 : 3, style, canGrow, 0}, at, betweenBirths);
}

// An organ that stands in her arena from the start.
class SproutAuthoring final : public Component, public ConvertsToEntity {
public:
    Ref<Object> ParentOrgan; // the Mother, or for an eye its lump
    Dusktide::OrganStyle OrganStyle{};
    int Level = 1;
    std::string SubGoalId; // whose target it is

protected:
    void OnCreate() override { Owner().GetOrAdd<ConversionMarker>(); }

private:
    void Convert(Entity organ, World& world, const Conversion& conversion) override {
        Entity parent = conversion.PrimaryEntity(ParentOrgan.Get());
        // What comes later finds her as she is, no longer as the scene made her.
        if (const auto mothers = world.Entities(With<Mother>); !parent && !mothers.empty()) parent = mothers.front();
        PlaceOrgan(world, organ, parent, OrganStyle, Level, Owner().WorldPosition());
        if (!SubGoalId.empty()) JoinsGoal.Raise(SubGoalId, organ);
    }
};
REFLECT_DERIVED(SproutAuthoring, Component, ParentOrgan, OrganStyle, Level, SubGoalId)

// How new organs come to be: spat out, rooted, grown, better ones bought, and those that slept awake again.
class MotherSproutSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!IsMotherAwake(dt)) return;
        Spit(dt);
        Fly(dt);
        TakeShape(dt);
        GrowUp(dt);
        WakeUp(dt);
    }

    // However long nobody minds her, there must be a way back.
    void Spit(float dt) {
        constexpr int mostOrgans = 10;
        if (World().Count(With<SproutData>) >= mostOrgans) return;
        ForEach(Without<DestroyTag>, [dt](OrganSpecialMouthData& mouth, const SproutData& sprout, const TeamId& team,
                                          const Translation& at, Random& random) {
            constexpr float coolDown = 25;
            if (!Exists(sprout.ParentOrganEntity) || Has<Dead>(sprout.ParentOrganEntity)) return;
            if (!IsDue(mouth.CurrentTime, dt, coolDown)) return;
            const auto& grid = MapSystem::PathFindingGrid;
            const Int2 from = grid.GetXY(at.Value);
            for (int tries = 0, spat = 0; tries < 60 && spat < 3; ++tries) {
                const int dx = random.Coin() ? random.Int(-7, -2) : random.Int(2, 10);
                const int dy = random.Coin() ? random.Int(-18, -10) : random.Int(-10, -2);
                const Int2 cell{from.X + dx, from.Y + dy};
                const Float3 place = grid.GetWorldPosition(cell.X, cell.Y) + Float3{grid.CellSize / 2, 0, 0};
                if (!grid.GetGridObject(cell).IsWalkable || !CanTakeRoot(place)) continue;
                const Entity bud = SpriteSheetParticleSystem::CreateParticle(
                    {.Id = SpriteSheetParticleValue::Mother_bud1, .Position = at.Value, .UseCustomLifeTime = true});
                Commands().Add(bud, team);
                Commands().Add(bud, SproutMove{sprout.ParentOrganEntity, place});
                ++spat;
            }
        });
    }

    void Fly(float dt) {
        ForEach(Without<DestroyTag>, [dt](Entity bud, const SproutMove& flight, Translation& at) {
            constexpr float speed = 5, worth = 10;
            if (!FlyTo(at.Value, flight.TargetPos, speed * dt)) return;
            Commands().Remove<SproutMove>(bud);
            TakeRoot(Commands(), bud);
            Commands().Add(bud, SetTeamId{Constant::HumanTeamId});
            Grow(Commands(), bud, {flight.ParentEntity, 0, 0, OrganStyle::Sprout, false, worth}, at.Value, 0);
        });
    }

    // Whoever breaks it before that has saved himself an organ. In mud it becomes an eye or a mouth.
    void TakeShape(float dt) {
        ForEach(Without<DestroyTag>, [dt](Entity bud, SproutLifeCheck& life, const SproutData& sprout,
                                          const Translation& at, Random& random) {
            constexpr float youth = 5, betweenBirths = 15, worth = 25;
            if (!IsDue(life.CurrentLiveTime, dt, youth)) return;
            Commands().Remove<SproutLifeCheck>(bud);
            const Entity mud = MudAt(at.Value), mother = sprout.ParentOrganEntity;
            SproutData grown{mother, 1, 3, OrganStyle::Lump, true, worth};
            if (mud && random.Coin())
                grown = {mother, 1, 2, OrganStyle::Mouth, false, 0};
            else if (mud)
                grown = {Get<MeatMudData>(mud).ParentOrganEntity, 1, 3, OrganStyle::Eye, true, 0};
            Grow(Commands(), bud, grown, at.Value, betweenBirths);
        });
    }

    void GrowUp(float dt) {
        ForEach(Without<DestroyTag>,
                [dt](Entity organ, CanUpgradeSign& sign, const SproutData& sprout, const Translation& at) {
                    constexpr float growth = 7, betweenBirths = 15;
                    if (!IsDue(sign.CurrentWaitTime, dt, growth)) return;
                    Commands().Remove<CanUpgradeSign>(organ);
                    SproutData grown = sprout;
                    ++grown.Level;
                    grown.IsCanUpgrade = false;
                    grown.ReduceBodyStability = 0;
                    Grow(Commands(), organ, grown, at.Value, betweenBirths);
                });
    }

    void WakeUp(float dt) {
        ForEach(Without<DestroyTag>, [dt](Entity organ, SproutGoToSleep& sleep, const SproutData& sprout) {
            constexpr float asleep = 7;
            if (!IsDue(sleep.CurrentWaitWakeUpTime, dt, asleep)) return;
            Commands().Remove<SproutGoToSleep>(organ);
            if (sprout.OrganStyle != OrganStyle::Lump || sprout.Level < 2) return;
            Commands().Add(organ, OrganLumpShrink{sprout.Level == 2 ? 2 : 4});
            if (sprout.Level > 2) Close(Commands(), organ);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::MotherSproutSystem)
