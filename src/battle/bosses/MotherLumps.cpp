/*
 * Lets lumps bear defenders and surround themselves with mud. Spread lays tiles ring by ring and
 * notes each in a buffer on its lump; Digest has the tiles bite zombies and sends the Mother
 * biomass for it. When a lump shrinks, DryUp uses that buffer to clear the tiles and starts a new
 * spread from the middle. Births travel as events, and the unit is made in their Action.
 */
#include "battle/bosses/Mother.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

// Stays on a lump as long as its mud is still growing. DryUp waits until it is gone.
struct OrganLumpExpand { // its mud grows, ring by ring
    using Rare = void;
    int MaxExpandRadius;
    int CurrentExpandRadius = 0; // of the next ring
    float CurrentWaitTime = 0;
};

// A defender for the Mother. When he falls, she feels it.
struct SpawnUnit {
    Entity ParentOrganEntity;
    float ReduceBodyStability;
    int SpawnId;
    Float3 SpawnTranslation;

    // Picks the defender and his price by the lump's level. A porter from level 2 costs 5 points
    // of stability when he falls, so twenty of them bring her from 100 to zero. Any level outside
    // 1 to 3 gives a stray who costs nothing.
    static SpawnUnit Of(const SproutData& lump, Float3 at) {
        constexpr int patient = 78, porter = 79, nightNurse = 80, stray = 62;
        switch (lump.Level) {
        case 1:
            return {lump.ParentOrganEntity, 1, patient, at};
        case 2:
            return {lump.ParentOrganEntity, 5, porter, at};
        case 3:
            return {lump.ParentOrganEntity, 1, nightNurse, at};
        default:
            return {lump.ParentOrganEntity, 0, stray, at};
        }
    }
    void Action() const {
        const Entity born = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, SpawnId, SpawnTranslation);
        // The parent is the one the lump itself belongs to, not the lump. FeelLosses sends the
        // loss there when he falls.
        World::Current().Add(born, ParentOrgan{ParentOrganEntity, ReduceBodyStability});
    }
};

// Mud needs a walkable cell without other mud, a node, another lump or a special mouth. Units,
// eyes and ordinary mouths do not hinder it.
bool IsFreeForMud(Entity lump, Int2 cell, Float3 place) {
    if (!MapSystem::PathFindingGrid.GetGridObject(cell).IsWalkable) return false;
    const auto isInTheWay = [lump](const QuadrantData& near) {
        // The lump does not stand in its own way, or ring 0 could not be laid beneath it.
        if (near.Entity == lump) return false;
        const auto* organ = TryGet<SproutData>(near.Entity);
        return Has<MeatMudData>(near.Entity) || Has<MotherNodeData>(near.Entity) ||
               (organ && (organ->OrganStyle == OrganStyle::Lump || organ->OrganStyle == OrganStyle::SpecialMouth));
    };
    const int key = QuadrantSystem::GetStandardPosHashMapKey(place);
    return std::ranges::none_of(QuadrantSystem::EntityNativeMultiHashMap[key], isInTheWay);
}

void LayMud(Entity lump, Entity mother, Int2 cell, Float3 size) {
    const auto& grid = MapSystem::PathFindingGrid;
    constexpr float underEverybody = 1;
    Float3 at = grid.GetWorldPosition(cell.X, cell.Y) + Float3{grid.CellSize / 2, 0, 0};
    if (!IsFreeForMud(lump, cell, at)) return;
    // Depth follows the height on the map, and one more puts the tile behind those who stand
    // there.
    at.Z = at.Y * Constant::YRatio + underEverybody;
    const Entity mud =
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MotherMeatBall_diffusion,
                                                   .Position = at,
                                                   .Scale = size,
                                                   .UseCustomLifeTime = true});
    Commands().Add(mud, TeamId{Constant::StaticTeamId});
    Commands().Add(mud, BoundsData{BoundsType::Box, 0, {}, {0.5f, 0}});
    Commands().Add(mud, Target{});
    // The tile knows its lump, to vanish with it, and the Mother, to feed her.
    Commands().Add(mud, MeatMudData{lump, mother, 0});
    Commands().Append(lump, LumpMeetMudUnit{mud});
}

void LayRing(Entity lump, Entity mother, Float3 around, int ring, Random& random) {
    const Int2 middle = MapSystem::PathFindingGrid.GetXY(around);
    for (int dx = -ring; dx <= ring; ++dx)
        for (int dy = -ring; dy <= ring; ++dy) {
            // Takes the cells whose rounded distance is the ring. The diagonal (1,1) is 1.41 away
            // and belongs to ring 1, which so has eight cells; (2,2) is 2.83 away and waits for
            // ring 3. Each cell falls into one ring only, so rings neither overlap nor leave gaps.
            if (std::lround(std::hypot(static_cast<float>(dx), static_cast<float>(dy))) != ring) continue;
            const float size = random.Float(1, 1.35f);
            // A negative width mirrors the picture.
            LayMud(lump, mother, {middle.X + dx, middle.Y + dy}, {random.Coin() ? size : -size, size, 1});
        }
}

} // namespace

