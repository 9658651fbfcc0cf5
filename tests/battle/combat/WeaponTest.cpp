/*
 * Arms units and follows their weapons through blows, shots, reloads, switches and loss. Give
 * creates a weapon for a holder, whose LinkWeaponData then names it as main or secondary, and the
 * weapon's attack shows up in the holder's AttackData. Tests order a single use by adding
 * UseWeapon to the weapon, or call Battle.Attack and let the unit fight by itself. One Battle
 * serves a whole test, so loops that repeat a fight mostly clear away their units before the next
 * round.
 */
#include "battle/Battle.h"

#include "battle/combat/BulletData.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "game/CenterControlComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// Ids as CreateWeapon and FindWeapon take them, so these tests depend on the loaded tables keeping
// them.
constexpr int Pistol = 0, Shotgun = 2, Machete = 3, Spear = 4;

struct Weapons : testing::Test {
    // The member hides the class of the same name, hence the qualified type. Battle::UsualFrame
    // still works inside the tests, because a name before :: is looked up among types and
    // namespaces only.
    Dusktide::Battle Battle;

    // The tables have to be loaded before the first Give, which looks the weapon up by its id.
    Weapons() {
        ConfigComponent::LoadNow();
        CenterControlComponent::LoadResource();
    }
    // Reads the new weapon back from the holder's link, out of the slot that isSecondary selects,
    // so the holder must exist.
    Entity Give(Entity holder, int weapon, int bullets = WeaponSystem::Unlimited, bool isSecondary = false) {
        WeaponSystem::CreateWeapon(holder, weapon, {-0.4f, 0.7f, 0}, bullets, isSecondary);
        const auto& link = Battle.Get<LinkWeaponData>(holder);
        return isSecondary ? link.SecondaryWeaponEntity : link.WeaponEntity;
    }
    int Rounds(Entity gun) { return Battle.Get<GunData>(gun).RemainBulletCount; }
    // Gives one order to fire and runs the frames. The count covers the whole world, so bullets
    // still flying from earlier shots are in it too.
    int Shoot(Entity gun, int frames = 3) { // returns the bullets in the air
        Battle.World.Add(gun, UseWeapon{});
        Battle.Run(frames);
        return Battle.World.Count(With<BulletData>);
    }
};

TEST_F(Weapons, MachetesHitAtOnceAndSpearsInTheMiddleOfTheirThrust) {
    // The hit must fall in exactly the last of these frames: the second for the machete, the
    // eighth for the spear. One frame earlier the zombie still has its full 100.
    const struct { int Weapon, Frames; } cases[] = {{Machete, 2}, {Spear, 2 + 6}};
    for (const auto& test : cases) {
        const Entity human = Battle.Human(), zombie = Battle.Zombie({.At = {6, 5.5f}});
        const Entity weapon = Give(human, test.Weapon);
        Battle.World.Add(
            human, AttackAction{.Target = zombie, .AttackStatus = AttackStatus::AttackTarget, .AttackAnimTime = 100});
        Battle.World.Add(weapon, UseWeapon{});
        Battle.Run(test.Frames - 1);
        EXPECT_EQ(Battle.Hp(zombie), 100);
        Battle.Run(1);
        EXPECT_EQ(Battle.Hp(zombie), 100 - Battle.Get<AttackData>(human).Atk());
        Battle.Run(60);
        EXPECT_EQ(Battle.Get<WeaponData>(weapon).AttackStatus, WeaponAttackStatus::Waiting);
    }
}

