/*
 * Looks along the paths of vehicles, thrown weapons and bullets for walls and for units in the
 * quadrant index, and turns each contact into a result. The three passes run one after another
 * once the map is valid. Bullets and thrown weapons only queue DamageEvents, so their hit points
 * are settled by DamageSystem, while vehicles mark their victims Dead themselves. Both kinds of
 * missile share one search, whose test may also act on the units it is shown and refuse them so
 * that the search goes on.
 */
#include "battle/ai/ActionSystem.h"
#include "battle/bosses/Projectiles.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/BulletData.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/AudioData.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/TransportCarrier.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {
namespace {

// Everybody is one unit wide and high.
bool IsInBody(Float3 at, const QuadrantData& body) {
    // Pos is the middle of the lower edge, and the borders don't count: a body at (3, 2) holds the
    // point (3.4, 2.9) but not (3.5, 2.5).
    return at.X > body.Pos.X - 0.5f && at.X < body.Pos.X + 0.5f && at.Y > body.Pos.Y && at.Y < body.Pos.Y + 1;
}

bool IsInWall(Float3 at) { return !MapSystem::WallGrid.GetGridObject(MapSystem::WallGrid.GetXY(at)).IsWalkable; }

// The first near a point whom the test takes, the nearest cell first.
template <class Test> const QuadrantData* FindNear(Float3 at, const Test& test) {
    const QuadrantData* found = nullptr;
    const int key = QuadrantSystem::GetStandardPosHashMapKey(at);
    // Ring 1 is searched only if ring 0 gave nothing, and nothing beyond it is seen. The answer
    // points at the entry the test was shown, so use it at once and don't keep it.
    for (int ring = 0; ring <= 1 && !found; ++ring)
        QuadrantSystem::VisitRing(QuadrantSystem::EntityNativeMultiHashMap, key, ring, [&](const QuadrantData& other) {
            if (test(other)) found = &other;
            return !found;
        });
    return found;
}

bool Contains(const Buffer<EntityBuffer>& entities, Entity entity) {
    return std::any_of(entities.begin(), entities.end(), [=](EntityBuffer other) { return other.Value == entity; });
}

void HitWithBullet(Entity target, const BulletData& bullet, Float3 at) {
    // A shooter without a position leaves the point of impact as the origin of the blow.
    // DamageSystem::ShowHits takes the direction of the push from it.
    const Translation* shooter = TryGet<Translation>(bullet.Shooter);
    DamageSystem::Strike(target, {.Attacker = bullet.Shooter,
                                  .AttackerPos = shooter ? shooter->Value : at,
                                  .Damage = static_cast<float>(bullet.Atk),
                                  .RepulseForce = bullet.RepulseForce});
    Commands().Create(AudioData{}, BulletHitBody{});
}

} // namespace

// Finds out whom bullets, thrown things and vehicles meet.
class CollisionSystem final : public System {
    void OnUpdate() override;
    void RunOver();
    void HitWithThrown();
    void HitWithBullets();
};

void CollisionSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    RunOver();
    HitWithThrown();
    HitWithBullets();
}

void CollisionSystem::RunOver() {
    constexpr float harmless = 0.1f;
    ForEach(With<VehicleData>, Without<Dead>,
            [=](Entity vehicle, const Translation& translation, const ColliderData& collider, const SpeedData& speed) {
                // Written as a negation so that a speed that is not a number counts as harmless
                // too.
                if (!(speed.SpeedTest >= harmless)) return;
                // The lower corner of the collider. With the vehicle at (10, 5), an offset of (0,
                // 1) and a size of (4, 2), the box runs from (8, 5) to (12, 7).
                const Float2 at = translation.Value.Xy(), min = at + collider.Offset - collider.Size / 2;
                QuadrantSystem::ForEachIn(min, min + collider.Size, [&](const QuadrantData& other) {
                    if (other.Entity == vehicle || !Has<UnitData>(other.Entity) || Has<AntiFlying>(other.Entity))
                        return;
                    if (Has<TransportCarrier>(vehicle) && Get<TeamId>(vehicle).Value == other.TeamId)
                        return; // they push
                    const Float2 away = NormalizeSafe(other.Pos.Xy() - at);
                    // The victim flies off along the line from the vehicle to it. Dead is set
                    // without a DamageEvent, so armour, shields and hit points have no say here.
                    Commands().Add(other.Entity, FlyingBody{{away.X, away.Y, -1}});
                    Commands().Add(other.Entity, Dead{});
                    Commands().Add(other.Entity, DisableAnimation{});
                });
            });
}

