/*
 * Runs a boss who calls dogs, leaps, whirls, strengthens a dog and gets angry, one skill at a
 * time. Each test first gives him his skills as JSON through GiveHim, then places dogs or zombies
 * and steps the battle by frames. Health, positions and components are read between the steps, so
 * the numbers of frames decide whether a test sees the warning or the blow.
 */
#include "battle/bosses/Boss.h"
#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitFactory.h"

namespace Dusktide {
namespace {

// With all of his skills far away, unless a test gives him one.
struct DogWhisperers : SpecialUnits {
    static constexpr int Second = 30; // frames
    Entity Boss = Battle.Human({.At = {5.5f, 5.5f}, .Speed = 0.001f, .Hp = 1000, .Atk = 40});

    // Takes the inside of a JSON object and appends each skill that the text doesn't name, with a
    // ColdDown of 1000, so that it stays out of the test. The text must not be empty, because each
    // addition begins with a comma.
    void GiveHim(const std::string& skills) {
        std::string all = skills;
        for (const char* skill : {"DogFlying", "DogTornado", "DogEnhancement", "Anger"})
            if (all.find(skill) == all.npos) all += std::string(", \"") + skill + R"(": {"ColdDown": 1000})";
        Battle.Give(Boss, (R"({"Class": "DogWhispererLogicVariable", "Value": {)" + all + "}}").c_str());
    }
    Entity Dog(Float2 at, int grade) {
        const Entity dog = Battle.Human({.At = at, .Speed = 0.001f, .Hp = 100, .Atk = 8});
        const std::string sign = R"({"Class": "DogSIgnLogicVariable", "Value": {"Grade": )" + std::to_string(grade);
        // The sign leaves two objects open, and these two braces close them.
        Battle.Give(dog, (sign + "}}").c_str());
        return dog;
    }
    int Defenders() { return Battle.World.Count(With<HumanData>, Without<Dead>); }
};

TEST_F(DogWhisperers, CallFiveDogsForEachPartOfTheirHealth) {
    GiveHim(R"("ResidualHp": 0.85)");
    Battle.Run(5);
    EXPECT_EQ(Defenders(), 1);
    SetHp(Boss, 600); // past two marks: 850 and 700
    Battle.Run(10);
    // He himself and five dogs for each of the two marks: 1 + 2 * 5. The second check, a second
    // later, makes sure that a mark he has passed doesn't call again.
    EXPECT_EQ(Defenders(), 11);
    Battle.Run(Second);
    EXPECT_EQ(Defenders(), 11);
}

TEST_F(DogWhisperers, CallNoDogIntoAWall) {
    GiveHim(R"("ResidualHp": 0.85)");
    auto& grid = MapSystem::PathFindingGrid;
    const Int2 his = grid.GetXY({5.5f, 5.5f, 0});
    for (const int x : {his.X - 1, his.X + 1}) grid.SetGridObject(x, his.Y, GridNode{});
    // Still in his own cell but close to its right edge, so that a dog put a little to his right
    // would be in the blocked cell.
    Battle.World.Edit<Translation>(Boss)->Value.X = 5.9f;
    SetHp(Boss, 600);
    Battle.Run(10);
    ASSERT_EQ(Defenders(), 11);
    // He has HumanData too, so his own cell is checked with those of the ten dogs.
    for (const Entity dog : Battle.World.Entities(With<HumanData>))
        EXPECT_TRUE(grid.GetGridObject(grid.GetXY(Battle.Get<Translation>(dog).Value)).IsWalkable);
}

TEST_F(DogWhisperers, ShowWhereTheyWhirlAndBlowAwayWhoStaysThere) {
    GiveHim(R"("DogTornado": {"ColdDown": 1000, "IsCanUse": true})");
    const Entity near = Battle.Zombie({.At = {6.5f, 5.5f}, .Speed = 0});
    const Entity outside = Battle.Zombie({.At = {8.5f, 5.5f}, .Speed = 0});
    // Half a second shows only the announcement. The blow must come within the second after it.
    Battle.Run(Second / 2);
    EXPECT_TRUE(Battle.World.Has<BossIntent>(Boss));
    EXPECT_EQ(Battle.Hp(near), 100);
    Battle.Run(Second);
    EXPECT_FALSE(Battle.World.Has<BossIntent>(Boss));
    EXPECT_EQ(Battle.Hp(near), 90);
    // It stood at 6.5 with speed 0, so only the whirl can have moved it.
    EXPECT_GT(Battle.At(near).X, 6.6f);
    EXPECT_EQ(Battle.Hp(outside), 100);
}

TEST_F(DogWhisperers, AnnounceTheSecondSkillUntilItStrikes) {
    // The leap is ready at once and the whirl only after its short cooldown, so the whirl comes
    // second and must still be announced.
    GiveHim(R"("DogFlying": {"ColdDown": 1000, "IsCanUse": true}, "DogTornado": {"ColdDown": 0.5})");
    Battle.Run(Second + 5); // he leaps at nobody
    ASSERT_TRUE(Battle.World.Has<BossIntent>(Boss));
    EXPECT_STREQ(Battle.Get<BossIntent>(Boss).Name, "[Boss.Whirl]");
    Battle.Run(20);
    EXPECT_FALSE(Battle.World.Has<BossIntent>(Boss));
}

TEST_F(DogWhisperers, LeapAtTheNearest) {
    GiveHim(R"("DogFlying": {"ColdDown": 1000, "IsCanUse": true})");
    Battle.Zombie({.At = {9.5f, 5.5f}, .Speed = 0, .Hp = 1e6f});
    Battle.Run(2 * Second);
    // He starts at 5.5 and walks at 0.001, so only a leap can bring him this far in two seconds.
    EXPECT_GT(Battle.At(Boss).X, 8.9f);
}

TEST_F(DogWhisperers, LandWhereTheirPreyWas) {
    GiveHim(R"("DogFlying": {"ColdDown": 1000, "IsCanUse": true})");
    const Entity prey = Battle.Zombie({.At = {9.5f, 5.5f}, .Speed = 0, .Hp = 1e6f});
    while (Battle.At(Boss).X < 6.5f) Battle.Run();
    // Past 6.5 he is already in the air. To get beyond 8.9 he must go on to the place of a prey
    // that no longer exists.
    Battle.World.Destroy(prey);
    Battle.Run(Second);
    EXPECT_GT(Battle.At(Boss).X, 8.9f) << "a wall may be between";
}

TEST_F(DogWhisperers, MakeTheirBestDogStronger) {
    GiveHim(R"("DogEnhancement": {"ColdDown": 1000, "IsCanUse": true})");
    const Entity best = Dog({4.5f, 5.5f}, 2), other = Dog({3.5f, 5.5f}, 1);
    const Entity enemy = Battle.Zombie({.At = {9.5f, 9.5f}, .Speed = 0, .Hp = 1e6f});
    // The enemy has to be his target, since the dog's mark is laid where that enemy stands.
    Battle.Attack(Boss, enemy);
    Battle.Run(5);
    EXPECT_EQ(Battle.Hp(best), 3600);
    EXPECT_EQ(Battle.Hp(other), 100);
    // The dog is too slow to walk there within the test, so it is put on the mark by hand.
    Battle.World.Edit<Translation>(best)->Value = Battle.Get<Translation>(enemy).Value;
    Battle.Run(5);
    EXPECT_TRUE(IsDead(enemy)) << "it has stayed at the mark";
}

TEST_F(DogWhisperers, SpareWhoLeavesTheMark) {
    GiveHim(R"("DogEnhancement": {"ColdDown": 1000, "IsCanUse": true})");
    const Entity best = Dog({4.5f, 5.5f}, 2), enemy = Battle.Zombie({.At = {9.5f, 9.5f}, .Speed = 0, .Hp = 1e6f});
    Battle.Attack(Boss, enemy);
    Battle.Run(5);
    Battle.World.Edit<Translation>(best)->Value = Battle.Get<Translation>(enemy).Value;
    // No frame runs between the two moves, so when the dog strikes, the enemy is already 3 away
    // from the mark.
    Battle.World.Edit<Translation>(enemy)->Value.X -= 3;
    Battle.Run(5);
    EXPECT_FALSE(IsDead(enemy));
}

TEST_F(DogWhisperers, GetAngryForAWhileWhenADogFallsNearThem) {
    GiveHim(R"("Anger": {"ColdDown": 1000, "IsCanUse": true})");
    const Entity dog = Dog({4.5f, 5.5f}, 1);
    Battle.Run(5);
    Battle.Hit(dog, 1000).Run(5);
    EXPECT_EQ(Battle.Get<AttackData>(Boss).BasicAtk, 10);
    EXPECT_FLOAT_EQ(Battle.Get<SpeedData>(Boss).FixValue.Ratio, 0.25f);
    // Long enough for the anger to run out. Both values must then be back where they were, 40 and
    // 0.
    Battle.Run(17 * Second);
    EXPECT_EQ(Battle.Get<AttackData>(Boss).BasicAtk, 40);
    EXPECT_FLOAT_EQ(Battle.Get<SpeedData>(Boss).FixValue.Ratio, 0);
}

} // namespace
} // namespace Dusktide