TEST_F(Weapons, HurtAsMuchHoweverFewFramesThereAre) {
    constexpr int submachineGun = 7, pole = 45;
    constexpr float hp = 100'000;
    for (const int weapon : {Machete, Spear, pole, Pistol, submachineGun}) {
        // Lets a fresh pair fight for 30 seconds at the given frame length and returns the HP
        // lost. Both are destroyed afterwards, or the next run would have extra fighters in the
        // same Battle.
        const auto damage = [&](float frame) {
            const Entity human = Battle.Human({.Speed = 0});
            const Entity victim = Battle.Human({.At = {6.2f, 5.5f}, .Speed = 0, .Hp = hp, .Atk = 0});
            // The victim is a human put on the zombies' team to make it an enemy. It cannot walk
            // or do harm, and without a ForceBuffer no blow can push it out of reach, so the
            // damage depends on the weapon's rhythm alone.
            Battle.World.Set(victim, TeamId{Constant::PlayerZombieTeamId});
            Battle.World.Remove<Buffer<ForceBuffer>>(victim);
            Give(human, weapon);
            Battle.Attack(human, victim);
            Battle.RunFor(30, frame);
            const float lost = hp - Battle.Hp(victim);
            Battle.World.Destroy(human);
            Battle.World.Destroy(victim);
            return lost;
        };
        const float usual = damage(Battle::UsualFrame);
        EXPECT_GT(usual, 0) << weapon;
        for (const float frame : {1 / 12.0f, Battle::SlowFrame})
            EXPECT_NEAR(damage(frame), usual, 0.04f * usual) << weapon << " at " << frame;
    }
}

TEST_F(Weapons, OnlyTheOneInHandCounts) {
    const Entity human = Battle.Human();
    Give(human, Machete, WeaponSystem::Unlimited, true);
    EXPECT_EQ(Battle.Get<AttackData>(human).WeaponAtk, 0);
    // With nothing in the main slot the order cannot be carried out yet, and it must stay on the
    // holder instead of being dropped.
    Battle.World.Add(human, SwitchWeapon{});
    Battle.Run(3);
    EXPECT_TRUE(Battle.World.Has<SwitchWeapon>(human)) << "waits for the other one";
    // The spear fills the main slot, and the waiting order then swaps the two. The copy of
    // AttackData is taken before that, to show that the machete's reach replaces the spear's.
    const Entity spear = Give(human, Spear);
    const AttackData withSpear = Battle.Get<AttackData>(human);
    Battle.Run(2);
    EXPECT_EQ(Battle.Get<LinkWeaponData>(human).SecondaryWeaponEntity, spear);
    EXPECT_NE(Battle.Get<AttackData>(human).WeaponAttackDistance, withSpear.WeaponAttackDistance);
    EXPECT_FALSE(Battle.World.Has<SwitchWeapon>(human));
}

TEST_F(Weapons, ANewOneTakesThePlaceOfTheOld) {
    const Entity human = Battle.Human(), onBack = Give(human, Machete, WeaponSystem::Unlimited, true);
    // The declarations run from left to right, so the shotgun pushes out the pistol at once,
    // before any frame is run. The machete is in the secondary slot and is not touched.
    const Entity old = Give(human, Pistol), now = Give(human, Shotgun);
    EXPECT_FALSE(Battle.World.Exists(old));
    Battle.World.Add(human, DropWeapon{});
    Battle.Run(3);
    EXPECT_FALSE(Battle.World.Exists(now));
    EXPECT_TRUE(Battle.World.Exists(onBack));
    // DropWeapon took only the main weapon; the secondary one goes when its holder dies.
    Battle.Hit(human, 1000).Run(5);
    EXPECT_FALSE(Battle.World.Exists(onBack)) << "it would stand upright on the body";
}

TEST_F(Weapons, FallFromTheHandsOfTheDeadAndTheGone) {
    const Entity dead = Battle.Human(), gone = Battle.Human();
    const Entity weapons[] = {Give(dead, Machete), Give(dead, Pistol, 10, true), Give(gone, Machete)};
    Battle.Hit(dead, 1000);
    // This holder vanishes without dying first, so its weapon has to notice the missing holder by
    // itself.
    Battle.World.Destroy(gone);
    Battle.Run(5);
    for (const Entity weapon : weapons) EXPECT_FALSE(Battle.World.Exists(weapon));
    // A holder that no longer exists is passed over in silence, while an id missing from the
    // tables throws.
    EXPECT_NO_THROW(WeaponSystem::CreateWeapon(gone, Pistol, {}, 1, false));
    EXPECT_THROW(WeaponSystem::CreateWeapon(dead, 9999, {}, 1, false), std::out_of_range);
}

