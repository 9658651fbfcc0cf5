/*
 * Plays a lady whose life hangs on eight nodes of four grades, which can be broken only when their
 * turn has come. The fixture builds the nodes, hands them to the boss as a buffer, and records
 * goals and seals through listeners. Break hits both nodes of a grade and runs a few frames, and
 * the tests then read her share of health, the shields and the recorded events. The order of the
 * grades matters: C and B come first, then A, then S.
 */
#include "battle/bosses/SilentLady.h"
#include "battle/bosses/Bosses.h"
#include "battle/world/LevelAttempt.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {
namespace {

// With two nodes of each grade, far from one another.
struct SilentLadies : Bosses {
    std::map<NodeGrade, std::vector<Entity>> Nodes;
    std::vector<std::string> Goals;
    std::vector<SealControls> Seals;
    // What Add returned for each listener, kept so that the destructor can remove it.
    int Listeners[2];

    // Both listeners capture this and are registered outside the battle, so they must be removed
    // before the fixture is gone.
    SilentLadies() : Bosses(52) {
        Listeners[0] = JoinsGoal.Add(nullptr, [this](const std::string& id, Entity) { Goals.push_back(id); });
        Listeners[1] = SealControls::Happens.Add(nullptr, [this](const SealControls& seal) { Seals.push_back(seal); });
        Buffer<ExistenceNode> nodes;
        float x = 1.5f;
        // The position runs on across the grades: eight nodes in steps of 4, from 1.5 to 29.5.
        for (const auto& [grade, durable] :
             {std::pair{NodeGrade::C, 6.0f}, {NodeGrade::B, 12.0f}, {NodeGrade::A, 12.0f}, {NodeGrade::S, 20.0f}})
            for (int i = 0; i < 2; ++i, x += 4) {
                const Entity node = Battle.World.Create(Translation{{x, 2.5f, 0}}, LocalToWorld{}, Rotation{},
                                                        HPData{Value(100)}, BoundsData{}, Buffer<DamageEvent>());
                Battle.World.Add(node, TeamId{Constant::StaticTeamId});
                // Each node starts out locked. The boss's own logic has to open those whose turn
                // it is.
                Battle.World.Add(node, LockHp{});
                Nodes[grade].push_back(node);
                nodes.Add({node, grade, durable});
            }
        Battle.World.Add(Boss, std::move(nodes));
        Battle.World.Add(Boss, Buffer<SceneMaterials>());
        Battle.World.Add(Boss, CoverData{});
        // A few frames for her systems to take up the nodes, so that the first ones are open when
        // a test begins.
        Battle.Run(5);
    }
    ~SilentLadies() override {
        JoinsGoal.Remove(Listeners[0]);
        SealControls::Happens.Remove(Listeners[1]);
    }
    // The blow is ten times a node's health, so an open node breaks at once, while a locked one
    // stays.
    void Break(NodeGrade grade) {
        for (const Entity node : Nodes[grade]) Battle.Hit(node, 1000);
        Battle.Run(6);
    }
    bool IsLeft(NodeGrade grade) { return Battle.World.Exists(Nodes[grade][0]); }
    bool IsShielded(NodeGrade grade) {
        return std::ranges::any_of(Nodes[grade], [&](Entity node) { return Battle.World.Has<LockHp>(node); });
    }
};

TEST_F(SilentLadies, FallOnlyWhenAllTheirNodesAreBroken) {
    Battle.Hit(Boss, 1e7f).Run(3);
    // However hard the blow, she keeps a share of her health for as long as nodes are left.
    EXPECT_NEAR(Share(Boss), 0.8f, 0.001f);
    Break(NodeGrade::S);
    Break(NodeGrade::A);
    EXPECT_TRUE(IsLeft(NodeGrade::S) && IsLeft(NodeGrade::A)) << "it isn't their turn";
    // Two nodes to a grade: C and B are goals from the start, which makes 4. A adds two when B and
    // C are broken, and S two more when A is: 6, then 8.
    EXPECT_EQ(Goals.size(), 4u);

    Break(NodeGrade::C);
    Break(NodeGrade::B);
    EXPECT_FALSE(IsLeft(NodeGrade::B));
    EXPECT_LT(Share(Boss), 0.5f);
    ASSERT_FALSE(Seals.empty());
    EXPECT_TRUE(Seals.back().StopsEnergy);
    EXPECT_EQ(Goals.size(), 6u);

    Break(NodeGrade::A);
    Battle.Run(3);
    EXPECT_EQ(Goals.size(), 8u);
    EXPECT_FALSE(IsDead(Boss));
    Break(NodeGrade::S);
    EXPECT_NEAR(Share(Boss), 0.02f, 0.001f);
    Battle.Run(6 * Second);
    EXPECT_FALSE(IsDead(Boss)) << "the thunder is still to come";
    // The last node doesn't kill her at once. Six seconds later she still lives, and within four
    // more she must fall.
    EXPECT_TRUE(Until(4, [&] { return IsDead(Boss); }));
}

TEST_F(SilentLadies, BreakShieldedNodesTooWhenTheirTurnIsOver) {
    const Entity shielded = Nodes[NodeGrade::B][0];
    Battle.World.Add(shielded, LockHp{});
    // More than the 6 and 12 that the C and B nodes were given, so the turn of both is over.
    Battle.World.Edit<LadyProtectedStatue>(Boss)->StatueDurable = 20;
    Battle.Run(6);
    EXPECT_FALSE(IsLeft(NodeGrade::C));
    EXPECT_FALSE(Battle.World.Exists(shielded));
}

TEST_F(SilentLadies, FallBeforeTheNightIsOver) {
    LevelDataConfig level;
    level.CopperStage.emplace().Time = 370;
    LevelAttempt::Begin(level, Difficulty::Normal);
    LevelAttempt::Current().IsLevelStart = true;
    // Only 4 of the 370 seconds are left, less than she otherwise takes to fall after her last
    // node.
    LevelAttempt::Current().LevelAnalyzeData.LevelTime = 366;
    for (const NodeGrade grade : {NodeGrade::C, NodeGrade::B, NodeGrade::A, NodeGrade::S}) Break(grade);
    EXPECT_TRUE(Until(4, [&] { return IsDead(Boss); }));
    // The attempt is reached through static calls, so it has to be ended or it would last beyond
    // this test.
    LevelAttempt::End();
}

TEST_F(SilentLadies, LoseLifeWithEachNodeHoweverLongTheirStatueHasHealed) {
    Battle.Run(45 * Second);
    for (const NodeGrade grade : {NodeGrade::C, NodeGrade::B}) {
        // She may be shielding the nodes at this moment, and a shielded node wouldn't break.
        ASSERT_TRUE(Until(6, [&] { return !IsShielded(grade); }));
        const float before = Share(Boss);
        Break(grade);
        EXPECT_LT(Share(Boss), before - 0.1f);
    }
}

TEST_F(SilentLadies, ShootFromTheirNodesAtWhoeverComesNear) {
    // The S nodes are still waiting for their turn, so a zombie just as close to one of them isn't
    // shot at.
    const Float2 node = Battle.At(Nodes[NodeGrade::C][0]), asleep = Battle.At(Nodes[NodeGrade::S][1]);
    const Entity near = Battle.Zombie({.At = node + Float2{0, 2}, .Speed = 0, .Atk = 0});
    const Entity safe = Battle.Zombie({.At = asleep + Float2{0, 2}, .Speed = 0, .Atk = 0});
    Battle.Run(4 * Second);
    EXPECT_TRUE(IsDead(near));
    EXPECT_FALSE(IsDead(safe));
}

TEST_F(SilentLadies, LeaveTheHordeNothingButTheirNodes) {
    const Entity zombie = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000, {21.5f, 15.5f, 0});
    ASSERT_TRUE(Until(15, [&] { return Battle.World.Has<AttackAction>(zombie); }));
    // The zombie stands only one unit away from the lady, and still has to choose a node.
    EXPECT_TRUE(Battle.World.Has<ExistenceNodeTag>(Battle.Get<AttackAction>(zombie).Target));
}

