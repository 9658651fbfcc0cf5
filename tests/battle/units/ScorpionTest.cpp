/*
 * Checks when a zombie that sneaks up on its prey can be seen: it starts hidden, shows itself with
 * its first bite and may hide again after a while without wounds. A probability of 0 or 1 takes
 * the chance out of that last step.
 */
#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

std::string Scorpion(float probability) {
    return R"({"Class": "ScorpionLogicVariable", "Value": {"StealthInterval": 1, "SlowDownPercentage": 0.5,
               "StealthProbability": )" +
           std::to_string(probability) + "}}";
}

struct Sneaking : testing::Test {
    Battle Field;
    Entity Scorpion = Field.Zombie({.At = {5.5f, 5.5f}, .Speed = 1, .Hp = 1000});
    Entity Human = Field.Human({.At = {6, 5.5f}, .Speed = 0, .Hp = 1000});

    // Hiding shows in the component, in an alpha below 1 and in the slowing. The three must agree,
    // so each call is a check as well as an answer.
    bool IsHidden() const {
        const bool isHidden = Field.World.Has<ZombieStealth>(Scorpion);
        EXPECT_EQ(Field.Get<SpriteColor>(Scorpion).Value.W < 1, isHidden);
        EXPECT_EQ(Field.World.Has<SlowDown>(Scorpion), isHidden);
        return isHidden;
    }
};

TEST_F(Sneaking, EndsWithTheFirstBite) {
    // Inside the fixture the entity of the same name hides the function, hence the namespace.
    Field.Give(Scorpion, Dusktide::Scorpion(0).c_str());
    Field.Run(2);
    EXPECT_TRUE(IsHidden());
    Field.Attack(Human, Scorpion);
    Field.Attack(Scorpion, Human);
    Field.Run(20);
    EXPECT_EQ(Field.Hp(Scorpion), 1000) << "nobody strikes at what he doesn't see";
    Field.Run(20);
    EXPECT_LT(Field.Hp(Human), 1000);
    EXPECT_FALSE(IsHidden());
    Field.World.Destroy(Human);
    Field.Run(60);
    EXPECT_FALSE(IsHidden()) << "it never manages to hide again";
}

TEST_F(Sneaking, BeginsAgainAfterAWhileWithoutWounds) {
    Field.Give(Scorpion, Dusktide::Scorpion(1).c_str());
    Field.Attack(Scorpion, Human);
    // The condition itself runs the frame, so the loop ends right after the first bite.
    while (Field.Run().Hp(Human) == 1000) {
    }
    Field.World.Destroy(Human);
    // A wound in each frame starts the wait anew. These 50 frames would otherwise be enough, as
    // the 35 below are.
    for (int i = 0; i < 50; ++i) {
        Field.Hit(Scorpion, 1).Run();
        EXPECT_FALSE(IsHidden());
    }
    Field.Run(35);
    EXPECT_TRUE(IsHidden());
    Field.Hit(Scorpion, 1).Run();
    EXPECT_TRUE(IsHidden()) << "a stray bullet doesn't betray it";
}

} // namespace
} // namespace Dusktide
