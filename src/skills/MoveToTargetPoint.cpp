/*
 * Sends part of the horde to a place in two taps. The first tap fixes the mark and fills
 * Selection; the second goes to Send, which writes the order and new AI scores to those entities
 * and then spends the skill. HasClickFirst and Selection carry the state from one tap to the next,
 * so the cool-down doesn't begin until a walkable target is given.
 */
#include "battle/ai/Action.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "engine/core/Format.h"
#include "skills/SkillLogic.h"
#include "tables/Constant.h"

namespace Dusktide {

struct MoveToTargetPara final : CharacterSkillPara {
    float Radius = 0;

    std::vector<std::string> GetPara() const override { return {Format("{0}", Radius)}; }
};
REFLECT_DERIVED(MoveToTargetPara, CharacterSkillPara, Radius)

// The first tap chooses some of the horde, the second one says where they go.
class MoveToTargetPoint final : public SkillLogic<MoveToTargetPara> {
    float Radius() const override { return Para().Radius; }

    void OnPointerClick(Float2 at) override {
        if (HasClickFirst) return Send(at);
        HasClickFirst = true;
        // SkillBar reads this key each frame and shows its text until OnSkillUse clears it.
        Hint = "[Skill.AimAway]";
        Strike(at);
        QuadrantSystem::VisitNear({at.X, at.Y, 0}, Radius(), [&](const QuadrantData& near) {
            if (near.TeamId != Constant::PlayerZombieTeamId) return;
            Selection.push_back(near.Entity);
            SpriteSheetParticleSystem::CreateParticle(
                World::Current(),
                {.Id = SpriteSheetParticleValue::Select, .Position = {0, -0.1f, 0.05f}, .Parent = near.Entity});
        });
    }

    void Send(Float2 at) {
        // Returning here leaves HasClickFirst and Selection as they are, so the next tap comes
        // back to Send with the same zombies and nothing has been spent.
        if (!IsWalkable(at)) return; // they would stand there waiting for a way; another tap may do better
        World& world = World::Current();
        for (const Entity chosen : Selection) {
            world.Add(chosen, ActionTrend{{at.X, at.Y, 0}, 60});
            // The scores are changed together: obeying goes up to 0.9 while attacking falls to 0,
            // so that the order outweighs the fight. A zombie without one of these components just
            // skips that step.
            if (auto* obey = world.Edit<ObeyEvaluate>(chosen)) obey->Score = 0.9f;
            if (auto* attack = world.Edit<AttackEvaluate>(chosen)) attack->Score = 0; // he drops what he is chewing
            if (auto* earlier = world.Edit<ObeyAction>(chosen)) earlier->IsExecuting = false;
        }
        LeaveEffect(at);
        OnSkillUse();
        Dispose();
    }

    bool HasClickFirst = false;
    std::vector<Entity> Selection;
};
REFLECT_DERIVED(MoveToTargetPoint, SkillLogicBase)

} // namespace Dusktide
