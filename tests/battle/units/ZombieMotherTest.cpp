/*
 * Checks a zombie that bears others while it attacks. A birth needs an attack order, an enemy
 * within the radius and a free cell before her, and the cooldown spaces births out until the set
 * number is reached. The tests count all zombies on the field, the mother included.
 */
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct Mothers : SpecialUnits {
    Entity Place(int births, Float2 at = {5.5f, 5.5f}) {
        const Entity mother = Battle.Zombie({.At = at, .Speed = 0, .Hp = 1000});
        Battle.Give(mother, (R"({"Class": "ZombieMotherLogicVariable", "Value": {
            "ZombieId": 10000, "CheckRadius": 1.5, "ColdDown": 1, "ZombieNumber": )" +
                             std::to_string(births) + "}}")
                                .c_str());
        return mother;
    }
    int Zombies() { return Battle.World.Count(With<ZombieData>); }
};

TEST_F(Mothers, BearOneAfterTheOtherBeforeAnEnemy) {
    const Entity mother = Place(2);
    const Entity enemy = Battle.Human({.At = {6.5f, 5.5f}, .Speed = 0, .Hp = 10000});
    Battle.Run(60);
    EXPECT_EQ(Zombies(), 1) << "she attacks nobody yet";
    Battle.Attack(mother, enemy);
    // Just short of the cooldown of 1 second, so the first child is there but not yet the second.
    Battle.Run(29);
    ASSERT_EQ(Zombies(), 2);
    // The child appears one cell away, on the side where the enemy stands.
    for (const Entity zombie : Battle.World.Entities(With<ZombieData>))
        EXPECT_LT(Distance(Battle.At(zombie), Float2{zombie == mother ? 5.5f : 6.5f, 5.5f}), 0.1f);
    // She is stunned while giving birth, and must be free again once all are born.
    EXPECT_TRUE(Battle.World.Has<Dizziness>(mother));
    Battle.Run(150);
    EXPECT_EQ(Zombies(), 3) << "two are all";
    EXPECT_FALSE(Battle.World.Has<Dizziness>(mother));
}

TEST_F(Mothers, NeedTheEnemyNearAndAFreePlace) {
    // The radius of 1.5 includes its edge: an enemy at 7 is near enough, one at 7.1 is not.
    const struct {
        Float2 Enemy;
        bool IsBlocked;
        int Births;
    } cases[] = {{{7, 5.5f}, false, 1}, {{7.1f, 5.5f}, false, 0}, {{7, 5.5f}, true, 0}};
    for (const auto& test : cases) {
        // This is the cell where the child would appear. The grid is shared, so each case sets it
        // anew.
        MapSystem::PathFindingGrid.SetGridObject(6, 5, {!test.IsBlocked});
        const Entity mother = Place(1);
        const Entity enemy = Battle.Human({.At = test.Enemy, .Speed = 0, .Hp = 10000});
        Battle.Attack(mother, enemy);
        Battle.Run(40);
        EXPECT_EQ(Zombies(), 1 + test.Births);
        // The next case counts from zero again.
        Battle.World.DestroyAll();
    }
}

} // namespace
} // namespace Dusktide