// Lumps bear a defender now and then, and lie in mud that eats whoever stands in it.
class MotherLumpSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!IsMotherAwake(dt)) return;
        Bear(dt);
        Spread(dt);
        Digest(dt);
        DryUp();
    }

    void Bear(float dt) {
        constexpr int mostChildren = 24;
        // At the limit it returns before any timer moves. The lumps then go on from where they
        // stopped, and no births pile up meanwhile.
        if (World().Count(With<ParentOrgan>) >= mostChildren) return;
        ForEach(Without<DestroyTag, SproutGoToSleep>,
                [dt, this](OrganLumpData& lump, const SproutData& sprout, const Translation& at, Random& random) {
                    if (!IsDue(lump.CurrentWaitTime, dt, lump.ClodDown)) return;
                    m_Births.Add(SpawnUnit::Of(sprout, at.Value + Float3{random.Float(), random.Float(), 0}));
                });
    }

    void Spread(float dt) {
        ForEach(Without<DestroyTag>, [dt](Entity lump, OrganLumpExpand& expand, const SproutData& sprout,
                                          const Translation& at, Random& random) {
            constexpr float betweenRings = 1.5f;
            if (!IsDue(expand.CurrentWaitTime, dt, betweenRings)) return;
            LayRing(lump, sprout.ParentOrganEntity, at.Value, expand.CurrentExpandRadius++, random);
            // The counter already names the next ring here, so the greatest radius is still laid.
            // With a radius of 1, ring 0 comes after 1.5 seconds, ring 1 after 3, and then the
            // spread ends.
            if (expand.MaxExpandRadius < expand.CurrentExpandRadius) Commands().Remove<OrganLumpExpand>(lump);
        });
    }

    void Digest(float dt) {
        ForEach([dt](Entity mud, MeatMudData& data, const Translation& at, Random& random) {
            constexpr float betweenBites = 0.25f, gain = 0.01f;
            // Asked before the timer, so a tile whose lump is gone does not bite once more.
            if (!Has<OrganLumpData>(data.ParentOrganEntity)) return DestroyCommands().Destroy(mud);
            if (!IsDue(data.CurrentWaitTime, dt, betweenBites)) return;
            int bites = 0;
            const int key = QuadrantSystem::GetStandardPosHashMapKey(at.Value);
            for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key]) {
                const HPData* hp = TryGet<HPData>(near.Entity);
                if (near.TeamId != Constant::PlayerZombieTeamId || !hp) continue;
                // Between 5 and 10 percent of the original hit points, four times a second: a
                // full-grown zombie on one tile lasts about 2.5 to 5 seconds if nothing else
                // touches him.
                const float damage = random.Float(0.05f, 0.1f) * hp->Hp.OriginalValue;
                Commands().Append(near.Entity, DamageEvent{.Attacker = mud, .AttackerPos = at.Value, .Damage = damage});
                GiveForAWhile(near.Entity, SlowDown{mud, 1, {0.25f, 0}});
                ++bites;
            }
            // One zombie on one tile brings about 0.04 biomass per second. It takes 25 such pairs
            // to match the one point per second that Grow adds anyway.
            if (bites) Commands().Append(data.MotherEntity, MotherBiomassEvent{gain * static_cast<float>(bites)});
        });
    }

    void DryUp() {
        // A lump that is still spreading shrinks only afterwards, so that the new spread does not
        // cut into the running one.
        ForEach(Without<DestroyTag, OrganLumpExpand>,
                [](Entity lump, Buffer<LumpMeetMudUnit>& mud, const OrganLumpShrink& shrink) {
                    for (const LumpMeetMudUnit& tile : mud) DestroyCommands().Destroy(tile.MeetMudEntity);
                    // The tiles are being destroyed, so their entries must go as well, before the
                    // new spread adds its own.
                    mud.Clear();
                    Commands().Remove<OrganLumpShrink>(lump);
                    // Starts again at ring 0. With the radius of 1 that her sleep asks for, at
                    // most nine tiles come back.
                    Commands().Add(lump, OrganLumpExpand{shrink.Radius});
                });
    }

    EcsEvent<SpawnUnit> m_Births;
};

} // namespace Dusktide

SYSTEM(Dusktide::MotherLumpSystem)
