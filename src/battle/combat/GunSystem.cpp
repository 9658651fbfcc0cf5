/*
 * Carries a gun's shot from the order to fire to the flying bullet, then refills the magazine. The
 * steps hand over through the gun's own data: Aim moves AttackStatus on to MakeDamage, Fire
 * answers with bullets and sets Attacked, and Aim returns it to Waiting when the recoil is over.
 * Fire counts the magazine down and Reload fills it once it is empty, while a sign turns over the
 * holder's head. Bullets that track a target are steered here too, by asking for paths through the
 * map's grid.
 */
#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/BulletData.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/effects/AudioData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/render/SpriteSheetUvSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/Ease.h"

namespace Dusktide {
namespace {

// Of a direction, or level without one. Rounding can push a unit vector's height past 1.
float AngleFromUp(Float2 direction) {
    // The result lies between 0 and Pi and does not tell left from right: {1, 0} and {-1, 0} both
    // give Pi / 2. Callers add the side themselves, by a sign or by mirroring.
    if (direction == Float2()) return Pi / 2;
    return std::acos(std::clamp(direction.Y, -1.0f, 1.0f));
}

bool LooksLeft(Entity holder) {
    // Pictures are drawn facing left, so a positive or missing scale means left and a negative one
    // right.
    const Scale* scale = TryGet<Scale>(holder);
    return !scale || scale->Value.X > 0;
}

// Goes on with a shot. Returns how far the barrel is thrown back: quickly up, then down again.
float Recoil(WeaponData& weapon, const GunData& gun, float dt) {
    using enum WeaponAttackStatus;
    constexpr float shortest = 0.066f; // a faster one could not be seen
    // The kick peaks at 60% of the time. For a shot of 0.2 seconds it grows until 0.12 and is back
    // at 0 at 0.2; one of 0.05 seconds is stretched to 0.066.
    const float duration = std::max(gun.MaxAttackAnimTime, shortest), top = duration * 0.6f;
    const float at = std::clamp(weapon.AttackProgress, 0.0f, duration);
    const float recoil =
        at <= top ? EaseValue(Ease::OutQuart, at / top) : 1 - EaseValue(Ease::OutQuart, (at - top) / (duration - top));

    // With an empty magazine the status stays at StartAttack, so no bullet leaves and the order
    // lapses when the time is up.
    if (weapon.AttackStatus == StartAttack && gun.RemainBulletCount > 0) weapon.AttackStatus = MakeDamage;
    if (weapon.AttackProgress >= gun.MaxAttackAnimTime) weapon.AttackStatus = StartAttack;
    // This test comes last, so that Waiting wins when the shot is over.
    if (weapon.AttackProgress >= duration) weapon.AttackStatus = Waiting;
    weapon.AttackProgress += dt;
    return recoil;
}

// What all pellets of one shot have in common. Fire fills it once and CreateBullet adds each
// pellet's own angle and offset. Target and Buffs can be empty entities.
struct Shot {
    Entity Shooter, Target, Buffs;
    int Atk;
    int Team;
    Float3 Chest, Muzzle;
    Float2 Direction;
    Quaternion Aim;
    SpriteUv Sprite;
};

void CreateBullet(const Shot& shot, const GunData& gun, const BulletDetailBuffer& pellet) {
    // Pellet angles are in degrees. The same turn goes into the rotation and the direction, so
    // that the picture points where the bullet flies.
    const Quaternion turn = Quaternion::RotateZ(pellet.Angle * Pi / 180);
    // Y runs along the barrel and is counted from one unit behind the muzzle: an offset of {0, 1}
    // starts exactly at the muzzle, {0, 0} one unit further back.
    const Float3 at = shot.Muzzle + shot.Aim * Float3{pellet.Offset.X, pellet.Offset.Y - 1, 0};
    SpriteUv sprite = shot.Sprite;
    if (shot.Direction.X > 0) sprite.Value = SpriteSheetUvSystem::NegativeUv(sprite.Value);
    // It comes from his chest, so that it hits who stands beside him; its range begins at the muzzle.
    const float barrel = Distance(shot.Chest.Xy(), at.Xy());
    const Entity bullet = Commands().Create(
        BulletData{shot.Shooter, shot.Atk, gun.AttackRepulseForce, 0, pellet.MaxPenetrateCount, pellet.MaxDistance,
                   -barrel},
        Buffer<EntityBuffer>(), AttackBuffData{shot.Buffs}, TeamId{shot.Team}, Translation{at},
        Rotation{shot.Aim * turn}, DirectionData{turn * Float3{shot.Direction.X, shot.Direction.Y, 0}},
        SpeedData(gun.BulletSpeed, shot.Chest), LocalToWorld{}, sprite, SpriteColor{}, SpriteMatrix{});
    // The rest is for bullets that follow a target. The index of -1 means that there is no path
    // yet, which makes SteerBullets ask for one.
    if (!pellet.IsTrack) return;
    Commands().Add(bullet, PathFollow{-1, {}, false, 0});
    Commands().Add(bullet, Buffer<PathPos>());
    Commands().Add(bullet, BulletTrackData{shot.Target, pellet.NeedFindNewTarget});
    Commands().Add(bullet, Scale{{1, 1, 1}});
    Commands().Add(bullet, IgnoreCollision{});
}

// Ring after ring, far beyond the screen.
Entity FindOtherTeam(Float3 at, int team) {
    constexpr int widest = 10;
    const int key = QuadrantSystem::GetQuadrantPosHashMapKey(at);
    Entity found;
    // The search ends with the first ring that holds somebody of another team, so the one found is
    // near, but not always the nearest. If ten rings out there is still nobody, the result is an
    // empty entity.
    for (int ring = 0; ring <= widest && !found; ++ring)
        QuadrantSystem::VisitRing(QuadrantSystem::QuadrantNativeMultiHashMap, key, ring,
                                  [&](const QuadrantData& other) {
                                      if (other.TeamId != team) found = other.Entity;
                                      return !found;
                                  });
    return found;
}

// What a magazine takes out of the supply.
int Refill(const GunData& gun, TotalBullet* supply) {
    // A gun without a supply always gets a full magazine. With one, a magazine of 30 and 12
    // bullets left gives 12 and leaves 0, and the next time it is empty Reload has the gun
    // dropped.
    if (!supply) return gun.MaxMagazineBulletCount;
    const int taken = std::min(supply->Count, gun.MaxMagazineBulletCount);
    supply->Count -= taken;
    return taken;
}

void ShowReloading(Entity gun, Entity holder) {
    const Translation* at = TryGet<Translation>(holder);
    const BoneData* bones = TryGet<BoneData>(holder);
    // Without a place for the sign there is none; the reloading itself goes on.
    if (!at || !bones) return;
    Commands().Create(Reloading{holder, gun}, Translation{at->Value + bones->HeadPos}, Rotation{}, Scale{{1, 1, 1}},
                      LocalToWorld{}, ReadOnlySpriteData::ReloadingSpriteUvScaleData, SpriteColor{}, SpriteMatrix{});
}

bool Holds(Entity holder, Entity weapon) {
    const LinkWeaponData* link = TryGet<LinkWeaponData>(holder);
    return link && (link->WeaponEntity == weapon || link->SecondaryWeaponEntity == weapon);
}

// The holder's attack is that of what is in hand.
int AttackOf(Entity gun, const WeaponData& weapon, const AttackData& holder) {
    // SwitchHands in the weapon system copies the attack of the weapon in hand to the holder. A
    // gun that fires from the back must therefore bring its own.
    const LinkWeaponData* link = TryGet<LinkWeaponData>(weapon.Parent);
    return link && link->SecondaryWeaponEntity == gun ? weapon.WeaponAtk : holder.WeaponAtk;
}

} // namespace

// Aims, fires and reloads guns, and steers the bullets that follow their targets.
class GunSystem final : public System {
    void OnUpdate() override;
    void Aim(float dt);
    void Fire();
    void SteerBullets(float dt);
    void Reload(float dt);
    void SpinSigns(float dt);
};

// The order lets one frame finish what it begins. Aim sets the rotation and the status that Fire
// reads, Fire can empty the magazine that Reload then looks at, and SpinSigns removes a sign in
// the same frame in which Reload has finished.
void GunSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    Aim(dt);
    Fire();
    SteerBullets(dt);
    Reload(dt);
    SpinSigns(dt);
}

