/*
 * Tests two habits of the squad's soldiers: changing from rifle to dagger when an enemy is close
 * during a reload, and taking ammunition from boxes that medics put down. The fixture arms
 * soldiers and reads the weapon in hand through its link, so bullets and weapon are those of
 * whatever the soldier holds at that moment.
 */
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

constexpr int Rifle = 1, Dagger = 3;

struct AntiZombieSquad : SpecialUnits {
    // Without the squad's logic the soldier is armed just the same, which makes him a fair
    // comparison for what the logic adds.
    Entity Soldier(Float2 at, int bullets = WeaponSystem::Unlimited, bool isOfTheSquad = true) {
        const Entity soldier = Battle.Human({.At = at, .Speed = 0});
        WeaponSystem::CreateWeapon(soldier, Rifle, {}, bullets, false);
        if (isOfTheSquad) Battle.Give(soldier, R"({"Class": "AntiZombieSquadLogicVariable"})");
        return soldier;
    }
    Entity InHand(Entity soldier) const { return Battle.Get<LinkWeaponData>(soldier).WeaponEntity; }
    // Belongs to the weapon in hand, so after a change of weapon it means another supply.
    TotalBullet& Supply(Entity soldier) { return *Battle.World.Edit<TotalBullet>(InHand(soldier)); }
    int Boxes() {
        int boxes = 0;
        Battle.World.ForEachInOrder([&](const EcsParticleSystem::SpriteSheetParticleData& particle) {
            boxes += particle.Id == static_cast<int>(SpriteSheetParticleValue::AmmoBox);
        });
        return boxes;
    }
};

TEST_F(AntiZombieSquad, DrawsTheBladeWhenSomebodyIsUponHimWhileHeReloads) {
    // The change takes both an empty magazine and an enemy nearer than 1.5. The second case fails
    // by distance, the third because 20 bullets are left.
    struct {
        float Distance;
        int BulletsLeft;
        bool Switches;
    } const cases[] = {{1.4f, 0, true}, {1.5f, 0, false}, {1.4f, 20, false}};
    for (const auto& [distance, bullets, switches] : cases) {
        SCOPED_TRACE(distance);
        SCOPED_TRACE(bullets);
        const Entity soldier = Soldier({2.5f, 5.5f});
        WeaponSystem::CreateWeapon(soldier, Dagger, {}, WeaponSystem::Unlimited, true);
        // It neither walks, hurts nor dies, so the distance and the fight stay as set up for all
        // 100 frames.
        const Entity zombie = Battle.Zombie({.At = {2.5f + distance, 5.5f}, .Speed = 0, .Hp = 1e6f, .Atk = 0});
        const Entity rifle = InHand(soldier);
        // An empty magazine is what makes him reload.
        Battle.World.Edit<GunData>(rifle)->RemainBulletCount = bullets;
        Battle.Attack(soldier, zombie);
        Battle.Run(10);
        EXPECT_EQ(InHand(soldier) != rifle, switches);

        Battle.Run(90); // the rifle is loaded again, but the fight goes on
        EXPECT_EQ(InHand(soldier) != rifle, switches);
        // The end of the fight, not the end of the reload, brings the rifle back.
        Battle.World.Remove<AttackAction>(soldier);
        Battle.Run(3);
        EXPECT_EQ(InHand(soldier), rifle);
        // The next case uses the same spot, so nobody may be left over from this one.
        Battle.World.Destroy(soldier);
        Battle.World.Destroy(zombie);
        Battle.Run(3);
    }
}

TEST_F(AntiZombieSquad, IsSuppliedByMedics) {
    const Entity medic = Battle.Human({.At = {5.5f, 5.5f}, .Speed = 0});
    const Entity soldier = Soldier({7.5f, 5.5f}, 40), stranger = Soldier({3.5f, 5.5f}, 40, false);
    // He stands 6.1 from the medic, beyond the radius of 3, and has no bullets from the start. His
    // need must not bring out a box.
    const Entity far = Soldier({11.6f, 5.5f}, 40);
    Supply(far).Count = 0;
    Battle.Give(medic, R"({"Class": "LogisticsMedicLogicVariable", "Value": {"AmmoBoxRadius": 3, "AmmoBoxCount": 1}})");
    Battle.Run(30);
    EXPECT_EQ(Boxes(), 0) << "nobody near lacks any";

    Supply(soldier).Count = Supply(stranger).Count = 5;
    Battle.Run(3);
    EXPECT_EQ(Boxes(), 1);
    Battle.Run(60);
    // The soldier gains about 20 bullets on top of his 5. The stranger is just as near but not of
    // the squad.
    EXPECT_NEAR(Supply(soldier).Count, 25, 2);
    EXPECT_EQ(Supply(stranger).Count, 5);
    EXPECT_EQ(Supply(far).Count, 0);
    EXPECT_EQ(Boxes(), 1) << "it was his only one";
}

} // namespace
} // namespace Dusktide
