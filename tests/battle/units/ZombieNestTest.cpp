/*
 * Checks a nest that opens after a wait, dies and leaves a crowd of weaker zombies. The weakness
 * comes from the player's own strength stat, so the tests compare that stat before and after. A
 * nest killed early, or one with an unknown zombie id, must bring nobody.
 */
#include "battle/units/SpecialUnits.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {
namespace {

struct Nests : SpecialUnits {
    Entity Place(int zombieId = Constant::DefaultZombieUnitId) {
        const Entity nest = Battle.Zombie({.Hp = 100});
        Battle.Give(nest, (R"({"Class": "ZombieNestLogicVariable", "Value": {
            "ZombieNumber": 12, "ZombieAttributeValue": 0.5, "WaitTime": 1, "ZombieId": )" +
                           std::to_string(zombieId) + "}}")
                              .c_str());
        return nest;
    }
    // The nest is a zombie itself and is counted here until it dies.
    std::vector<Entity> Hatched() { return Battle.World.Entities(With<ZombieData>, Without<Dead>); }
    float Strength() { return Player.GetStatValue(StatType::ZombieBasicAttributesTimes); }
};

TEST_F(Nests, OpenWithACrowdOfWeakerZombies) {
    const float usual = Strength();
    const Entity nest = Place();
    // Still within the wait of 1 second: the one found is the nest.
    Battle.Run(25);
    EXPECT_EQ(Hatched().size(), 1u);
    Battle.Run(10);
    EXPECT_TRUE(IsDead(nest));
    EXPECT_EQ(Battle.At(nest), (Float2{5.5f, 5.5f}));
    ASSERT_EQ(Hatched().size(), 12u);
    const auto full = static_cast<float>(ConfigComponent::Get<UnitDatabase>()->FindUnit(10000)->Hp);
    // ZombieAttributeValue is taken off the player's factor, not multiplied with it: a factor of 1
    // would leave half the hit points.
    EXPECT_FLOAT_EQ(Battle.Hp(Hatched()[0]), full * (usual - 0.5f));
    EXPECT_EQ(Strength(), usual) << "the player keeps what he has";
}

TEST_F(Nests, HatchNobodyInTheWallBesideThem) {
    const Entity nest = Place();
    // Only 0.02 from the border at 6, so the slightest scatter to the right would end in the wall.
    Battle.World.Set(nest, Translation{{5.98f, 5.5f, 0}});
    Battle.Run(33);
    ASSERT_EQ(Hatched().size(), 12u);
    for (const Entity zombie : Hatched()) EXPECT_LT(Battle.At(zombie).X, 6);
}

TEST_F(Nests, LoseTheirCrowdWithTheirLife) {
    const Entity nest = Place();
    // The nest dies well before its second is over, and the long run after that shows nothing
    // hatches later.
    Battle.Run(10).Hit(nest, 100).Run(60);
    EXPECT_TRUE(Hatched().empty());
}

TEST_F(Nests, AnUnknownKindCostsThePlayerNothing) {
    const float usual = Strength();
    Place(9998);
    Battle.Run(60);
    EXPECT_TRUE(Hatched().empty());
    // The stat must be the same afterwards even when there was nothing to spawn.
    EXPECT_EQ(Strength(), usual);
}

} // namespace
} // namespace Dusktide