void CollisionSystem::HitWithThrown() {
    const float frames = DamageSystem::Frames();
    ForEach([frames](Entity entity, const MicBoomerang& boomerang, const Translation& at, const TeamId& team) {
        // Inside a wall it hurts nobody in this frame, but it isn't removed and may come out
        // again.
        if (IsInWall(at.Value)) return;
        // Used as a walk, not as a search: the test hurts whomever it finds and still answers
        // false, so one boomerang can hurt several units, and again in each frame it overlaps
        // them. With an Atk of 10, a frame twice as long as usual deals 20. Only its catcher ends
        // the walk, and for him it is enough to be in the cells searched.
        FindNear(at.Value, [&](const QuadrantData& other) {
            const float damage = boomerang.Atk * frames;
            if (other.TeamId != team.Value && IsInBody(at.Value, other))
                Commands().Append(other.Entity,
                                  DamageEvent{.Attacker = entity, .AttackerPos = at.Value, .Damage = damage});
            const bool isBack = boomerang.CanRecovery && other.Entity == boomerang.TrackTarget;
            if (isBack) DestroyCommands().Destroy(entity);
            return isBack;
        });
    });
    ForEach([](Entity entity, const FireStar& star, const Translation& at, const TeamId& team) {
        if (IsInWall(at.Value)) return;
        // Only the one chosen target counts, and being in the cells searched is enough; there is
        // no body test. It strikes once and is gone, so the damage is not scaled by the frame's
        // length.
        const QuadrantData* target = FindNear(at.Value, [&](const QuadrantData& other) {
            return other.Entity == star.AttackEntity && other.TeamId != team.Value;
        });
        if (!target) return;
        Commands().Append(target->Entity, DamageEvent{.Attacker = entity, .AttackerPos = at.Value, .Damage = star.Atk});
        DestroyCommands().Destroy(entity);
    });
}

void CollisionSystem::HitWithBullets() {
    ForEach([](Entity entity, BulletData& bullet, Buffer<EntityBuffer>& passed, const AttackBuffData& buffs,
               const Translation& at, const SpeedData& speed, const TeamId& team, Random& random) {
        // Strikes at most one body at a point. Whoever dodges makes the test answer false, so the
        // search goes on to others there, and HitCount doesn't rise for him.
        const auto hit = [&](Float3 point) {
            const QuadrantData* body = FindNear(point, [&](const QuadrantData& other) {
                if (other.TeamId == team.Value || !IsInBody(point, other) || Contains(passed, other.Entity))
                    return false;
                passed.Add({other.Entity}); // hurt or missed, it has to do with each only once
                const AvoidBulletData* avoid = TryGet<AvoidBulletData>(other.Entity);
                return !avoid || random.Float() >= avoid->Probability;
            });
            if (!body) return;
            HitWithBullet(body->Entity, bullet, point);
            if (buffs.BuffEntity) Commands().Append(buffs.BuffEntity, ActingOnEntityBuffer{entity, body->Entity});
            ++bullet.HitCount;
        };
        // All along its last step: that may be longer than a body is wide or a wall thick.
        constexpr float between = 0.4f;
        const Float3 from{speed.Last2Translation.X, speed.Last2Translation.Y, at.Value.Z};
        // The distance divided by the gap, rounded up: a step of 1.0 gives 3 points, at one third,
        // two thirds and the end. A bullet that stood still gets one point, which also keeps the
        // division below from dividing by zero.
        const int points = std::max(-FloorToInt(-Distance(from, at.Value) / between), 1);
        for (int i = 1; i <= points; ++i) {
            const Float3 point = Lerp(from, at.Value, static_cast<float>(i) / static_cast<float>(points));
            const bool isInWall = IsInWall(point);
            if (!isInWall) hit(point);
            // The wall is looked at before the bodies, so nobody is hit inside or behind it. The
            // count is compared after each point: with a MaxPenetrateCount of 2 the bullet passes
            // through its first victim and ends in its second.
            if (isInWall || bullet.HitCount >= bullet.MaxPenetrateCount) return DestroyCommands().Destroy(entity);
        }
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::CollisionSystem)
