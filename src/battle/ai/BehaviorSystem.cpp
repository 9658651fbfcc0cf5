#include "battle/ai/BehaviorSystem.h"

#include "battle/ai/ChatTextItem.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

bool IsNear(Float2 a, Float2 b) { return DistanceSq(a, b) <= Constant::ClosetDistance; }

bool IsPushed(const BehaviorEvaluate& script) { return script.CurrentBehaviorType == BehaviorType::ForceTranslation; }

void GoTo(BehaviorEvaluate& script, BehaviorAction& action, Entity node, Float2 point) {
    const auto* type = TryGet<BehaviorTypeData>(node);
    if (!type) return;
    script.BehaviorElementEntity = node;
    script.BehaviorPos = point;
    script.CurrentBehaviorType = type->Value;
    action = {};
}

// The script's end: a patrol turns back, all others stay for good.
void TakeLink(BehaviorEvaluate& script, BehaviorAction& action, const BehaviorLinks& links) {
    const Entity node = script.IsReverse ? links.LastBehavior : links.NextBehavior;
    if (node) return GoTo(script, action, node, script.IsReverse ? links.LastPoint : links.NextPoint);
    if (script.IsPatrol)
        script.IsReverse = !script.IsReverse;
    else
        action.HasActed = true;
}

} // namespace

void BehaviorSystem::CreateChatText::Action() const { ChatTextItem::Show(Creator, Content.Text()); }

void BehaviorSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    Walk();
    Push(dt);
    Act(dt);
}

void BehaviorSystem::Walk() {
    ForEach(With<PathFindingSuccess>, Without<Dead>, [](Entity entity, BehaviorAction& action) {
        action.HasDoPathFinding = true;
        Commands().Remove<PathFindingSuccess>(entity);
    });
    ForEach(Without<Dead>, [](Entity entity, BehaviorAction& action, PathFollow& follow, UnitData* unit,
                              const BehaviorEvaluate& script, const Translation& at) {
        if (!script.BehaviorElementEntity || IsPushed(script)) return;
        const Float2 point = script.BehaviorPos;
        if (action.HasDoPathFinding) {
            if (IsNear(at.Value.Xy(), point)) {
                follow.StartFollow = false;
                if (unit) unit->SwitchAnim(UnitAnimType::Idle);
            } else if (!IsNear(point, follow.EndWorldPos.Xy())) {
                action.HasDoPathFinding = false;
            }
            return;
        }
        const auto& grid = MapSystem::PathFindingGrid;
        const PathFindingParams request{grid.GetXY(at.Value), grid.GetXY(point), {point.X, point.Y, 0}, false};
        Commands().Add(entity, request);
    });
}

// Straight through walls, as if somebody carried it.
void BehaviorSystem::Push(float dt) {
    ForEach(Without<Dead, DestroyTag>, [=](Entity entity, BehaviorAction& action, Translation& at, Scale& scale,
                                           UnitData* unit, const SpeedData& speed, const BehaviorEvaluate& script) {
        if (!script.BehaviorElementEntity || !IsPushed(script)) return;
        if (!action.HasDoPathFinding) {
            Commands().Add<ForceMove>(entity);
            action.HasDoPathFinding = true;
        }
        if (IsNear(at.Value.Xy(), script.BehaviorPos)) {
            if (unit) unit->SwitchAnim(UnitAnimType::Idle);
            return;
        }
        const Float2 step = NormalizeSafe(script.BehaviorPos - at.Value.Xy()) * (speed.Value() * dt);
        at.Value += {step.X, step.Y, 0};
        scale.Value.X = std::copysign(scale.Value.X, at.Value.X >= speed.LastTranslation.X ? -1.0f : 1.0f);
        if (unit && unit->UnitAnimType != UnitAnimType::Move) unit->SwitchAnim(UnitAnimType::Move);
    });
}

void BehaviorSystem::Act(float dt) {
    ForEach(Without<Dead>,
            [this, dt](Entity entity, BehaviorEvaluate& script, BehaviorAction& action, const Translation& at) {
                const Entity node = script.BehaviorElementEntity;
                const bool isThere = IsNear(at.Value.Xy(), script.BehaviorPos) ||
                                     Distance(at.Value.Xy(), script.BehaviorPos) < script.Crowd;
                if (!node || action.HasActed || !isThere) return;
                switch (script.CurrentBehaviorType) {
                case BehaviorType::Idle:
                    action.ElapsedTime += dt;
                    if (const auto* idle = TryGet<IdleBehaviorData>(node); idle && idle->Time < action.ElapsedTime)
                        TakeLink(script, action, *idle);
                    return;
                case BehaviorType::Chat:
                    if (const auto* chat = TryGet<ChatBehaviorData>(node)) {
                        m_OnCreateChatTextEvents.Add({entity, chat->Content});
                        TakeLink(script, action, *chat);
                    }
                    return;
                case BehaviorType::ForceTranslation:
                    if (const auto* push = TryGet<ForceTranslationBehaviorData>(node)) {
                        Commands().Remove<ForceMove>(entity);
                        TakeLink(script, action, *push);
                    }
                    return;
                case BehaviorType::Exit:
                    return Commands().Remove<BehaviorEvaluate>(entity);
                }
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::BehaviorSystem)
