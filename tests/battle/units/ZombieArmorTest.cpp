/*
 * Checks a zombie whose armour lies in layers over its hit points. Hits wear down the last layer
 * of the buffer, losing one makes it immune for a moment, and a time without hits builds the
 * layers up again.
 */
#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct Armoured : testing::Test {
    Battle Field;
    Entity Zombie = Field.Zombie({.Speed = 0, .Hp = 200});

    Armoured() {
        Field.Give(Zombie, R"({"Class": "ZombieArmorLogicVariable", "Value": {
            "ArmorNumber": 2, "ArmorHpProportion": 0.25, "WaitRestoreHpTime": 1, "LockHpInterval": 0.5}})");
        // The armour is put on by a system, so it isn't there before the first frames.
        Field.Run(2);
    }
    std::vector<float> Layers() const {
        std::vector<float> layers;
        for (const ArmorData& layer : Field.Get<Buffer<ArmorData>>(Zombie)) layers.push_back(layer.Hp.CurrentValue);
        return layers;
    }
};

TEST_F(Armoured, LosesLayerAfterLayerBeforeItIsHurt) {
    // Each layer holds a quarter of the 200 hit points.
    EXPECT_EQ(Layers(), (std::vector<float>{50, 50}));
    Field.Hit(Zombie, 30).Run();
    EXPECT_EQ(Layers(), (std::vector<float>{50, 20}));
    // The second hit breaks a layer with 20 left; the other 10 are lost and don't reach the next
    // one.
    Field.Hit(Zombie, 30).Run().Hit(Zombie, 1000).Run();
    EXPECT_EQ(Layers(), (std::vector<float>{50})) << "for a moment after that nothing hurts";
    Field.Run(15).Hit(Zombie, 50).Run(16).Hit(Zombie, 60).Run();
    EXPECT_EQ(Layers(), std::vector<float>());
    // 60 × 1.5 is 90, taken from 200.
    EXPECT_EQ(Field.Hp(Zombie), 110) << "without armour it takes half as much again";
}

TEST_F(Armoured, PutsItsArmourOnAgainWhenLeftInPeace) {
    Field.Hit(Zombie, 50).Run(16).Hit(Zombie, 20).Run();
    // Even hits for 0 restart the wait, so 40 frames bring nothing back.
    for (int i = 0; i < 40; ++i) Field.Hit(Zombie, 0).Run();
    EXPECT_EQ(Layers(), (std::vector<float>{30}));
    Field.Run(30);
    EXPECT_EQ(Layers(), (std::vector<float>{50}));
    Field.Run(90);
    // The damaged layer fills first, then the missing one is added.
    EXPECT_EQ(Layers(), (std::vector<float>{50, 50}));
}

} // namespace
} // namespace Dusktide
