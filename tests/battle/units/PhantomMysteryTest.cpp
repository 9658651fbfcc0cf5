/*
 * Checks the tricks of a magician: he strews roses and reappears at one of them, whirls those
 * around him, and splits into copies as he loses health. Most tests arm him and set his behaviour
 * through JSON, where a StatusTime of -100 holds him in it for a long while. The last one takes
 * him from the Bosses fixture to see the whirl announced in time. Particles and components tell
 * what he has left on the field.
 */
#include "battle/bosses/Bosses.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/hazards/BlackHole.h"
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

constexpr int MagicWand = 51;

struct PhantomMystery : SpecialUnits {
    Entity Magician(const char* behavior, float statusTime = 0, const Fighter& fighter = {.Speed = 0, .Hp = 1000}) {
        const Entity magician = Battle.Human(fighter);
        WeaponSystem::CreateWeapon(magician, MagicWand, {}, WeaponSystem::Unlimited, false);
        const std::string logic = R"({"Class": "PhantomMysteryLogicVariable", "Value": {"Behavior": ")" +
                                  std::string(behavior) + R"(", "StatusTime": )" + std::to_string(statusTime) + "}}";
        Battle.Give(magician, logic.c_str());
        return magician;
    }
    // Roses are mere particles without a component of their own, so their sprite id tells them
    // from other effects.
    std::vector<Entity> Roses() {
        std::vector<Entity> roses;
        Battle.World.ForEachInOrder([&](Entity entity, const EcsParticleSystem::SpriteSheetParticleData& particle) {
            if (particle.Id == static_cast<int>(SpriteSheetParticleValue::MagicNobleFlowerSign))
                roses.push_back(entity);
        });
        return roses;
    }
    // A copy is armed as he is, so the armed units are counted and he himself is taken off. This
    // holds while he is in the world and nobody else carries a weapon.
    int Copies() { return Battle.World.Count(With<UnitData>, With<LinkWeaponData>) - 1; }
};

TEST_F(PhantomMystery, VanishesAndComesBackAtOneOfHisRoses) {
    const Entity magician = Magician("NormalAttack", -100, {.Speed = 0, .Hp = 1000});
    // It survives 300 frames of fighting and does no harm itself. At 6.2 it stands in cell 6, next
    // to his own cell 5, so the roses show whose cell was chosen.
    const Entity zombie = Battle.Zombie({.At = {6.2f, 5.5f}, .Speed = 0, .Hp = 1e6f, .Atk = 0});
    Battle.Run(3);
    Battle.Attack(magician, zombie);
    Battle.Run(300);
    const std::vector<Entity> roses = Roses();
    ASSERT_EQ(roses.size(), 7u) << "he has no more in his sleeve";
    for (Entity rose : roses)
        EXPECT_EQ(MapSystem::PathFindingGrid.GetXY(Battle.At(rose)), (Int2{6, 5})) << "in the cell of his target";
    Battle.World.Remove<AttackAction>(magician);

    const auto alpha = [&] { return Battle.Get<SpriteColor>(magician).Value.W; };
    Battle.World.Add(magician, Stealth{magician, 0.5f});
    // After 14 frames he is almost invisible but still in his old place: the jump comes after the
    // fading, so nobody sees him move.
    Battle.Run(14);
    EXPECT_LT(alpha(), 0.1f);
    EXPECT_EQ(Battle.At(magician), (Float2{5.5f, 5.5f}));
    Battle.Run(30);
    EXPECT_EQ(alpha(), 1);
    // The positions are compared exactly, since he takes over that of the rose.
    EXPECT_TRUE(std::ranges::any_of(roses, [&](Entity rose) { return Battle.At(rose) == Battle.At(magician); }));
}

TEST_F(PhantomMystery, WhirlsEverybodyButHimself) {
    const Entity magician = Magician("WhirlwindOfRoses", -100);
    const Entity zombie = Battle.Zombie({.At = {7.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    const Entity comrade = Battle.Human({.At = {3.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    // It stands 3.1 from him, just too far for the whirl; the other two stand 2 away on either
    // side.
    const Entity outside = Battle.Zombie({.At = {5.5f, 8.6f}, .Speed = 0, .Hp = 1000});
    Battle.Run(30);
    for (const Entity hit : {zombie, comrade}) {
        EXPECT_LT(Battle.Hp(hit), 1000);
        // Both started exactly 2 away, so any smaller distance means that they were pulled.
        EXPECT_LT(std::abs(Battle.At(hit).X - 5.5f), 2) << "it draws them in";
    }
    Battle.Run(300);
    EXPECT_EQ(Battle.Hp(zombie), 750);
    EXPECT_EQ(Battle.Hp(outside), 1000);
    EXPECT_EQ(Battle.Hp(magician), 1000);
    // The whirl must have ended by itself, or it would go on hurting after the 250 counted above.
    EXPECT_EQ(Battle.World.Count(With<BlackHole>), 0);
}

TEST_F(PhantomMystery, SplitsAsHeIsHurt) {
    const Entity magician = Magician("NormalAttack", -100, {.Speed = 0, .Hp = 1000, .Atk = 10});
    Battle.Run(30);
    EXPECT_EQ(Copies(), 0);
    int most = 0;
    // The hits add up to 900 of his 1000 health, so he lives through them all. Copies come and go
    // meanwhile, which is why the highest number is kept and not the last.
    for (int hit = 0; hit < 18; ++hit) {
        Battle.Hit(magician, 50).Run(4);
        most = std::max(most, Copies());
    }
    EXPECT_GE(most, 4);
    EXPECT_LE(most, 6) << "the oldest vanish";
    Battle.World.ForEachInOrder(With<LinkWeaponData>, [&](Entity unit, const AttackData& attack, const HPData& hp) {
        if (unit == magician) return;
        // A copy has six tenths of his attack of 10. It keeps his full original health but is
        // itself below it.
        EXPECT_EQ(attack.BasicAtk, 6);
        EXPECT_EQ(hp.Hp.OriginalValue, 1000);
        EXPECT_LT(hp.Hp.CurrentValue, 1000);
    });
}

struct Orlo : Bosses {
    Orlo() : Bosses(58) {}
};

TEST_F(Orlo, ShowsWhereHeWillWhirlAndFallsWithoutLightning) {
    Victim({2, 0});
    ASSERT_TRUE(Until(60, [&] { return Intends("[Boss.Whirl]"); }));
    // No whirl 3 frames before the second is over and one whirl 5 frames after it: that is the
    // leeway for the warning, which must be gone by then.
    Battle.Run(Second - 3);
    EXPECT_EQ(Count<BlackHole>(), 0);
    Battle.Run(8);
    EXPECT_EQ(Count<BlackHole>(), 1);
    EXPECT_FALSE(Intends("[Boss.Whirl]"));
    Battle.Hit(Boss, 1e7f).Run(5);
    EXPECT_TRUE(IsDead(Boss));
    EXPECT_EQ(Effects(SpriteSheetParticleValue::HeroDyingThunder), 0);
}

} // namespace
} // namespace Dusktide
