/*
 * Picks one action for each living unit and keeps exactly that action's component on it. Every
 * update resets the best score in the hub, lets each kind of evaluate bid against it, and then
 * swaps the component where the winner differs from the current action. The hub is the only memory
 * between updates: it holds the winner, the action in use, the frames since the last switch and
 * the id of the attached component, by which the old one is removed without knowing its type.
 */
#include "battle/ai/PlanActionSystem.h"

#include "battle/ai/BehaviorEvaluate.h"
#include "battle/ai/ProtectEvaluate.h"
#include "battle/combat/Dead.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {
namespace {

constexpr float FewestFrames = 5;
constexpr float BubbleSeconds = 3;

template <class Action> void Attach(Entity entity, AI::ActionHub& hub, const Action& action) {
    Commands().Add(entity, action);
    hub.CurrentActionComponentType = IdOf<Action>();
}

IdleAction BeginIdling(const IdleEvaluate& evaluate, Random& random) {
    return {IdleBehaviorType::Stand, static_cast<float>(random.Int(1, 14)), evaluate.IsJustStand, false};
}

} // namespace

void PlanActionSystem::RemoveCurrent(Entity entity) {
    const auto* hub = TryGet<AI::ActionHub>(entity);
    if (hub && hub->CurrentActionComponentType) Commands().Remove(entity, hub->CurrentActionComponentType);
}

// On equal scores the action compared first wins.
template <class Evaluate> void PlanActionSystem::Compare() {
    ForEach(Without<Dead>, [](AI::ActionHub& hub, const Evaluate& evaluate) {
        // Written as a negated comparison so that a score that is not a number loses as well.
        if (!(evaluate.Score > hub.MaxScore)) return;
        hub.MaxScore = evaluate.Score;
        hub.ActionType = Evaluate::Type;
    });
}

void PlanActionSystem::OnUpdate() {
    ForEach(Without<Dead>, [](AI::ActionHub& hub) {
        // Lower than zero, so that a unit whose scores are all 0 or negative still gets an action;
        // None is left for those without an evaluate.
        hub.MaxScore = std::numeric_limits<float>::lowest();
        hub.ActionType = ActionType::None;
    });
    // The order of these calls ranks equal scores: with Idle and Attack both at 1, the unit idles.
    Compare<IdleEvaluate>();
    Compare<AlertEvaluate>();
    Compare<AttackEvaluate>();
    Compare<EscapeEvaluate>();
    Compare<BehaviorEvaluate>();
    Compare<ObeyEvaluate>();
    Compare<ProtectEvaluate>();
    Compare<CustomLogicEvaluate>();

    ForEach(Without<Dead>, [](Entity entity, int index, AI::ActionHub& hub, Random& random) {
        // The count goes on while nothing changes, so a unit long at its action switches at once.
        // After a switch it is back at 0, and frames one to four return here.
        if (++hub.ActionFrameCount < FewestFrames || hub.ActionType == hub.CurrentActionType) return;
        Switch(entity, index, hub, random);
    });
    // Derived from ObeyAction itself and not set in Switch, so that it also follows an ObeyAction
    // that came or went by NextAction.
    ForEach(With<ObeyAction>, Without<ObeyActionState>, [](Entity entity) { Commands().Add<ObeyActionState>(entity); });
    ForEach(With<ObeyActionState>, Without<ObeyAction>,
            [](Entity entity) { Commands().Remove<ObeyActionState>(entity); });
}

void PlanActionSystem::Switch(Entity entity, int index, AI::ActionHub& hub, Random& random) {
    hub.ActionFrameCount = 0;
    hub.CurrentActionType = hub.ActionType;
    // Has to come before Attach, which overwrites the id that this removes by.
    RemoveCurrent(entity);
    switch (hub.ActionType) {
    case ActionType::None:
        return;
    case ActionType::Idle:
        return Attach(entity, hub, BeginIdling(Get<IdleEvaluate>(entity), random));
    case ActionType::Attack:
        return Attach(entity, hub, Get<AttackEvaluate>(entity).GetAction());
    case ActionType::Escape:
        BubbleSystem::CreateBubble(entity, ReadOnlyVariableData::AfraidEmojis, index, BubbleSeconds);
        return Attach(entity, hub, EscapeAction{});
    case ActionType::Alert:
        BubbleSystem::CreateBubble({entity, Emoji::confused2, BubbleSeconds});
        return Attach(entity, hub, AlertAction{});
    case ActionType::Behavior:
        return Attach(entity, hub, BehaviorAction{});
    case ActionType::Obey:
        return Attach(entity, hub, ObeyAction{});
    case ActionType::Protect:
        return Attach(entity, hub, Get<ProtectEvaluate>(entity).GetAction());
    case ActionType::CustomLogic:
        return Attach(entity, hub, CustomLogicAction{});
    }
}

} // namespace Dusktide

SYSTEM(Dusktide::PlanActionSystem)
