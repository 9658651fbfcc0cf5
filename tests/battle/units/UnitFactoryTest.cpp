/*
 * Checks how table rows become living units: first the numbers worked out for humans and zombies,
 * then the entities built from them. The attribute functions combine a row with the player's
 * stats, the level attempt or the zombie's level, so the tests change those inputs and compare
 * exact results. The factory tests then spawn units into the fixture's world, or turn an existing
 * entity into one, and look at their components, place, skin and marks. No test updates the world,
 * so what they see is what the factory itself left there.
 */
#include "battle/units/UnitFactory.h"
#include "battle/ai/Action.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/UnitAttributes.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Transform.h"
#include "game/CenterControlComponent.h"
#include "playerdata/TestPlayer.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct UnitFactoryTest : testing::Test {
    World Battle;
    // The attribute functions take no player as an argument, so the stats set through this
    // reference reach them as shared state.
    UserData& Player = NewPlayer();

    // The tests look up units, skins and sprites in the tables, which must be loaded before the
    // first spawn.
    UnitFactoryTest() { CenterControlComponent::LoadResource(); }

    // Plain round values, so that each factor can be read off the result; tests change single
    // fields on their own copy.
    static UnitDataConfig Fighter() {
        UnitDataConfig unit;
        unit.Atk = 7;
        unit.Hp = 100;
        unit.AttackInterval = 2;
        unit.AttackDistance = 1;
        unit.AttackRepulseForce = 1;
        return unit;
    }
};

TEST_F(UnitFactoryTest, AttacksAreCutToWholeNumbersAtEachStep) {
    Player.StatValueDic[StatType::HumanBasicAttributesTimes] = 1.5f;
    Player.StatValueDic[StatType::LevelNormalModeStrengthen] = 1.5f;
    // The attack goes from 7 to 10.5, is cut to 10 and then becomes 15. Hit points are not cut:
    // 100 × 1.5 × 1.5 is 225.
    const UnitAttributes normal = AttributesOfHuman(Fighter(), 1, {});
    EXPECT_EQ(normal.Attack.BasicAtk, 15); // 7, 10.5, 15
    EXPECT_FLOAT_EQ(normal.Hp, 225);
    EXPECT_FLOAT_EQ(normal.Speed, 1.5f);

    LevelAttempt challenge;
    challenge.Difficulty = Difficulty::Challenge;
    // The normal mode factor is left out on this difficulty, so only the first step remains: 7 ×
    // 1.5, cut to 10.
    EXPECT_EQ(AttributesOfHuman(Fighter(), 1, challenge).Attack.BasicAtk, 10);
    // A stat of 0 counts as no strengthening; used as a factor it would bring the attack down to
    // 0.
    Player.StatValueDic[StatType::LevelNormalModeStrengthen] = 0;
    EXPECT_EQ(AttributesOfHuman(Fighter(), 1, {}).Attack.BasicAtk, 10);
}

TEST_F(UnitFactoryTest, HardLevelsStrengthenHumansAndBossesTwice) {
    LevelDataConfig level;
    level.Id = 2001;
    const LevelAttempt hard(level, Difficulty::Hard); // attack × 6.9, hit points × 6, interval × 0.8, bosses × 4
    UnitDataConfig unit = Fighter();
    const UnitAttributes guard = AttributesOfHuman(unit, 1, hard);
    // 7 × 6.9 is 48.3, cut to 48.
    EXPECT_EQ(guard.Attack.BasicAtk, 48);
    EXPECT_FLOAT_EQ(guard.Hp, 600);
    EXPECT_FLOAT_EQ(guard.Attack.BasicAttackInterval, 1.6f);

    unit.IsBoss = true;
    const UnitAttributes boss = AttributesOfHuman(unit, 1, hard);
    // The boss factor works on the attack already cut: 48 × 4 is 192, whereas 48.3 × 4 would give
    // 193.
    EXPECT_EQ(boss.Attack.BasicAtk, 192);
    EXPECT_FLOAT_EQ(boss.Hp, 2400);
    // A boss strikes four times as often, so its interval is divided: 1.6 / 4.
    EXPECT_FLOAT_EQ(boss.Attack.BasicAttackInterval, 0.4f);
    EXPECT_FLOAT_EQ(boss.Attack.BasicAttackDistance, guard.Attack.BasicAttackDistance * 4);
}

