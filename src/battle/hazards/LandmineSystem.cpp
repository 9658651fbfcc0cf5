/*
 * Sets off mines and grenades in two stages. A mine that finds somebody it minds within its radius
 * is tagged with LandmineBoom, and tagged mines then deal their damage, show a blast and are
 * destroyed. A grenade only counts its time down and then becomes a mine with the tag already on
 * it, so both kinds share one blast. Minds decides who sets a mine off and also who is hurt by it.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/Landmine.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

// With FriendlyDamage even the creator's team mates count and only the creator himself doesn't;
// without it, everybody of the mine's own team is left out. MinePrevention exempts a unit in both
// cases.
bool Minds(const Landmine& mine, int team, const QuadrantData& other) {
    const bool isFoe = mine.FriendlyDamage ? other.Entity != mine.Creator : other.TeamId != team;
    return isFoe && !Has<MinePrevention>(other.Entity);
}

} // namespace

class LandmineSystem final : public System {
    void OnUpdate() override {
        ForEach(With<AttackData>, Without<LandmineBoom>,
                [](Entity entity, const Landmine& mine, const TeamId& team, const Translation& at) {
                    QuadrantSystem::VisitNear(at.Value, mine.Radius, [&](const QuadrantData& near) {
                        const bool stepsOnIt = Minds(mine, team.Value, near);
                        if (stepsOnIt) Commands().Add(entity, LandmineBoom{});
                        // One victim is enough, so the search ends there and the tag is added
                        // once.
                        return !stepsOnIt;
                    });
                });
        ForEach(With<LandmineBoom>, [](Entity entity, const Landmine& mine, const AttackData& attack,
                                       const TeamId& team, const Translation& at, Random& random) {
            using enum SpriteSheetParticleValue;
            constexpr SpriteSheetParticleValue blasts[] = {Boming1, Boming2, Boming3};
            const DamageEvent blast{
                .Attacker = entity, .AttackerPos = at.Value, .Damage = static_cast<float>(attack.Atk())};
            QuadrantSystem::VisitNear(at.Value, mine.Radius, [&](const QuadrantData& near) {
                // Asks Minds again, so whoever can't set the mine off isn't hurt when another
                // does. The static team is never damaged.
                if (near.TeamId != Constant::StaticTeamId && Minds(mine, team.Value, near))
                    Commands().Append(near.Entity, blast);
            });
            DestroyCommands().Destroy(entity);
            // The picture grows with the square root of the radius and never below its normal
            // size: a Radius of 4 gives 2, one of 0.25 gives 1.
            const float size = std::sqrt(std::max(mine.Radius, 1.0f));
            SpriteSheetParticleSystem::CreateParticle({.Id = blasts[random.Int(0, 3)],
                                                       .Position = at.Value + Float3{0, -0.5f * size, -0.5f},
                                                       .Scale = {size, size, 1}});
        });
    }
};

class GrenadeSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach(With<TeamId, AttackData, Translation>, [dt](Entity entity, Grenade& grenade) {
            // Time that has run out means that the grenade went off already, so it isn't tagged
            // twice. One that is made with a LeadTime of 0 therefore never goes off.
            if (grenade.LeadTime <= 0) return;
            grenade.LeadTime -= dt;
            if (grenade.LeadTime > 0) return;
            // The mine and its tag come together, so the blast doesn't wait for somebody to step
            // close.
            Commands().Add(entity, Landmine{grenade.Creator, false, grenade.Radius});
            Commands().Add(entity, LandmineBoom{});
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::LandmineSystem)
SYSTEM(Dusktide::GrenadeSystem)
