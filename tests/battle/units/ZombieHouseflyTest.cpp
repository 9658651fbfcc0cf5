/*
 * Checks a zombie that breeds flies, carries up to two and sends them out to bite. Carried flies
 * speed it up, and they are released only after it has walked a set distance. The tests choose
 * that distance to keep the flies at home or let them go.
 */
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct Houseflies : SpecialUnits {
    Entity Breeder = Battle.Zombie({.At = {2.5f, 5.5f}, .Speed = 1, .Atk = 10});

    // The distance comes as text because it is pasted straight into the JSON.
    void Breed(const char* walksFirst) {
        Battle.Give(Breeder, (R"({"Class": "ZombieHouseflyDataLogicVariable", "Value": {
            "CarryCount": 2, "ReleaseCount": 1, "Range": [9, 5], "AtkRange": [10, 10], "CritProbability": 1,
            "AtkRatio": 5, "MoveDistanceBeforeRelease": )" +
                              std::string(walksFirst) + "}}")
                                 .c_str());
    }
};

TEST_F(Houseflies, CarryTheirBreederFasterTheMoreThereAre) {
    Breed("5");
    const Entity human = Battle.Human({.At = {4.5f, 5.5f}, .Speed = 0});
    Battle.Run(5);
    // The first fly adds 0.75 to the speed of 1, the second only 0.5.
    EXPECT_FLOAT_EQ(Battle.Get<SpeedData>(Breeder).Value(), 1.75f);
    Battle.Run(600);
    EXPECT_FLOAT_EQ(Battle.Get<SpeedData>(Breeder).Value(), 2.25f) << "it can't carry more than two";
    EXPECT_EQ(Battle.Hp(human), 100) << "it hasn't walked yet";
}

TEST_F(Houseflies, BiteSixTimesWhoeverIsNearAlsoBehindAWall) {
    Breed("0");
    const Entity near = Battle.Human({.At = {3.5f, 6.5f}, .Speed = 0, .Hp = 1000});
    // It is 5 to the side, beyond half of the range's width of 9.
    const Entity outside = Battle.Human({.At = {7.5f, 5.5f}, .Speed = 0});
    // These stand in range as well, and LockHp keeps them from dying of the bites.
    for (int i = 0; i < 20; ++i) Battle.World.Add(Battle.Human({.At = {3.5f, 4.5f}, .Speed = 0}), LockHp{});
    Battle.Walk(Breeder, {2.5f, 5.8f});
    Battle.Run(500);
    // Five bites of 10 and a last one of 5 × 10 make 100.
    EXPECT_EQ(Battle.Hp(near), 900) << "the last bite is as bad as five of the zombie's own";
    EXPECT_EQ(Battle.Hp(outside), 100);
}

TEST_F(Houseflies, AreGoneWithTheirBreeder) {
    Breed("0");
    Battle.Run(300);
    const int particles = Battle.World.Count(With<EcsParticleSystem::SpriteSheetParticleData>);
    Battle.World.Destroy(Breeder);
    Battle.Run(3);
    // Both carried flies are particles of their own and must go too, a few frames after the
    // breeder.
    EXPECT_EQ(Battle.World.Count(With<EcsParticleSystem::SpriteSheetParticleData>), particles - 2);
}

} // namespace
} // namespace Dusktide
