/*
 * Flies a missile in a straight line to its target, shrinking it on the way, and explodes it there
 * once. Both points must be set before the first update. The owner must also be placed at the
 * start by its creator, because each update only moves it on from where it is.
 */
#include "battle/hazards/MissileController.h"

#include "battle/combat/DamageEvent.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/TimeSystem.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

constexpr float ScaleAbove = 5; // nearer to the camera

// Runs evenly from 5 at the start to 1 at the end: from a height of 20 down to 0, it is 3 at 10.
// Equal heights would divide by zero and give 1 instead.
float ScaleAt(float height, float start, float end) {
    return start == end ? 1 : 1 + (height - end) / (start - end) * (ScaleAbove - 1);
}

} // namespace

void MissileController::OnCreate() { Owner().LocalScale = Float3{1, 1, 1} * ScaleAbove; }

void MissileController::OnUpdate() {
    const Float3 direction = NormalizeSafe(AttackPoint - StartPoint);
    const Float3 at = Owner().WorldPosition() + direction * (Speed * TimeSystem::DeltaTime());
    Owner().SetWorldPosition(at);
    Owner().LocalScale = Float3{1, 1, 1} * ScaleAt(at.Y, StartPoint.Y, AttackPoint.Y);
    Owner().LocalRotation = Quaternion::FromUpTo(direction.Xy());
    // A level flight never comes below its target.
    const bool isThere = StartPoint.Y == AttackPoint.Y ? Dot(AttackPoint - at, direction) <= 0 : at.Y < AttackPoint.Y;
    if (isThere && !IsExplosion) Explosion(at);
}

void MissileController::Explosion(Float3 at) {
    // Keeps a later update from exploding it again.
    IsExplosion = true;
    const DamageEvent blast{.AttackerPos = at, .Damage = static_cast<float>(Constant::MaxDamage)};
    QuadrantSystem::VisitNear(at, Radius,
                              [&](const QuadrantData& near) { World::Current().Append(near.Entity, blast); });
    SpriteSheetParticleSystem::CreateParticle(
        World::Current(), {.Id = SpriteSheetParticleValue::Boming3, .Position = at, .Scale = {2, 2, 2}});
    // The signal comes last, when the damage and the picture are already in the world.
    Owner().Destroy();
    OnExplosion.Raise();
}

} // namespace Dusktide