TEST_F(UnitFactoryTest, ZombiesGrowWithTheirLevelAndThePlayersPower) {
    EXPECT_FLOAT_EQ(AttributesOfZombie(Fighter(), 1, 1).Hp, 120);
    EXPECT_FLOAT_EQ(AttributesOfZombie(Fighter(), 1, 1).Attack.BasicAttackInterval, 2);
    // Levels raise the number of blows per second, not the interval itself: 0.5 × 1.05 is 0.525,
    // and the interval is its inverse. Level 1 still has the plain 2 seconds.
    EXPECT_FLOAT_EQ(AttributesOfZombie(Fighter(), 1, 2).Attack.BasicAttackInterval, 1 / 0.525f);

    Player.StatValueDic[StatType::ZombieBasicAttributesTimes] = 2;
    Player.StatValueDic[StatType::ZombieMeleeDamage] = 3.9f;
    Player.StatValueDic[StatType::ZombieHealthPercentage] = 1.5f;
    Player.StatValueDic[StatType::ZombieHealth] = 10;
    const UnitAttributes zombie = AttributesOfZombie(Fighter(), 1, 0);
    // The added damage counts before the doubling and its fraction is lost: 7 and 3.9 make 10,
    // doubled 20.
    EXPECT_EQ(zombie.Attack.BasicAtk, 20);
    // The percentage comes first, then the flat bonus, then the general factor: (100 × 1.5 + 10) ×
    // 2.
    EXPECT_FLOAT_EQ(zombie.Hp, 320);

    UnitDataConfig peaceful = Fighter();
    // An interval of 0 has no inverse, so it must come through unchanged whatever the level.
    peaceful.AttackInterval = 0;
    EXPECT_EQ(AttributesOfZombie(peaceful, 1, 4).Attack.BasicAttackInterval, 0);
}

TEST_F(UnitFactoryTest, OnlyThePlayersOwnZombiesHaveTheirLevel) {
    Player.ZombieDetailDic[10000] = {10000, 1};
    const auto hp = [&](int team) {
        return Battle.Get<HPData>(UnitFactory::SpawnUnitEntity(team, 10000, {})).Hp.CurrentValue;
    };
    // Read from the table rather than written out, so the test holds when the row is rebalanced.
    const auto row = static_cast<float>(ConfigComponent::Get<UnitDatabase>()->FindUnit(10000)->Hp);
    // The factor 1.2 is that of level 1; the same unit on another team keeps the bare hit points
    // of its row.
    EXPECT_FLOAT_EQ(hp(Constant::PlayerZombieTeamId), row * 1.2f);
    EXPECT_FLOAT_EQ(hp(Constant::Human2TeamId), row);
}

TEST_F(UnitFactoryTest, UnitsStandWhereTheyWereSentAndLookLikeTheirSkin) {
    const Float3 places[] = {{1, 2, 0}, {3, -4, 0}};
    const std::vector<Entity> units = UnitFactory::SpawnUnitEntities(Constant::HumanTeamId, 1, 2, places);
    ASSERT_EQ(units.size(), 2u);
    const UnitSkinSpriteConfig* skin = Player.GetHumanSkinSpriteConfig(1);
    const auto* look = ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator(skin->SpriteSheetAnimator[0]);
    for (size_t i = 0; i < units.size(); ++i) {
        // The depth is derived from the height, a tenth of Y, and replaces the Z that was passed
        // in: Y = -4 gives -0.4.
        const Float3 at{places[i].X, places[i].Y, places[i].Y * 0.1f};
        EXPECT_EQ(Battle.Get<Translation>(units[i]).Value, at);
        // The last position must start out equal to the first one, or the unit would seem to have
        // moved before its first frame.
        EXPECT_EQ(Battle.Get<SpeedData>(units[i]).LastTranslation, at);
        EXPECT_EQ(Battle.Get<SpriteSheetAnimatorData>(units[i]).AnimatorId, look->Id);
        EXPECT_TRUE(Battle.Has<HumanData>(units[i]) && !Battle.Has<ZombieData>(units[i]));
    }
}