TEST_F(SilentLadies, SilenceThePlayerNowAndThen) {
    // Four seals are enough to see both kinds, the one for slots and the one for skills.
    ASSERT_TRUE(Until(120, [&] { return Seals.size() >= 4; }));
    EXPECT_TRUE(std::ranges::any_of(Seals, [](const SealControls& seal) { return seal.Slots == 2; }));
    EXPECT_TRUE(std::ranges::any_of(Seals, [](const SealControls& seal) { return seal.Skills == 1; }));
    EXPECT_TRUE(Until(60, [&] { return Intends("[Boss.Barrier]"); }));
    const auto isShielded = [&] { return IsShielded(NodeGrade::C) || IsShielded(NodeGrade::B); };
    EXPECT_TRUE(Until(5, isShielded));
    EXPECT_TRUE(Until(6, [&] { return !isShielded(); }));
}

TEST_F(SilentLadies, SweepAsManyAwayHoweverFewFramesThereAre) {
    // Lets her sweep over 21 * 9 = 189 victims with frames of the given length and returns how
    // many have died.
    const auto killed = [&](float frame) {
        std::vector<Entity> crowd;
        for (float x = -10; x <= 10; ++x)
            for (float y = -12; y <= -4; ++y) crowd.push_back(Victim({x, y}));
        auto* lady = Battle.World.Edit<SilentLady>(Boss);
        // Starts the skill from its beginning by writing her state, so both runs begin alike.
        lady->Skill = SilentLadySkill::RulingGlow;
        lady->SkillTime = 0;
        Battle.RunFor(4, frame);
        const auto dead = std::ranges::count_if(crowd, [&](Entity victim) { return IsDead(victim); });
        // The next run makes its own crowd in the same places, so none of this one may be left.
        for (const Entity victim : crowd) Battle.World.Destroy(victim);
        return static_cast<float>(dead);
    };
    const float usual = killed(Battle::UsualFrame);
    EXPECT_GT(usual, 5);
    // Longer frames move the sweep in larger steps. The count may differ by a quarter, but whole
    // strips of the crowd must not be skipped.
    EXPECT_NEAR(killed(Battle::SlowFrame), usual, 0.25f * usual);
}

} // namespace
} // namespace Dusktide
