/*
 * Gives a timed sprint and a shorter or longer attack interval to the player's zombies around one
 * tap. The tap goes through the neighbours, Excite puts both buffs and a particle on each zombie,
 * and Give decides whether a buff may be written over the one already there. The skill itself
 * outlives the tap just until its mark has shot up.
 */
#include "battle/buffs/Buffs.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "engine/core/Format.h"
#include "skills/SkillLogic.h"
#include "tables/Constant.h"

namespace Dusktide {

struct FanaticPara final : CharacterSkillPara {
    float Radius = 0;
    FixValue SprintFixValue, AdjustAttackIntervalFixValue;
    float Duration = 0; // seconds

    std::vector<std::string> GetPara() const override {
        return {Format("{0}", Radius), Format("{0:F1}", SprintFixValue.Constant),
                Format("{0:P1}", AdjustAttackIntervalFixValue.Ratio), Format("{0:F1}", Duration)};
    }
};
REFLECT_DERIVED(FanaticPara, CharacterSkillPara, Radius, SprintFixValue, AdjustAttackIntervalFixValue, Duration)

// The horde around the tap runs and strikes faster.
class FanaticSkill final : public SkillLogic<FanaticPara> {
    float Radius() const override { return Para().Radius; }

    void OnPointerClick(Float2 at) override {
        World& world = World::Current();
        QuadrantSystem::VisitNear({at.X, at.Y, 0}, Radius(), [&](const QuadrantData& near) {
            // The team test alone isn't enough: the entity must also carry ZombieData.
            if (near.TeamId == Constant::PlayerZombieTeamId && world.Has<ZombieData>(near.Entity))
                Excite(world, near.Entity);
        });
        LeaveEffect(at);
        // This switches the collider off before the tween starts, so that a second tap can't give
        // the buffs again while the mark is still growing.
        OnSkillUse();
        Strike(at).OnComplete([this] { Dispose(); });
    }

    // A buff that lasts for life is part of what a zombie is: one that ends must not take its place.
    template <class Buff> static void Give(World& world, Entity zombie, const Buff& buff) {
        const Buff* had = world.TryGet<Buff>(zombie);
        // A Time of -1 with no creator, or with the zombie itself as creator, marks the lasting
        // kind. Buffs from Excite also name the zombie as creator, but carry Duration: with a
        // Duration of 8, the next cast finds 8 instead of -1 and starts the time afresh.
        const bool isBornWith = had && had->Time == -1 && (!had->Creator || had->Creator == zombie);
        if (!isBornWith) world.Add(zombie, buff);
    }

    void Excite(World& world, Entity zombie) const {
        Give(world, zombie, Sprint{zombie, Para().Duration, Para().SprintFixValue});
        Give(world, zombie, AdjustAttackInterval{zombie, Para().Duration, Para().AdjustAttackIntervalFixValue});
        // The particle gets the same Duration as the buffs, so that it shows how long they last.
        SpriteSheetParticleSystem::CreateParticle(world, {.Id = SpriteSheetParticleValue::ZombiePowerUp,
                                                          .Position = {0, -0.1f, 0.05f},
                                                          .Parent = zombie,
                                                          .UseCustomLifeTime = true,
                                                          .LifeTime = Para().Duration});
    }
};
REFLECT_DERIVED(FanaticSkill, SkillLogicBase)

} // namespace Dusktide
