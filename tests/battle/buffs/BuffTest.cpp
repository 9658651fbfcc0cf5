/*
 * Puts buff components on units of a small battle, runs it frame by frame and compares speed, hit
 * points, opacity or the presence of the component with what the elapsed time calls for. The first
 * test goes the long way, from JSON through a weapon's hit to the target; the later ones add
 * components directly. The fixture fixes the speed of the battle's clock, so that frame counts
 * stand for durations. Clock speed, pause and particle components are static and outlive a test,
 * so whoever changes them puts them back.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "engine/assets/Json.h"
#include "tables/units/BuffVariable.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// Frames of a tenth of a second.
struct Buffed : testing::Test {
    Dusktide::Battle Battle;

    // At speed 1 ten frames make one second of the battle's clock; at the 1.1 put back afterwards
    // they would make 1.1, and the durations below would no longer fit.
    Buffed() { TimeSystem::DefaultTimeSpeed = 1; }
    ~Buffed() override { TimeSystem::DefaultTimeSpeed = 1.1f; }
    void Run(int frames) {
        while (frames-- > 0) Battle.World.Update(0.1f);
    }
    float SpeedOf(Entity unit) { return Battle.Get<SpeedData>(unit).Value(); }
    // Hit points lost in so many frames.
    float Loss(Entity unit, int frames) {
        // Runs the battle itself, so these frames count towards the timing of whatever follows in
        // the test.
        const float before = Battle.Hp(unit);
        Run(frames);
        return before - Battle.Hp(unit);
    }
};

TEST_F(Buffed, AWeaponsBuffsReachTheirTargetOnceAndEnd) {
    const Entity unit = Battle.Zombie();
    const Entity weapon = Battle.World.Create(BuffCreator{}, Buffer<ActingOnEntityBuffer>());
    for (const auto& buff : FromJson<BuffVariables>(R"([
             {"Class": "SlowDownBuffVariable", "Value": {"Time": 0.45, "FixValue": {"Ratio": 0.5}}},
             {"Class": "LockHpBuffVariable", "Value": {"ConfigTime": 0.95}}])"))
        buff->AddComponent(Battle.World, weapon);
    const auto hit = [&] { Battle.World.Append(weapon, ActingOnEntityBuffer{unit, unit}); };
    hit();
    Run(2);
    EXPECT_FLOAT_EQ(SpeedOf(unit), 0.5f);
    EXPECT_EQ(Battle.Get<SlowDown>(unit).Creator, unit);
    hit(); // changes nothing
    Run(3);
    EXPECT_FLOAT_EQ(SpeedOf(unit), 0.5f);
    EXPECT_FLOAT_EQ(Battle.Hit(unit, 50).Hp(unit), 100);
    // Seven frames after the first hit the slowing of 0.45 seconds is over, while the lock of 0.95
    // has swallowed the blow of 50.
    Run(2);
    EXPECT_FLOAT_EQ(SpeedOf(unit), 1);
    EXPECT_FLOAT_EQ(Battle.Hp(unit), 100);
    Run(4);
    // Eleven frames are 1.1 seconds, past the lock's 0.95, so the same blow now costs its full 50.
    Battle.Hit(unit, 50);
    EXPECT_FLOAT_EQ(Loss(unit, 1), 50);
}

TEST_F(Buffed, SpeedsComeBackAsTheyWere) {
    const Entity unit = Battle.Zombie();
    Battle.World.Add(unit, SlowDown{.FixValue = {0.5f, 0}});
    Battle.World.Add(unit, Sprint{.FixValue = {1.75f, 0}});
    Battle.World.Add(unit, AdjustAttackInterval{.FixValue = {1, 0.25f}});
    Run(2);
    // Ratios add up on the basic speed: 1 - 0.5 + 1.75 = 2.25. The interval is divided by one plus
    // its ratio before the constant is added: 1 / (1 + 1) + 0.25 = 0.75.
    EXPECT_FLOAT_EQ(SpeedOf(unit), 2.25f);
    EXPECT_FLOAT_EQ(Battle.Get<AttackData>(unit).AttackInterval(), 0.75f);
    Battle.World.Set(unit, SlowDown{.FixValue = {0.9f, 0}}); // keeps what it began with
    Battle.World.Set(unit, Sprint{.FixValue = {1.5f, 0}});   // which a sprint does not
    Run(2);
    // 1 - 0.5 + 1.5 = 2; had the slowing taken up its new 0.9, this would be 1.6.
    EXPECT_FLOAT_EQ(SpeedOf(unit), 2);
    Battle.World.Remove<SlowDown>(unit);
    Battle.World.Remove<Sprint>(unit);
    Battle.World.Remove<AdjustAttackInterval>(unit);
    Run(1);
    EXPECT_FLOAT_EQ(SpeedOf(unit), 1);
    EXPECT_FLOAT_EQ(Battle.Get<AttackData>(unit).AttackInterval(), 1);
}

TEST_F(Buffed, HurtAsMuchHoweverFewFramesThereAre) {
    constexpr float hp = 100'000, seconds = 30, interval = 0.5f, atk = 10;
    const auto loss = [&](const auto& buff, float frame) {
        const Entity unit = Battle.Human({.Speed = 0, .Hp = hp, .Atk = 0});
        Battle.World.Add(unit, buff);
        Battle.RunFor(seconds, frame);
        const float lost = hp - Battle.Hp(unit);
        Battle.World.Destroy(unit);
        return lost;
    };
    const auto check = [&](const char* name, const auto& buff) {
        const float usual = loss(buff, Battle::UsualFrame);
        // 10 * 30 / 0.5 = 600 points are due, far below the unit's hit points, so it cannot die
        // early. A tenth of slack is about six blows; the slow frames get half of that, measured
        // against the usual ones.
        EXPECT_NEAR(usual, atk * seconds / interval, 0.1f * usual) << name;
        EXPECT_NEAR(loss(buff, Battle::SlowFrame), usual, 0.05f * usual) << name;
    };
    check("fire", OnFire{.Atk = atk, .AtkInterval = interval});
    check("poison", Poison{.Interval = interval, .Atk = atk});
    check("shock", ElectricShock{.Atk = atk, .AttackInterval = interval});
}

// Many units strike once a second and slow down for a second.
TEST_F(Buffed, RenewedWhileItEndsABuffGoesOn) {
    const Entity unit = Battle.Zombie();
    const Entity source = Battle.World.Create(Translation{});
    // The buff is renewed at frames 0, 5, 10 and 15, just as its 0.5 seconds run out, so its end
    // and its renewal meet.
    for (int frame = 0; frame < 20; ++frame) {
        if (frame % 5 == 0)
            Battle.World.ForEach(With<Translation>, [=](Entity entity) {
                if (entity == source) Commands().Add(unit, SlowDown{source, 0.5f, {0.5f, 0}});
            });
        Run(1);
        if (frame > 1) {
            EXPECT_FLOAT_EQ(SpeedOf(unit), 0.5f) << frame;
        }
    }
}

TEST_F(Buffed, TimeOnlyRunsWithTheBattle) {
    const Entity unit = Battle.Zombie();
    Battle.World.Add(unit, Dizziness{0.5f});
    Battle.World.Add(unit, Blinding{.Time = -1});
    TimeSystem::Pause();
    Run(20);
    EXPECT_TRUE(Battle.World.Has<Dizziness>(unit));
    // The fixture's destructor does not end a pause, so it must end here for later tests too.
    TimeSystem::Resume();
    Run(6);
    EXPECT_FALSE(Battle.World.Has<Dizziness>(unit));
    EXPECT_TRUE(Battle.World.Has<Blinding>(unit));
}

TEST_F(Buffed, WoundsThatGoOnHurtOnceAnInterval) {
    const Entity burning = Battle.Zombie(), wet = Battle.Zombie(), shocked = Battle.Zombie(), weak = Battle.Zombie();
    const Entity witch = Battle.Human({.At = {1.5f, 1.5f}});
    for (const Entity unit : {burning, wet}) Battle.World.Add(unit, OnFire{.Time = 3.55f, .Atk = 5, .AtkInterval = 1});
    // Keeps the fire from hurting at all. After the 5 seconds of this test the fire would be out
    // anyway, so it is the untouched 100 that proves it.
    Battle.World.Add(wet, AntiOnFire{.Time = 0});
    Battle.World.Add(shocked, ElectricShock{.Time = 1.95f, .Atk = 3, .AttackInterval = 0.5f});
    Battle.World.Add(weak, Poison{.Creator = witch, .Interval = 1, .NextAtkTime = 0.25f, .Atk = 7});
    // The first bite is due at 0.25 seconds and the next at 1.25, so one of 7 falls into this
    // second.
    EXPECT_FLOAT_EQ(Loss(weak, 10), 7);
    Run(40);
    // Fire strikes at once and after 1, 2 and 3 seconds, 4 * 5 = 20; the shock at 0, 0.5, 1 and
    // 1.5, 4 * 3 = 12.
    EXPECT_FLOAT_EQ(Battle.Hp(burning), 80);
    EXPECT_FLOAT_EQ(Battle.Hp(wet), 100);
    EXPECT_FLOAT_EQ(Battle.Hp(shocked), 88);
    EXPECT_FALSE(Battle.World.Has<OnFire>(wet));
}

TEST_F(Buffed, TheStealthyGetTheirOpacityBack) {
    const Entity unit = Battle.Zombie();
    // An opacity other than 1 tells getting the old value back from simply becoming opaque.
    Battle.World.Edit<SpriteColor>(unit)->Value.W = 0.6f;
    const auto alpha = [&] { return Battle.Get<SpriteColor>(unit).Value.W; };
    Battle.World.Add(unit, Stealth{.Time = 1.05f});
    Run(2);
    EXPECT_LT(alpha(), 0.6f);
    EXPECT_GT(alpha(), 0);
    Run(7);
    EXPECT_EQ(alpha(), 0);
    Run(4);
    EXPECT_FLOAT_EQ(alpha(), 0.6f);
}

TEST_F(Buffed, EachBlindnessShowsASignOfItsOwn) {
    // One element more than the enum's value, so that it is a valid index.
    const std::vector<EcsParticleSystem::SpriteSheetParticle> particles(
        static_cast<size_t>(SpriteSheetParticleValue::Blinding) + 1);
    SpriteSheetParticleSystem::GenerateParticleComponent(particles);
    const auto signs = [&] { return Battle.World.Count(With<EcsParticleSystem::SpriteSheetParticleData>); };
    const Entity unit = Battle.Zombie();
    Battle.World.Add(unit, BoneData{});
    for (int time = 0; time < 2; ++time) {
        Battle.World.Add(unit, Blinding{.MissProbability = 1});
        Run(3);
        EXPECT_EQ(signs(), 1);
        Battle.World.Remove<Blinding>(unit);
        Run(2);
        EXPECT_EQ(signs(), 0);
    }
    SpriteSheetParticleSystem::GenerateParticleComponent({});
}

TEST_F(Buffed, SomeFeedOnTheirComrades) {
    const auto wounded = [&](Float2 at) {
        const Entity unit = Battle.Zombie({.At = at, .Speed = 0});
        Battle.World.Edit<HPData>(unit)->Hp.CurrentValue = 20;
        return unit;
    };
    const Entity ghoul = wounded({5.5f, 5.5f}), lonely = wounded({0.5f, 0.5f}), patient = wounded({11.5f, 11.5f});
    Run(1); // until everybody is found
    Battle.World.Add(ghoul, AbsorbDeadBody{.Ratio = 0.01f});
    Battle.World.Add(lonely, AbsorbZombie{.Ratio = 0.1f});
    Battle.World.Add(patient, Heal{.Value = 1000});
    for (const Float2 at : {Float2{5.5f, 5.5f}, Float2{1.5f, 5.5f}, Float2{9.5f, 9.5f}, Float2{5.5f, 10.5f}})
        Battle.World.Add(Battle.Zombie({.At = at}), Dead{});
    Battle.World.Add(Battle.Human({.At = {5.5f, 6.5f}}), Dead{});
    Run(10);
    // Five bodies lie 0, 4, 5.7, 5 and 1 away and three of them count: 20 + 3 * 0.01 * 100 = 23.
    // The lonely one gains 0.1 * 100 once, and healing by 1000 stops at the maximum.
    EXPECT_NEAR(Battle.Hp(ghoul), 23, 0.01f) << "three bodies in reach";
    EXPECT_NEAR(Battle.Hp(lonely), 30, 0.01f) << "of itself";
    EXPECT_FLOAT_EQ(Battle.Hp(patient), 100);
}

TEST_F(Buffed, AmmunitionComesInWholeBullets) {
    const Entity gun = Battle.World.Create(TotalBullet{10, 0}, AddAmmo{.PerAmmoCount = 3});
    Run(41);
    EXPECT_NEAR(Battle.Get<TotalBullet>(gun).Count, 12, 1);
}

} // namespace
} // namespace Dusktide