TEST_F(Weapons, ZombiesShootHarderWithThePlayersHelp) {
    // The bonus of 5.9 counts as 5, being cut to a whole number. It goes to the zombie with the
    // gun, not to the human with the same gun nor to the zombie with the machete.
    UserData::Instance().StatValueDic = {{StatType::ZombieLongRangeDamage, 5.9f}};
    const Entity human = Battle.Human(), zombie = Battle.Zombie(), biter = Battle.Zombie();
    Give(human, Pistol);
    Give(zombie, Pistol);
    Give(biter, Machete);
    // The player is shared with other tests, so he is cleared before the checks. They still see
    // the bonus, since the attack was worked out when the weapons were given.
    UserData::Instance().Dispose();
    const int attack = Battle.Get<AttackData>(human).WeaponAtk;
    EXPECT_EQ(Battle.Get<AttackData>(zombie).WeaponAtk, attack + 5);
    EXPECT_EQ(Battle.Get<AttackData>(biter).WeaponAtk,
              ConfigComponent::Get<WeaponDatabase>()->FindWeapon(Machete)->Attack);
}

TEST_F(Weapons, GunsHitWhatTheyAimAt) {
    for (int i = 0; i < 12; ++i) {
        // Twelve targets, 30 degrees apart on a circle of radius 3: i = 3 gives the point (6, 9),
        // straight above the shooter.
        const float angle = static_cast<float>(i) * Pi / 6;
        const Float2 at{6 + 3 * std::cos(angle), 6 + 3 * std::sin(angle)};
        const Entity human = Battle.Human({.At = {6, 6}}), zombie = Battle.Zombie({.At = at});
        Give(human, Pistol);
        Battle.Attack(human, zombie);
        Battle.Run(15);
        EXPECT_LT(Battle.Hp(zombie), 100) << "at " << angle;
        Battle.World.Destroy(human);
        Battle.World.Destroy(zombie);
    }
}

TEST_F(Weapons, AShotIsOneRoundWhateverFliesOutOfIt) {
    const Entity shotgun = Give(Battle.Human(), Shotgun);
    const int rounds = Rounds(shotgun);
    const size_t pellets = ConfigComponent::Get<WeaponDatabase>()->FindWeapon(Shotgun)->BulletDataConfig.Detail.size();
    // Each entry in the weapon's bullet details flies as a bullet of its own, yet the magazine
    // loses one round for the whole shot.
    EXPECT_EQ(Shoot(shotgun), static_cast<int>(pellets));
    EXPECT_EQ(Rounds(shotgun), rounds - 1);

    const Entity fast = Give(Battle.Human(), Pistol);
    // The shot's animation now ends long before the ten frames do; the single order must not fire
    // again in the time that is left.
    Battle.World.Edit<GunData>(fast)->MaxAttackAnimTime = 0.05f;
    const int before = Rounds(fast);
    Shoot(fast, 10);
    EXPECT_EQ(Rounds(fast), before - 1) << "however short the shot";
}

TEST_F(Weapons, AnExcitedShooterFiresEveryShot) {
    const Entity gun = Give(Battle.Human(), Pistol);
    for (int frames = 1; frames < 20; ++frames) { // from one order to the next
        // Refilled to 20 so that ten orders never empty the magazine and no reload hides a lost
        // shot. Each order must cost one round, even when it comes one frame after the last.
        Battle.World.Edit<GunData>(gun)->RemainBulletCount = 20;
        for (int order = 0; order < 10; ++order) Shoot(gun, frames);
        EXPECT_EQ(Rounds(gun), 10) << "an order every " << frames << " frames";
    }
}