void GunSystem::Aim(float dt) {
    ForEach(Without<DestroyTag>, [dt](Entity entity, const GunData& gun, WeaponData& weapon, Translation& at,
                                      Rotation& rotation, const HandleData& handle) {
        // A gun on the back can be told to fire, but stays there.
        const bool isInHand = WeaponSystem::IsInHand(entity, weapon);
        const bool isWaiting = weapon.AttackStatus == WeaponAttackStatus::Waiting;
        // A stunned holder has nothing in hand either, so his gun stops here with its status and
        // progress kept, and a shot already begun goes on after the stun.
        if (!isInHand && (isWaiting || !Holds(weapon.Parent, entity) || Has<Dizziness>(weapon.Parent))) return;
        if (isWaiting) weapon.AttackProgress = 0;
        const float recoil = isWaiting ? 0 : Recoil(weapon, gun, dt);
        // The place of a gun on the back is set by WeaponSystem::Carry.
        if (!isInHand) return;

        constexpr float kick = 8 * Pi / 180;
        const AttackAction* action = TryGet<AttackAction>(weapon.Parent);
        const Float2 target = action ? NormalizeSafe(action->RelativePosition.Xy()) : Float2();
        // Less angle is further up: a level gun at Pi / 2 is thrown up to 82 degrees from upright
        // at full recoil. Without an attack the gun is held level.
        const float angle = AngleFromUp(target) - kick * recoil;
        const Float3 pivot = ReadOnlySpriteData::WeaponHandlePivotArray[static_cast<size_t>(weapon.WeaponIndex)];
        const float rest = std::abs(pivot.Y), radius = rest + 0.1f * recoil;
        // Turning alone would move the grip out of the hand, so the gun travels on a circle round
        // it. The shift is nothing at angle 0 and {radius, radius} at Pi / 2. Recoil widens the
        // circle by up to 0.1, and the small negative Z keeps the gun before the body.
        at.Value = handle.Pos + pivot + Float3{radius * std::sin(angle), radius - radius * std::cos(angle), -0.01f};
        rotation.Value = Quaternion::RotateZ(angle);
    });
}

