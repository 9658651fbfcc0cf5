/*
 * Checks a zombie that drags others to itself and, after a wait, becomes one new unit with them.
 * The tests place it among possible victims, run some frames and look at who is dead, who is still
 * slowed and who lives at the end. They also cover the ways out: a victim that leaves or isn't
 * needed, and a mix that dies too early. The last test is about tables from which a unit draws its
 * gifts by chance.
 */
#include "battle/combat/BulletData.h"
#include "battle/combat/WeaponData.h"
#include "battle/units/SpecialUnits.h"

#include <set>

namespace Dusktide {

// A component made for the last test, which asks for its presence alone; that is why it is empty.
struct Charm {};
REFLECT(Charm)
struct CharmLogicVariable : UnitLogicVariable<Charm> {};
// Registers the class with the common base of unit logic, so that the JSON below can name it.
REFLECT_DERIVED(CharmLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct Mixing : SpecialUnits {
    // The count is how many others the mix needs, itself not included. The wait is a string
    // because it is pasted into the JSON as it stands.
    Entity Place(int count, Float2 at = {5.5f, 5.5f}, const std::string& wait = "1") {
        const Entity mix = Battle.Zombie({.At = at});
        Battle.Give(mix, (R"({"Class": "MixDataLogicVariable", "Value": {
            "CheckRadius": 3, "ZombieId": 10015, "MixWaitTime": )" +
                          wait + R"(, "MixZombieNumber": )" + std::to_string(count) + "}}")
                             .c_str());
        return mix;
    }
    // The fallen stay in the world for a while and carry Dead, so they have to be left out.
    std::vector<Entity> Living() { return Battle.World.Entities(With<ZombieData>, Without<Dead>); }
    // back() needs a list that isn't empty, so check the number of the living before calling this.
    Entity Newest() { return Living().back(); }
};

TEST_F(Mixing, ManyBecomeOneThatIsStrongerThanEach) {
    const Entity mix = Place(3);
    Battle.Zombie({.At = {3.5f, 5.5f}, .Hp = 100, .Atk = 10});
    Battle.Zombie({.At = {7.5f, 5.5f}, .Hp = 100, .Atk = 10});
    const Entity giant = Battle.Zombie({.At = {5.5f, 7.5f}, .Hp = 200, .Atk = 40});
    SetHp(giant, 5); // its wounds don't count
    Battle.Run(30);
    // All three are swallowed by now, but the mix still stands through its wait of 1. The new unit
    // comes after that.
    EXPECT_EQ(Living(), std::vector{mix});
    EXPECT_EQ(Battle.At(mix), (Float2{5.5f, 5.5f}));
    Battle.Run(60);
    ASSERT_EQ(Living().size(), 1u);
    const Entity heap = Newest();
    EXPECT_NE(heap, mix);
    EXPECT_EQ(Battle.Hp(heap), 300);
    EXPECT_EQ(Battle.Get<AttackData>(heap).BasicAtk, 20);
    EXPECT_EQ(Battle.Get<SpeedData>(heap).Value(), 1);
}

TEST_F(Mixing, DragsAsFastHoweverFewFramesThereAre) {
    // Adds up the frames until the zombie is swallowed, or gives about 10 if it never is. The mix
    // needs two and gets one, so it isn't completed while the time is taken. It is destroyed
    // afterwards so that it can't pull in the next round.
    const auto seconds = [&](float frame) {
        const Entity mix = Place(2), zombie = Battle.Zombie({.At = {8, 5.5f}});
        float passed = 0;
        for (; !IsDead(zombie) && passed < 10; passed += frame) Battle.World.Update(frame);
        Battle.World.Destroy(mix);
        return passed;
    };
    const float usual = seconds(Battle::UsualFrame);
    // Time passes in whole frames, so the result may overshoot by up to one slow frame; the 15
    // percent come on top.
    EXPECT_NEAR(seconds(Battle::SlowFrame), usual, 0.15f * usual + Battle::SlowFrame);
}

TEST_F(Mixing, WhoIsNotNeededWalksOn) {
    // One place is free. The nearer zombie starts 1 away and takes it before the late one, which
    // has 2.5 to go.
    Place(1);
    Battle.Zombie({.At = {6.5f, 5.5f}});
    const Entity late = Battle.Zombie({.At = {5.5f, 8}});
    Battle.Run(5);
    EXPECT_EQ(Battle.Get<SpeedData>(late).Value(), 0) << "it is dragged along";
    Battle.Run(120);
    EXPECT_FALSE(IsDead(late));
    EXPECT_EQ(Battle.Get<SpeedData>(late).Value(), 1);
    // These are the late zombie and the new unit; the mix and the nearer zombie are gone.
    EXPECT_EQ(Living().size(), 2u);
}

TEST_F(Mixing, SomeAreNeverTaken) {
    Place(3, {6, 6}); // on the corner of four cells
    const Entity prevented = Battle.Zombie({.At = {7.5f, 5.5f}});
    Battle.World.Add(prevented, PreventMix{});
    const Entity human = Battle.Human({.At = {3.5f, 5.5f}, .Speed = 0});
    const Entity far = Battle.Zombie({.At = {1.5f, 1.5f}});
    const Entity taken = Battle.Zombie({.At = {6, 4}});
    Battle.Run(90);
    // The first two stand within the radius of 3, about 1.6 and 2.55 away, so distance isn't what
    // spares them; the far one is about 6.4 away. The one taken, 2 away, proves that the mix was
    // at work.
    for (const Entity spared : {prevented, human, far}) EXPECT_FALSE(IsDead(spared));
    EXPECT_TRUE(IsDead(taken));
}

TEST_F(Mixing, NobodyStaysHeldForNothing) {
    // Nine are needed and two are there, so the mix can't be completed and whoever is released
    // must be released for another reason.
    const Entity mix = Place(9);
    const Entity mole = Battle.Zombie({.At = {7.5f, 5.5f}}), late = Battle.Zombie({.At = {5.5f, 8}});
    const auto isHeld = [&](Entity zombie) { return Battle.World.Has<SlowDown>(zombie); };
    Battle.Run(5);
    EXPECT_TRUE(isHeld(mole));
    Battle.World.Add(mole, LockHp{}); // it burrows
    // This zombie has no burrowing logic, so the test sets both signs by hand: the locked health
    // and the loss of the forces that act on it.
    Battle.World.Remove<Buffer<ForceBuffer>>(mole);
    Battle.Run(5);
    EXPECT_FALSE(isHeld(mole));
    EXPECT_TRUE(isHeld(late));
    Battle.Hit(mix, 1000).Run(5);
    EXPECT_FALSE(isHeld(late));
    Battle.Run(90);
    EXPECT_FALSE(IsDead(late)) << "the dead make nothing of it";
}

TEST_F(Mixing, WhoIsDeliveredElsewhereStaysThere) {
    Place(3);
    const Entity delivered = Battle.Zombie({.At = {3.5f, 5.5f}});
    Battle.Run(5);
    EXPECT_TRUE(Battle.World.Has<SlowDown>(delivered));
    // This is about 6.4 from the mix, beyond its radius of 3. The exact comparison below shows
    // that no rest of the pull moves the zombie on.
    const Float2 there{1.5f, 0.5f};
    Battle.World.Set(delivered, Translation{{there.X, there.Y, 0}});
    Battle.Run(15);
    EXPECT_EQ(Battle.At(delivered), there);
    EXPECT_FALSE(Battle.World.Has<SlowDown>(delivered));
}

TEST_F(Mixing, MayNeedNoTime) {
    const Entity mix = Place(1, {5.5f, 5.5f}, "0");
    Battle.Zombie({.At = {6.5f, 5.5f}});
    Battle.Run(60);
    EXPECT_TRUE(IsDead(mix));
    // The one left is the new unit, for the mix and its victim have both gone into it.
    EXPECT_EQ(Living().size(), 1u);
}

TEST_F(Mixing, AMixOfNobodyIsAMistakeInTheTable) {
    // A number of 0 must not count as a mix that is already full: both zombies live on and this
    // one isn't left dizzy.
    const Entity mix = Place(0);
    Battle.Zombie({.At = {6.5f, 5.5f}});
    Battle.Run(60);
    EXPECT_EQ(Living().size(), 2u);
    EXPECT_FALSE(Battle.World.Has<Dizziness>(mix));
}

TEST_F(Mixing, WhatItBecomesIsASurprise) {
    // Gathers the different outcomes of 60 draws. A gift is spelled in a fixed order, so a pair
    // reads the same whichever half was drawn first. If three outcomes are equally likely, a given
    // one stays away with a chance of (2/3)^60, about 3 in 100 billion, so the test can demand
    // them all.
    const auto draw = [&](const std::string& kind, const std::string& lists) {
        std::set<std::string> gifts;
        for (int i = 0; i < 60; ++i) {
            const Entity unit = Battle.Zombie();
            Battle.Give(unit, (R"({"Class": ")" + kind + R"(LogicVariable", )" + lists + "}").c_str());
            std::string gift;
            if (Battle.World.Has<AvoidBulletData>(unit)) gift += "avoids ";
            if (Battle.World.Has<Charm>(unit)) gift += "charms ";
            if (Battle.World.Has<LinkWeaponData>(unit)) gift += "armed";
            gifts.insert(gift);
        }
        return gifts;
    };
    using Gifts = std::set<std::string>;
    const std::string all = R"("WeaponLogicList": [{"DefaultWeaponId": 3}],
        "UnitLogicList": [{"Class": "AvoidBulletLogicVariable"}, {"Class": "CharmLogicVariable"}])";
    EXPECT_EQ(draw("MixIData", all), (Gifts{"avoids ", "charms ", "armed"}));
    // Two draws never give the same gift twice, which leaves three pairs out of three gifts.
    EXPECT_EQ(draw("MixIIData", all), (Gifts{"avoids charms ", "avoids armed", "charms armed"}));
    const std::string one = R"("UnitLogicList": [{"Class": "CharmLogicVariable"}])";
    // Without a list of weapons a single draw may come up empty, while two draws find the charm
    // every time.
    EXPECT_EQ(draw("MixIData", one), (Gifts{"charms ", ""}));
    EXPECT_EQ(draw("MixIIData", one), Gifts{"charms "});
}

} // namespace
} // namespace Dusktide
