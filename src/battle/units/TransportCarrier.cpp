/*
 * Moves a carrier along a chain of scripted points at a speed set by how many of its side are
 * near. Push counts the helpers, calls distant ones closer and sets speed and animation; Steer
 * then gives the order for the next point. The carrier first gets the hub and path components that
 * orders need.
 */
#include "battle/units/TransportCarrier.h"

#include "battle/ai/Action.h"
#include "battle/ai/BehaviorSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

// The point that it should be on its way to; none once it has arrived at the last.
Entity NextPoint(Entity point, Float3 at) {
    // The result is the same point while it is still ahead, the following one on arrival, and
    // empty if the point has no script or place or the chain ends.
    const auto* script = TryGet<ForceTranslationBehaviorData>(point);
    const Translation* place = TryGet<Translation>(point);
    if (!script || !place) return {};
    const bool isThere = DistanceSq(place->Value.Xy(), at.Xy()) < Constant::ClosetDistance;
    return !isThere ? point : Has<Translation>(script->NextBehavior) ? script->NextBehavior : Entity();
}

// Whoever has nothing better to do walks along; those who are needed leave prey that is far away to others.
void KeepUp(const QuadrantData& pusher, Float3 carrier, bool isNeeded) {
    constexpr float nearby = 4, moreThanFarPrey = 0.62f;
    // Whoever already has an order keeps it, so helpers are not sent anew each frame.
    if (Has<ActionTrend>(pusher.Entity)) return;
    const auto* attack = TryGet<AttackAction>(pusher.Entity);
    const Translation* prey = attack ? TryGet<Translation>(attack->Target) : nullptr;
    const bool leavesPrey = prey && isNeeded && Distance(prey->Value.Xy(), pusher.Pos.Xy()) > nearby;
    if (!leavesPrey && !Has<IdleAction>(pusher.Entity)) return;
    // The helper is sent a quarter of its present distance from the carrier, on its own side: from
    // 4 units away to 1.
    Commands().Add(pusher.Entity, ActionTrend{carrier + (pusher.Pos - carrier) * 0.25f, -1});
    Commands().Add(pusher.Entity, ObeyEvaluate{moreThanFarPrey});
}

} // namespace

class TransportCarrierSystem final : public System {
    void OnUpdate() override {
        // It obeys its orders as units do.
        ForEach(With<TransportCarrier>, Without<AI::ActionHub>, [](Entity carrier) {
            Commands().Add(carrier, AI::ActionHub{});
            Commands().Add(carrier, PathFollow{-1});
            Commands().Add(carrier, Buffer<PathPos>());
        });
        Push();
        Steer();
    }

    void Push() {
        ForEach([](Entity entity, const TransportCarrier& carrier, SpeedData& speed, const TeamId& team,
                   const Translation& at, const SpriteSheetAnimatorData* picture) {
            int pushing = 0;
            QuadrantSystem::VisitNear(at.Value, carrier.Radius, [&](const QuadrantData& near) {
                if (near.TeamId != team.Value || near.Entity == entity) return;
                // Counted before KeepUp, so the first MaxPushCount visited are the needed ones,
                // whether or not they stand close already.
                ++pushing;
                if (Distance(near.Pos.Xy(), at.Value.Xy()) > carrier.Radius / 2)
                    KeepUp(near, at.Value, pushing <= carrier.MaxPushCount);
            });
            // Two of four helpers give half the speed, none gives 0. A MaxPushCount of 0 takes the
            // first branch, which also avoids dividing by it.
            const float part = pushing >= carrier.MaxPushCount
                                   ? 1
                                   : static_cast<float>(pushing) / static_cast<float>(carrier.MaxPushCount);
            speed.BasicValue.CurrentValue = speed.BasicValue.OriginalValue * part;

            // The measured speed decides, so a carrier that is pushed but blocked shows Idle.
            const PlayAnim anim{static_cast<int>(speed.SpeedTest > 0 ? UnitAnimType::Move : UnitAnimType::Idle), 1};
            if (picture && picture->AnimationIndex != anim.AnimationIndex)
                SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(entity, anim);
        });
    }

    void Steer() {
        ForEach([](Entity entity, TransportCarrier& carrier, const Translation& at, const ActionTrend* order) {
            const Entity next = NextPoint(carrier.PathEntity, at.Value);
            // An order is given only for a new point or when the old order is gone; repeating it
            // each frame would replace the one under way.
            if (!next || (order && next == carrier.PathEntity)) return;
            carrier.PathEntity = next;
            Commands().Add(entity, ActionTrend{Get<Translation>(next).Value, -1});
            Commands().Add(entity, ObeyEvaluate{1});
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::TransportCarrierSystem)