void GunSystem::Fire() {
    ForEach(Without<DestroyTag>,
            [](Entity entity, GunData& gun, WeaponData& weapon, const Rotation& rotation, const LocalToWorld& world,
               const Buffer<BulletDetailBuffer>& pellets, const AttackBuffData* buffs) {
                if (weapon.AttackStatus != WeaponAttackStatus::MakeDamage) return;
                const TeamId* team = TryGet<TeamId>(weapon.Parent);
                const AttackData* attack = TryGet<AttackData>(weapon.Parent);
                // This comes before any change, so a holder without a team or an attack costs no
                // bullet.
                if (!team || !attack) return;
                // Without this the gun would fire again in each frame of its recoil.
                weapon.AttackStatus = WeaponAttackStatus::Attacked;
                --gun.RemainBulletCount;

                const bool looksLeft = LooksLeft(weapon.Parent);
                Float2 direction = (rotation.Value * Float3{0, 1, 0}).Xy();
                // The gun's own rotation is always that of a holder who looks left. For one who
                // looks right it is mirrored by his scale, which the bullets do not inherit, so it
                // is done by hand here.
                if (!looksLeft) direction.X = -direction.X;
                const float angle = AngleFromUp(direction);
                // Turning by a positive angle leads from up to the left. A shot to the right, {1,
                // 0}, has the angle Pi / 2 and is turned by -Pi / 2.
                const Quaternion aim = Quaternion::RotateZ(looksLeft ? angle : -angle);
                const auto kind = static_cast<size_t>(weapon.WeaponIndex);
                const Float3 muzzle = ReadOnlySpriteData::MuzzleOffsetArray[kind];
                const AttackAction* action = TryGet<AttackAction>(weapon.Parent);
                const Translation* holder = TryGet<Translation>(weapon.Parent);
                const Float3 at = world.Value.Position() + aim * muzzle;
                // Without a position of the holder the muzzle stands in for his chest.
                const Shot shot{.Shooter = weapon.Parent,
                                .Target = action ? action->Target : Entity(),
                                .Buffs = buffs ? buffs->BuffEntity : Entity(),
                                .Atk = AttackOf(entity, weapon, *attack),
                                .Team = team->Value,
                                .Chest = holder ? holder->Value + Float3{0, 0.5f, 0} : at,
                                .Muzzle = at,
                                .Direction = direction,
                                .Aim = aim,
                                .Sprite = ReadOnlySpriteData::BulletSpriteUvScaleDataArray[kind]};
                for (const BulletDetailBuffer& pellet : pellets) CreateBullet(shot, gun, pellet);
                // The flash is a child of the gun and takes the muzzle's offset unturned, unlike
                // the bullets, which have no parent.
                SpriteSheetParticleSystem::CreateParticle({.Id = gun.ParticleId, .Position = muzzle, .Parent = entity});
                Commands().Create(AudioData{}, HumanGunShot{});
            });
}