TEST_F(Weapons, GunsHitWhoeverStandsBesideTheShooter) {
    for (const int weapon : {Pistol, Shotgun})
        for (const Float2 way : {Float2{0.3f, 0}, {0.6f, 0}, {-0.6f, 0}, {0, 0.6f}, {0, -0.6f}, {0.5f, 0.5f}}) {
            const Entity human = Battle.Human(), zombie = Battle.Zombie({.At = Float2{5.5f, 5.5f} + way});
            const Entity gun = Give(human, weapon);
            Battle.World.Add(
                human,
                AttackAction{.Target = zombie, .AttackStatus = AttackStatus::AttackTarget, .AttackAnimTime = 100});
            Battle.Run(2);
            Shoot(gun, 6);
            EXPECT_LT(Battle.Hp(zombie), 100) << weapon << ": " << way.X << ", " << way.Y;
            Battle.World.Destroy(human);
            Battle.World.Destroy(zombie);
            // Gives stray bullets time to go before the next zombie is placed nearby.
            Battle.Run(30);
        }
}

TEST_F(Weapons, AnEmptyGunIsReloadedWhileThereAreBullets) {
    // Five bullets in all and a magazine of 3: the first reload brings 3, the second the 2 that
    // are left, and after that the gun is dropped.
    const Entity human = Battle.Human(), gun = Give(human, Pistol, 5);
    GunData& data = *Battle.World.Edit<GunData>(gun);
    data.MaxMagazineBulletCount = 3;
    data.ReloadTime = 0.5f;
    for (const int refill : {3, 2}) {
        Battle.World.Edit<GunData>(gun)->RemainBulletCount = 0;
        // Five frames are still within the ReloadTime of 0.5, so the magazine stays empty; twenty
        // more go past it.
        Battle.Run(5);
        EXPECT_EQ(Rounds(gun), 0);
        Battle.Run(20);
        EXPECT_EQ(Rounds(gun), refill);
    }
    Battle.World.Edit<GunData>(gun)->RemainBulletCount = 0;
    Battle.Run(5);
    EXPECT_FALSE(Battle.World.Exists(gun));
    // Losing the gun also takes its attack off the holder, and the drop must not stay pending for
    // the machete that follows.
    EXPECT_EQ(Battle.Get<AttackData>(human).WeaponAtk, 0);
    const Entity next = Give(human, Machete);
    Battle.Run(5);
    EXPECT_TRUE(Battle.World.Exists(next)) << "the next one is not dropped too";
}

TEST_F(Weapons, HomingBulletsGoRoundCornersAndFindNewTargets) {
    for (const bool findsNew : {false, true}) {
        const Entity human = Battle.Human({.At = {2, 2}}), zombie = Battle.Zombie({.At = {9, 2}});
        const Entity gun = Give(human, Pistol);
        BulletDetailBuffer& pellet = (*Battle.World.Edit<Buffer<BulletDetailBuffer>>(gun))[0];
        // Replaces the whole detail, so whatever is not named here falls back to its default. The
        // two rounds differ only in whether the bullet may look for a new target.
        pellet = {.IsTrack = true, .NeedFindNewTarget = findsNew};
        Battle.World.Add(human, AttackAction{.Target = zombie, .RelativePosition = {7, 0, 0}});
        ASSERT_EQ(Shoot(gun), 1);
        // The target goes while the bullet is in the air. The other zombie stands far off the line
        // of fire at y = 2, so only a bullet that seeks a new target can hurt it; in both cases no
        // bullet may be left at the end.
        Battle.World.Destroy(zombie);
        const Entity other = Battle.Zombie({.At = {5, 9}});
        Battle.Run(60);
        EXPECT_EQ(Battle.Hp(other) < 100, findsNew);
        EXPECT_EQ(Battle.World.Count(With<BulletData>), 0);
        Battle.World.DestroyAll();
    }
}

} // namespace
} // namespace Dusktide