TEST_F(UnitFactoryTest, AnythingCanBecomeAUnit) {
    const Entity placed = Battle.Create(Translation{{5, 5, 0.5f}});
    // The entity is extended in place, so the caller's handle stays valid and is returned.
    EXPECT_EQ(UnitFactory::HandleEntity(Constant::PlayerZombieTeamId, placed, Battle, 10000), placed);
    const Entity summoned = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000, {});
    // The empty type_identity arguments only carry types, which lets the lambda deduce the whole
    // list; it is true when both entities have each of them.
    const auto has = [&]<class... T>(std::type_identity<T>...) {
        return (... && (Battle.Has<T>(placed) && Battle.Has<T>(summoned)));
    };
    EXPECT_TRUE(has(std::type_identity<UnitData>(), std::type_identity<ORCA::ORCAAgent>(),
                    std::type_identity<ZombieData>(), std::type_identity<AI::ActionHub>(),
                    std::type_identity<Buffer<DamageEvent>>(), std::type_identity<SpriteMatrix>()));
}

TEST_F(UnitFactoryTest, HumansUnlikeTheOthersAreMarked) {
    const auto marks = [&](int team, int unit) {
        const Entity marked = UnitFactory::SpawnUnitEntity(team, unit, {});
        std::vector<int> ids;
        // Marks are separate particle entities that name their unit as parent, so they are found
        // by searching for that parent.
        Battle.ForEachInOrder([&](const EcsParticleSystem::SpriteSheetParticleData& particle, const Parent& parent) {
            if (parent.Value == marked) ids.push_back(particle.Id);
        });
        return ids;
    };
    using enum SpriteSheetParticleValue;
    EXPECT_EQ(marks(Constant::PlayerZombieTeamId, 1), std::vector<int>{static_cast<int>(FriendMark)});
    EXPECT_EQ(marks(Constant::StaticTeamId, 1), std::vector<int>{static_cast<int>(NeutralMark)});
    EXPECT_EQ(marks(Constant::HumanTeamId, 1), std::vector<int>());
    constexpr int wardGuard = 13; // trained against zombies
    // The team alone doesn't decide: this unit is marked even among humans, where unit 1 has no
    // mark.
    EXPECT_EQ(marks(Constant::HumanTeamId, wardGuard), std::vector<int>{static_cast<int>(EnemyMark)});
    EXPECT_EQ(marks(Constant::PlayerZombieTeamId, 10000), std::vector<int>{static_cast<int>(BecomeZombie)});
}

TEST_F(UnitFactoryTest, ImpossibleOrdersBringNobodyTooMany) {
    const Float3 place;
    // No table row has this id. Spawning then gives a null entity, and converting leaves the
    // existing one without UnitData, so the count stays 0.
    EXPECT_FALSE(UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, 9998, {}));
    EXPECT_FALSE(UnitFactory::HandleEntity(Constant::HumanTeamId, Battle.Create(Translation()), Battle, 9998));
    EXPECT_EQ(Battle.Count(With<UnitData>), 0);
    // Three are ordered but only one place is given; the shorter of the two decides.
    EXPECT_EQ(UnitFactory::SpawnUnitEntities(Constant::HumanTeamId, 1, 3, {&place, 1}).size(), 1u);
    EXPECT_EQ(Battle.Count(With<UnitData>), 1);
}

TEST_F(UnitFactoryTest, KillingAllZombiesSparesTheOthers) {
    const Entity zombie = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000, {});
    const Entity human = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, 0, {});
    UnitFactory::KillAllZombies();
    // Killing only queues a damage event; the zombie still exists here because no system has run
    // to handle it.
    EXPECT_EQ(Battle.Get<Buffer<DamageEvent>>(zombie).Length(), 1);
    EXPECT_TRUE(Battle.Get<Buffer<DamageEvent>>(human).Empty());
}

} // namespace
} // namespace Dusktide
