/*
 * A skill in two taps that moves some of the player's zombies to another spot. The first tap picks
 * and stuns them, and the second puts a StartDeliveryData on each, if the spot is allowed. From
 * then on DeliverySystem alone fades them out, sets them down and wakes them, so the journey
 * doesn't need the skill object any longer. Zombies still listed when the skill is disabled are
 * woken on the spot.
 */
#include "battle/ai/PlanActionSystem.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "skills/SkillLogic.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

struct DeliveryPara final : CharacterSkillPara {
    float Radius = 0, MaxRadius = 0; // around the first tap: who is taken, and how far
    int DeliveryNumber = 0;
    float WaitSelectTargetPosTime = 0; // seconds for the second tap
    float TargetPosRadius = 0;         // only for the texts: how near to the second tap they appear
    float DeliveryTime = 0;            // seconds on the way

    std::vector<std::string> GetPara() const override {
        return {Format("{0:F1}", Radius),          Format("{0:F1}", MaxRadius),
                std::to_string(DeliveryNumber),    Format("{0:F1}", WaitSelectTargetPosTime),
                Format("{0:F1}", TargetPosRadius), Format("{0:F1}", DeliveryTime)};
    }
};
REFLECT_DERIVED(DeliveryPara, CharacterSkillPara, Radius, MaxRadius, DeliveryNumber, WaitSelectTargetPosTime,
                TargetPosRadius, DeliveryTime)

namespace {

// An order carried by each zombie on its way. DeliverySystem works on those that have one and
// removes it on arrival.
struct StartDeliveryData {
    float DeliveryTime, CurrentTime;
    Float3 EndPoint;
    float Alpha; // lurkers stay faint
};

// Undoes the stun from LockElite and lets the zombie choose what to do next. Both ends use it: an
// arrival, and a skill that is over before its zombies have left.
void GoOn(Entity zombie) {
    Commands().Remove<Dizziness>(zombie);
    PlanActionSystem::NextAction<AttackAction, IdleAction>(zombie);
}

} // namespace

// The first tap takes a few of the horde, the second one says where they appear. Meanwhile they stand still.
class DeliverySkill final : public SkillLogic<DeliveryPara> {
public:
    Ref<Image> SkillIUseRange; // how far they can go

private:
    float Radius() const override { return Para().Radius; }

    void OnPointerClick(Float2 at) override {
        if (StartPoint) {
            // A second tap too far off or on ground that can't be walked on moves nobody, yet it
            // spends the skill like a good one.
            if (CheckEndPosCanMove(at)) DeliveryElite(at);
            return Finish();
        }
        StartPoint = at;
        LockElite(at);
        // Finding nobody costs the cool-down too.
        if (EliteEntities.empty()) return Finish();
        Strike(at);
        Hint = "[Skill.AimAway]";
        SkillIUseRange->Owner().Parent()->SetActive(true);
        SetRadius(*SkillIUseRange, Para().MaxRadius);
    }

    void OnUpdate() override {
        SkillLogic::OnUpdate();
        // The clock starts with the first tap; until then the armed skill may wait without limit.
        if (!StartPoint) return;
        CurrentTime += TimeSystem::DeltaTime();
        if (CurrentTime >= Para().WaitSelectTargetPosTime) Finish();
    }

    // Whoever hasn't left goes on with his life, however this ends.
    void OnDisable() override {
        for (const Entity zombie : EliteEntities)
            if (Exists(zombie)) GoOn(zombie);
        EliteEntities.clear();
    }

    void Finish() {
        OnSkillUse();
        Dispose();
    }

    // The nearest. Who is stunned already may be rooted to the spot, and who can't be hurt is below the ground.
    void LockElite(Float2 center) {
        World& world = World::Current();
        QuadrantSystem::VisitNear({center.X, center.Y, 0}, Radius(), [&](const QuadrantData& near) {
            // With a DeliveryNumber of 3 the first three that fit are taken, and a further call
            // returns before it adds anybody.
            if (std::ssize(EliteEntities) >= Para().DeliveryNumber) return false;
            const bool isFree = world.Has<AttackData>(near.Entity) && !world.Has<Dizziness>(near.Entity) &&
                                !world.Has<LockHp>(near.Entity);
            if (near.TeamId == Constant::PlayerZombieTeamId && isFree) EliteEntities.push_back(near.Entity);
            return true;
        });
        // Stunning waits until the search is over, because the search itself passes over whoever
        // is stunned. The mark on each zombie lasts as long as the player has for the second tap.
        for (const Entity zombie : EliteEntities) {
            world.Add(zombie, Dizziness{-1, zombie});
            SpriteSheetParticleSystem::CreateParticle(world, {.Id = SpriteSheetParticleValue::FriendMark,
                                                              .Position = {0, -0.1f, 0.05f},
                                                              .Parent = zombie,
                                                              .UseCustomLifeTime = true,
                                                              .LifeTime = Para().WaitSelectTargetPosTime});
        }
    }

    void DeliveryElite(Float2 to) {
        // Depth is worked out from the height on the map, so the end point needs Y twice. An alpha
        // of 1 stands for a zombie without a colour of its own.
        StartDeliveryData order{Para().DeliveryTime, 0, {to.X, to.Y, to.Y * Constant::YRatio}, 1};
        for (const Entity zombie : EliteEntities) {
            const SpriteColor* color = TryGet<SpriteColor>(zombie);
            if (color) order.Alpha = color->Value.W;
            World::Current().Add(zombie, order);
        }
        // Those on their way must be off the list, or OnDisable would wake them before they
        // arrive.
        EliteEntities.clear();
        LeaveEffect(to);
    }

    bool CheckEndPosCanMove(Float2 to) const {
        // Measured from the first tap and not from each zombie: with a MaxRadius of 5, a spot 6
        // away is refused even if one of them stands nearer to it.
        if (Distance(*StartPoint, to) <= Para().MaxRadius) return IsWalkable(to);
        Refuse(to, "[SpawnQuad.OutSkillRange]");
        return false;
    }

    std::optional<Float2> StartPoint; // of the first tap
    float CurrentTime = 0;            // since then
    std::vector<Entity> EliteEntities;
};
REFLECT_DERIVED(DeliverySkill, SkillLogicBase, SkillIUseRange)

class DeliverySystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // Whoever dies on the way drops out and isn't moved.
        ForEach(Without<Dead>, [dt](Entity zombie, StartDeliveryData& delivery, SpriteColor& color, Translation& at) {
            delivery.CurrentTime += dt;
            // With a DeliveryTime of 2, half a second leaves 0.75 of the colour and alpha, and at
            // 2 seconds the zombie arrives. A time of 0 arrives on the first pass.
            const float left = 1 - delivery.CurrentTime / delivery.DeliveryTime;
            color.Value = Float4{1, 1, 1, 1} * left;
            if (left > 0) return;
            // By now the fade has reached 0 or gone below it, so the colour must be put back or
            // the zombie would stay invisible.
            color.Value = {1, 1, 1, delivery.Alpha};
            at.Value = delivery.EndPoint;
            GoOn(zombie);
            Commands().Remove<StartDeliveryData>(zombie);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::DeliverySystem)
