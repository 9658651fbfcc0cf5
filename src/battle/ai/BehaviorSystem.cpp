/*
 * Leads units from node to node of their scripts. Each update first walks those at ordinary nodes
 * along found paths, then pushes those at a ForceTranslation node in a straight line, and last
 * lets whoever has arrived do what the node asks and take the link onward, so an arrival counts in
 * the same frame. BehaviorEvaluate holds the place in the script and BehaviorAction the progress
 * at the current node. GoTo changes both together: clearing the progress is what makes the next
 * node ask for a path of its own.
 */
#include "battle/ai/BehaviorSystem.h"

#include "battle/ai/ChatTextItem.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

constexpr float Patience = 1; // with those who bar the way

bool IsNear(Float2 a, Float2 b) { return DistanceSq(a, b) <= Constant::ClosetDistance; }

bool IsPushed(const BehaviorEvaluate& script) { return script.CurrentBehaviorType == BehaviorType::ForceTranslation; }

void GoTo(BehaviorEvaluate& script, BehaviorAction& action, Entity node, Float2 point) {
    const auto* type = TryGet<BehaviorTypeData>(node);
    // A node without a type leaves script and progress as they were, so the unit stays with its
    // current node.
    if (!type) return;
    script.BehaviorElementEntity = node;
    script.BehaviorPos = point;
    script.CurrentBehaviorType = type->Value;
    action = {};
}

// Somebody stands there already, or beside it for the same reason, and bars the rest of the way.
bool IsTaken(const BehaviorEvaluate& script, Float3 at) {
    constexpr float armsLength = 1;
    bool isTaken = false;
    QuadrantSystem::VisitNear(at, armsLength, [&](const QuadrantData& near) {
        const PathFollow* follow = TryGet<PathFollow>(near.Entity);
        const BehaviorEvaluate* other = TryGet<BehaviorEvaluate>(near.Entity);
        const Float2 point = script.BehaviorPos, place = near.Pos.Xy();
        // Somebody must be strictly nearer to the point to bar the way, so two who stand equally
        // far don't hold each other up.
        isTaken = follow && !follow->StartFollow && DistanceSq(place, point) < DistanceSq(at.Xy(), point) &&
                  (IsNear(place, point) || (other && other->BehaviorElementEntity == script.BehaviorElementEntity));
        return !isTaken;
    });
    return isTaken;
}

// Not everybody can stand on one point: whoever finds no way past those who do has arrived.
bool IsThere(const BehaviorEvaluate& script, const BehaviorAction& action, Float3 at) {
    return IsNear(at.Xy(), script.BehaviorPos) || action.BarredFor > Patience;
}

// The script's end: a patrol turns back, all others stay for good.
void TakeLink(BehaviorEvaluate& script, BehaviorAction& action, const BehaviorLinks& links) {
    const Entity node = script.IsReverse ? links.LastBehavior : links.NextBehavior;
    if (node) return GoTo(script, action, node, script.IsReverse ? links.LastPoint : links.NextPoint);
    // Just the direction turns here. On a way A, B, C, a patrol at C flips IsReverse, and the next
    // Act takes the link back to B.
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
    Walk(dt);
    Push(dt);
    Act(dt);
}

void BehaviorSystem::Walk(float dt) {
    // The flag opens the walking branch below. The tag is taken off so that it can't pass for the
    // success of a later search.
    ForEach(With<PathFindingSuccess>, Without<Dead>, [](Entity entity, BehaviorAction& action) {
        action.HasDoPathFinding = true;
        Commands().Remove<PathFindingSuccess>(entity);
    });
    // In order, since each looks at those beside him.
    ForEachInOrder(Without<Dead>, [dt](Entity entity, BehaviorAction& action, PathFollow& follow, UnitData* unit,
                                       const BehaviorEvaluate& script, const Translation& at) {
        if (!script.BehaviorElementEntity || IsPushed(script)) return;
        const Float2 point = script.BehaviorPos;
        if (action.HasDoPathFinding) {
            const float barredFor =
                action.BarredFor + (IsTaken(script, at.Value) ? dt : -dt); // in a crowd one trembles
            // Runs from 0 to 2 seconds, and above 1 the unit counts as arrived. Thanks to the cap,
            // even after a long wait 1 second of free way is enough to set off again.
            action.BarredFor = std::clamp(barredFor, 0.0f, 2 * Patience);
            if (IsThere(script, action, at.Value)) {
                follow.StartFollow = false;
                if (unit) unit->SwitchAnim(UnitAnimType::Idle);
            } else if (!IsNear(point, follow.EndWorldPos.Xy())) {
                // The path leads elsewhere, for instance to the node before, so the next update
                // asks for a new one.
                action.HasDoPathFinding = false;
            } else if (!follow.StartFollow) { // they have made room
                follow.StartFollow = true;
                if (unit) unit->SwitchAnim(UnitAnimType::Move);
            }
            return;
        }
        const auto& grid = MapSystem::PathFindingGrid;
        // Asked for in each update until PathFindingSuccess turns up.
        const PathFindingParams request{grid.GetXY(at.Value), grid.GetXY(point), {point.X, point.Y, 0}, false};
        Commands().Add(entity, request);
    });
}

// Straight through walls, as if somebody carried it.
void BehaviorSystem::Push(float dt) {
    ForEach(Without<Dead, DestroyTag>, [=](Entity entity, BehaviorAction& action, Translation& at, Scale& scale,
                                           UnitData* unit, const SpeedData& speed, const BehaviorEvaluate& script) {
        if (!script.BehaviorElementEntity || !IsPushed(script)) return;
        // For a pushed unit this flag means that ForceMove has been added; Act takes it off again
        // when the push ends.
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
        // Keeps the size and sets just the sign: moving right, or not sideways at all, gives a
        // negative X, moving left a positive one.
        scale.Value.X = std::copysign(scale.Value.X, at.Value.X >= speed.LastTranslation.X ? -1.0f : 1.0f);
        if (unit && unit->UnitAnimType != UnitAnimType::Move) unit->SwitchAnim(UnitAnimType::Move);
    });
}

void BehaviorSystem::Act(float dt) {
    ForEach(Without<Dead>,
            [this, dt](Entity entity, BehaviorEvaluate& script, BehaviorAction& action, const Translation& at) {
                const Entity node = script.BehaviorElementEntity;
                // Crowd is a plain distance, while ClosetDistance is held against a square. With a
                // Crowd of 3, a unit 2.5 away may act already, though Walk hasn't brought it to
                // the point.
                const bool isThere =
                    IsThere(script, action, at.Value) || Distance(at.Value.Xy(), script.BehaviorPos) < script.Crowd;
                if (!node || action.HasActed || !isThere) return;
                switch (script.CurrentBehaviorType) {
                case BehaviorType::Idle:
                    action.ElapsedTime += dt;
                    // The wait ends once more than Time seconds have passed; GoTo then sets the
                    // count back to 0.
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
                    // Without BehaviorEvaluate the unit no longer matches the loops over scripts,
                    // which ends its script.
                    return Commands().Remove<BehaviorEvaluate>(entity);
                }
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::BehaviorSystem)