// One that has lost its target flies straight on until it finds another.
void GunSystem::SteerBullets(float dt) {
    ForEach([dt](Entity bullet, PathFollow& follow, BulletTrackData& track, Rotation& rotation, Translation& at,
                 const TeamId& team, const DirectionData& direction, const SpeedData& speed) {
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        if (!Has<Translation>(track.TrackTarget) || Has<Dead>(track.TrackTarget)) {
            if (!track.NeedFindNewTarget) return DestroyCommands().Destroy(bullet);
            track.TrackTarget = FindOtherTeam(at.Value, team.Value);
        }
        const LocalToWorld* target = TryGet<LocalToWorld>(track.TrackTarget);
        // Path following is on only while there is a target; without one the bullet is moved here.
        follow.StartFollow = target;
        if (!target) {
            at.Value += direction.Value * (speed.Value() * dt);
            return;
        }
        const Float3 to = target->Value.Position();
        Int2 cell = grid.GetXY(at.Value);
        grid.ValidateGridPosition(cell.X, cell.Y);
        const Int2 targetCell = grid.GetXY(to);
        // In the target's own cell the bullet heads for its exact position. Otherwise a path is
        // requested if there is none, or if the index is down to 2 or less and the target has left
        // the cell where the path ends. Until then an old path is kept, which saves a search in
        // each frame.
        if (targetCell == cell)
            follow.EndWorldPos = to;
        else if (follow.PathNodeIndex == -1 ||
                 (follow.PathNodeIndex <= 2 && targetCell != grid.GetXY(follow.EndWorldPos)))
            Commands().Add(bullet, PathFindingParams{cell, targetCell, to, false});
        const float angle = AngleFromUp(NormalizeSafe(to.Xy() - at.Value.Xy()));
        rotation.Value = Quaternion::RotateZ(to.X < at.Value.X ? angle : -angle);
    });
}

// Whose supply has run out drops the gun.
void GunSystem::Reload(float dt) {
    ForEach(Without<DestroyTag>, [dt](Entity entity, GunData& gun, const WeaponData& weapon, TotalBullet* supply) {
        // Only an empty magazine is refilled, on the back as well as in hand.
        if (gun.RemainBulletCount > 0) return;
        if (supply && supply->Count <= 0) {
            if (Holds(weapon.Parent, entity) && !Has<DropWeapon>(weapon.Parent))
                Commands().Add(weapon.Parent, DropWeapon{});
            return;
        }
        // Tested before the flag is set, so that one reload shows one sign. A gun with a reload
        // time of 0 is full again in this same frame and shows none.
        if (!gun.Reloading && gun.ReloadTime > 0) ShowReloading(entity, weapon.Parent);
        gun.Reloading = true;
        gun.CurrentReloadProgress += dt;
        if (gun.CurrentReloadProgress < gun.ReloadTime) return;
        gun.CurrentReloadProgress = 0;
        gun.Reloading = false;
        gun.RemainBulletCount = Refill(gun, supply);
    });
}

void GunSystem::SpinSigns(float dt) {
    ForEach([dt](Entity sign, Translation& at, Rotation& rotation, const Reloading& of) {
        const Translation* holder = TryGet<Translation>(of.Parent);
        const BoneData* bones = TryGet<BoneData>(of.Parent);
        const GunData* gun = TryGet<GunData>(of.Weapon);
        // The sign is not owned by the gun or its holder, so it has to notice by itself that
        // either is gone or the reload is over.
        if (!holder || !bones || !gun || !gun->Reloading) return DestroyCommands().Destroy(sign);
        rotation.Value = rotation.Value * Quaternion::RotateZ(3 * dt);
        // The sign circles at a distance of 0.2 round a point 0.5 above the head. At 3 radians a
        // second a full turn takes about 2.1 seconds.
        at.Value = holder->Value + bones->HeadPos + rotation.Value * Float3{0, -0.2f, 0} + Float3{0, 0.5f, 0};
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::GunSystem)
