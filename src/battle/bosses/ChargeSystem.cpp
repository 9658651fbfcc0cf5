/*
 * Takes a boss's charge from the warning to the run. PrepareCharge puts BossCharge on him, lays
 * the lane and holds him in place; the system then counts the warning down, has the planner switch
 * him to ObeyAction, lets him loose and straightens his path. The marks of the lane watch his
 * BossCharge, so removing or replacing it is enough to clear them. The run has no end here: the
 * boss's own system has to call StopCharge.
 */
#include "battle/ai/BehaviorEvaluate.h"
#include "battle/bosses/Charge.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/movement/VehicleData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

// From where he stands to where he will be.
void MarkLane(Entity boss, Float3 from, Float3 to) {
    const float length = Distance(from.Xy(), to.Xy());
    // He is there already, and the division below would be by zero.
    if (length <= 0) return;
    constexpr Float3 underEverybody{0, 0, 1};
    const Float3 way = (to - from) / length;
    const Quaternion direction = Quaternion::FromUpTo(way.Xy());
    const auto lay = [=](SpriteSheetParticleValue what, Float3 at) {
        const Entity mark = SpriteSheetParticleSystem::CreateParticle(
            {.Id = what, .Position = at, .Owner = boss, .UseCustomLifeTime = true});
        // Each mark remembers the exact point, by which CloseLanes tells the marks of this charge
        // from those of an earlier one.
        Commands().Add(mark, ChargeMark{to});
        return mark;
    };
    // One piece per unit of length, starting under him: a lane of 3.5 gets pieces at 0, 1, 2 and
    // 3, and the end has a mark of its own.
    for (float at = 0; at < length; ++at)
        Commands().Add(lay(SpriteSheetParticleValue::ChargeLane, from + way * at + underEverybody),
                       Rotation{direction});
    lay(SpriteSheetParticleValue::ChargeEnd, to + Float3{0, -1, 0.9f});
}

} // namespace

void PrepareCharge(Entity boss, Float3 from, const BossCharge& charge) {
    Commands().Add(boss, charge);
    Commands().Add(boss, BossIntent{"[Boss.Charge]"});
    if (Has<BehaviorEvaluate>(boss)) return; // a script leads him elsewhere
    MarkLane(boss, from, charge.Point);
    Commands().Add(boss, Sprint{boss, -1, {-1, 0}}); // he stands still where it begins
}

// Takes back what PrepareCharge and Begin gave him, so whatever they add in future has to be
// removed here too. The score of 0 gives up the priority that Begin claimed, and the planner can
// choose his usual actions again.
void StopCharge(Entity boss, ObeyEvaluate& obey) {
    obey.Score = 0;
    Commands().Remove<BossIntent>(boss);
    Commands().Remove<ActionTrend>(boss);
    Commands().Remove<BossCharge>(boss);
    Commands().Remove<Sprint>(boss);
    Commands().Remove<VehicleData>(boss);
    Commands().Remove<ColliderData>(boss);
}

class ChargeSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid || dt <= 0) return;
        CloseLanes();
        Begin(dt);
        RunStraight();
    }

    // Behind him; and all of it when he thinks better of it.
    void CloseLanes() {
        ForEach([](Entity entity, const ChargeMark& mark, const BelongsTo& whose, const Translation& at) {
            const auto* charge = TryGet<BossCharge>(whose.Owner);
            const auto* boss = TryGet<Translation>(whose.Owner);
            // While he still waits, even the pieces at his feet stay. Once he runs, each goes when
            // he is less than 1 away from it.
            const bool isPassed = !charge || !boss || charge->Point != mark.Point ||
                                  (charge->Enable && Distance(boss->Value.Xy(), at.Value.Xy()) < 1);
            if (isPassed) DestroyCommands().Destroy(entity);
        });
    }

    void Begin(float dt) {
        ForEach(Without<Dead>, [dt](Entity boss, BossCharge& charge, ObeyEvaluate& obey) {
            // When the warning is over it just sinks further below zero, so this stays passable
            // until he really starts.
            if (charge.Enable || (charge.Warning -= dt) > 0) return;
            const bool isOnHisWay = Has<ObeyAction>(boss) && Has<ActionTrend>(boss);
            // The planner may take some frames to switch. Until ObeyAction is there, each update
            // repeats the claim and the destination, and he isn't enabled yet. One led by a script
            // skips this and starts at once.
            if (!isOnHisWay && !Has<BehaviorEvaluate>(boss)) { // he would run after his prey instead
                constexpr float aboveAllElse = 1.5f;
                obey.Score = aboveAllElse;
                return Commands().Add(boss, ActionTrend{charge.Point, -1});
            }
            charge.Enable = true;
            BubbleSystem::CreateBubble({boss, Emoji::angry1, 3});
            // Takes the place of the Sprint from PrepareCharge that held him still.
            Commands().Add(boss, Sprint{boss, -1, charge.Speed});
            Commands().Add(boss, VehicleData{});
            Commands().Add(boss, ColliderData{{0, 0.5f}, {2, 1}});
        });
    }

    // Paths lead from cell to cell and around crowds; he comes as the lane has announced him.
    void RunStraight() {
        ForEach(With<ObeyAction>, Without<Dead>,
                [](const BossCharge& charge, const Translation& at, PathFollow& follow, Buffer<PathPos>& path) {
                    // Two nodes or fewer leave no detour to cut, and a path that ends elsewhere
                    // belongs to an earlier errand.
                    if (!charge.Enable || path.Length() <= 2 || follow.EndWorldPos != charge.Point) return;
                    // With something in between he keeps the path that was found, which leads
                    // around it.
                    if (!QuadrantSystem::CanSeeSomeOne(MapSystem::PathFindingGrid, at.Value, charge.Point)) return;
                    path.Resize(1); // its end
                    // Nodes are stored from the end backwards, so the one left is the goal at
                    // index 0. The old index would point past it.
                    follow.PathNodeIndex = 0;
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ChargeSystem)
