/*
 * Follows damage from the blow to its consequences: armour, shields and defence on the way in,
 * then hit points, bars, rewards, healing, calls for help and the fall of doors and organs. A hit
 * is noted first and settled when the battle runs, so blows given without a frame between them are
 * settled together, and their order matters. The player's statistics and the level's enemy count
 * are static; tests that fill the statistics dispose of them at the end.
 */
#include "battle/Battle.h"

#include "battle/bosses/Organs.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/combat/NeedHpBar.h"
#include "battle/map/BuildingData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/UserDataModifySystem.h"
#include "playerdata/UserData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Damage, TheBlowThatBreaksArmourHurtsNobody) {
    Battle battle;
    const Entity zombie = battle.Zombie({.Hp = 100, .Armour = 30});
    // The armour of 30 breaks, and the 20 left over from the blow are lost instead of reaching the
    // body.
    battle.Hit(zombie, 50).Run(1);
    EXPECT_EQ(battle.Hp(zombie), 100);
    battle.Hit(zombie, 50).Run(1);
    EXPECT_EQ(battle.Hp(zombie), 100) << "for a moment nothing can";
    // Forty frames outlast the short protection. Without armour the blow counts one and a half
    // times: 50 * 1.5 = 75.
    battle.Run(40).Hit(zombie, 50).Run(1);
    EXPECT_EQ(battle.Hp(zombie), 25) << "naked it suffers more than others";
}

TEST(Damage, ArmourAndShieldsTakeTheLastHitsFirst) {
    Battle battle;
    const Entity zombie = battle.Zombie({.Armour = 20});
    battle.World.Append(zombie, ArmorData{Value(50)});
    battle.Hit(zombie, 10).Hit(zombie, 30).Hit(zombie, 30).Run(1);
    // The armour takes both blows of 30 and loses one of its two pieces, so the 10 struck first is
    // what reaches the body. Settled in the order of striking, the 10 would have met armour.
    EXPECT_EQ(battle.Hp(zombie), 90);
    ASSERT_EQ(battle.Get<Buffer<ArmorData>>(zombie).Length(), 1);
    EXPECT_EQ(battle.Get<Buffer<ArmorData>>(zombie)[0].Hp.CurrentValue, 20);

    const Entity shielded = battle.Zombie();
    battle.World.Add(shielded, DefenseShield{100, 1, 0.4f, false});
    battle.Hit(shielded, 10).Hit(shielded, 50).Run(1);
    // The 50 struck last breaks the shield and passes nothing on; the 10 struck first then finds
    // none.
    EXPECT_EQ(battle.Hp(shielded), 90);
    battle.Hit(shielded, 5).Run(1);
    EXPECT_EQ(battle.Hp(shielded), 85) << "a broken shield is no shield";
}

TEST(Damage, DefenceTakesItsPartAndSomeBlowsMiss) {
    const struct {
        const char* What;
        float Defence, Miss, Left;
    } cases[] = {{"bare", 0, 0, 40}, {"tough", 0.2f, 0, 52}, {"soft", -0.5f, 0, 10}, {"missed", 0, 1, 100}};
    for (const auto& test : cases) {
        Battle battle;
        const Entity zombie = battle.Zombie();
        battle.World.Set(zombie, DefenseData{test.Defence});
        const DamageEvent hit{.Damage = 30, .MissProbability = test.Miss};
        battle.Hit(zombie, hit).Hit(zombie, hit).Run(1);
        EXPECT_FLOAT_EQ(battle.Hp(zombie), test.Left) << test.What;
    }
}

TEST(Damage, HealthIsReadFromLeftToRightAlsoWhileSomebodyTurns) {
    Battle battle;
    const Entity walker = battle.Zombie({.Speed = 3}), fallen = battle.Zombie({.At = {2.5f, 9.5f}});
    for (const Entity zombie : {walker, fallen}) battle.World.Add(zombie, BoneData{});
    battle.Hit(walker, 60).Hit(fallen, 500).Run();
    // A unit turns by mirroring its scale, which a bar attached to it would inherit. The sign is
    // checked in each frame, since a bar corrected one frame late would flip for a moment.
    for (const float to : {9.5f, 1.5f, 9.5f}) {
        battle.Walk(walker, {to, 5.5f});
        for (int frame = 0; frame < 40; ++frame) {
            battle.Run();
            const std::vector<Entity> bars = battle.World.Entities(With<HpBarData>);
            ASSERT_EQ(bars.size(), 1u) << "none for who falls at once";
            EXPECT_GT(battle.Get<LocalToWorld>(bars[0]).Value.C0.X, 0) << frame << " on the way to " << to;
        }
    }
    battle.World.Destroy(walker);
    battle.Run();
    // A width of zero hides the fill although its entity still exists.
    for (const Entity fill : battle.World.Entities(With<HpBarFillData>))
        EXPECT_EQ(battle.Get<LocalToWorld>(fill).Value.C0.X, 0) << "seen without its unit";
}

TEST(Damage, TheInvulnerableFeelBlowsButTakeNone) {
    Battle battle;
    const Entity zombie = battle.Zombie();
    battle.World.Add(zombie, LockHp{});
    battle.Hit(zombie, {.AttackerPos = {4, 5.5f, 0}, .Damage = 50, .RepulseForce = 0.2f}).Run(1);
    // Only the loss of hit points is held back; flash, shaking and the push away from the attacker
    // on the left still come.
    EXPECT_EQ(battle.Hp(zombie), 100);
    EXPECT_GT(battle.Get<SpriteColor>(zombie).WhiteProgress, 0.5f);
    EXPECT_TRUE(battle.World.Has<Shake>(zombie));
    battle.Run(10);
    EXPECT_GT(battle.At(zombie).X, 6);
}

TEST(Damage, TheVictimsOfZombiesFeedThePlayer) {
    UserData& player = UserData::Instance();
    using enum StatType;
    player.StatValueDic = {
        {DrawBloodIncrease, 0.1f}, {DrawBrainIncrease, 3}, {CollectEnergyByKill, 2}, {EnergyRecycle, 0.5f}};
    Battle battle;
    const Entity zombie = battle.Zombie(), human = battle.Human(), other = battle.Human();
    const auto earned = [](CurrencyType type) { return UserDataModifySystem::Result(type); };

    battle.Hit(human, {.Attacker = zombie, .Damage = 40}).Hit(other, {.Attacker = human, .Damage = 40}).Run(1);
    // The zombie's blow yields 40 * 0.1 = 4, and the one struck by a human 0.3 of the same.
    EXPECT_FLOAT_EQ(earned(CurrencyType::Blood), 4 + 0.3f * 4);
    EXPECT_EQ(earned(CurrencyType::Brain), 0);

    battle.Hit(human, {.Attacker = zombie, .Damage = 60}).Hit(human, {.Attacker = zombie, .Damage = 60}).Run(1);
    // The human has 60 left of its 100, so the two blows of 60 yield 60 * 0.1 = 6 together. The
    // 5.2 earned before are gone: the result covers the last frame alone.
    EXPECT_FLOAT_EQ(earned(CurrencyType::Blood), 6) << "no more than it had";
    EXPECT_EQ(earned(CurrencyType::Brain), 3) << "it dies once";
    EXPECT_EQ(earned(CurrencyType::Energy), 2);
    EXPECT_TRUE(battle.World.Has<Dead>(human));

    battle.World.Edit<UnitData>(zombie)->EnergyCost = 8;
    battle.Hit(zombie, 100).Run(1);
    EXPECT_EQ(earned(CurrencyType::Brain), 0);
    // Half of the fallen zombie's cost of 8 comes back; its death yields no brain.
    EXPECT_EQ(earned(CurrencyType::Energy), 4);
    player.Dispose();
}

TEST(Damage, ZombiesHealWhenNobodyFightsThem) {
    UserData::Instance().StatValueDic = {{StatType::RestoreHealthAfterOutBattle, 10}};
    Battle battle;
    const Entity zombie = battle.Zombie();
    battle.Hit(zombie, 50).Run(4 * 30);
    // Healing waits until the last blow is long enough ago: nothing after four seconds of frames,
    // some of it after six, and full health but no more after sixteen.
    EXPECT_EQ(battle.Hp(zombie), 50);
    battle.Run(2 * 30);
    EXPECT_GT(battle.Hp(zombie), 55);
    battle.Run(10 * 30);
    EXPECT_EQ(battle.Hp(zombie), 100);
    battle.Hit(zombie, 50).Run(30);
    // The new blow starts the wait again.
    EXPECT_EQ(battle.Hp(zombie), 50);

    const Entity human = battle.Human();
    battle.Hit(human, {.Attacker = zombie, .Damage = 40, .LeechLife = 0.5f}).Run(2);
    // 50 + 40 * 0.5 = 70; this healing does not wait for peace.
    EXPECT_EQ(battle.Hp(zombie), 70);
    UserData::Instance().Dispose();
}

TEST(Damage, TheWoundedCallForHelpNowAndThen) {
    Battle battle;
    const Entity human = battle.Human({.Hp = 1000});
    std::vector<int> calls;
    for (int frame = 1; frame <= 40; ++frame) {
        // A blow in each frame, yet the call goes out in the first and again 31 frames later. The
        // entry is gone in the frames between, so the map holds fresh calls and does not collect
        // them.
        battle.Hit(human, 1).Run(1);
        const int key = QuadrantSystem::GetQuadrantPosHashMapKey(battle.At(human));
        if (DamageSystem::CallForHelpMultiHashMap.Contains(key)) calls.push_back(frame);
    }
    EXPECT_EQ(calls, (std::vector{1, 32}));
}

TEST(Damage, ABrokenDoorOpensItsBuilding) {
    Battle battle("....\n"
                  ".+..\n"
                  "....\n");
    const Entity building = battle.World.Create(BuildingData{.XMax = 4, .YMax = 3});
    const auto door = [&](Int2 cell, Entity of) {
        return battle.World.Create(DoorData{of}, HPData{Value(100)}, Buffer<DamageEvent>(),
                                   Buffer<ReleasePosBuffer>{{cell}}, Translation{}, LocalToWorld{});
    };
    const Entity front = door({1, 1}, building);
    // A door cannot be missed: even a certain miss takes its 60.
    battle.Hit(front, {.Damage = 60, .MissProbability = 1}).Run(1);
    EXPECT_EQ(battle.Hp(front), 40);
    EXPECT_FALSE(battle.Get<BuildingData>(building).IsOpen);
    battle.Hit(front, 60).Run(1);
    EXPECT_TRUE(battle.Get<BuildingData>(building).IsOpen);
    // The cell is free in the very frame the door breaks, while the door's entity lingers a little
    // longer.
    EXPECT_TRUE(MapSystem::PathFindingGrid.GetGridObject(1, 1).IsWalkable);
    battle.Run(2);
    EXPECT_FALSE(battle.World.Exists(front));
}

TEST(Damage, WhatNobodyIsLeftToDefendBreaksUnderFiftyBlows) {
    for (const int defenders : {1, 0}) {
        Battle battle;
        LevelAttempt::Current().EnemyCount = defenders;
        // Fifty blows of 10 are 500, far from 7000. For the van to break without defenders, a blow
        // must count for at least 140 on average.
        const Entity van = battle.World.Create(HPData{Value(7000)}, Buffer<DamageEvent>());
        for (int blow = 0; blow < 50; ++blow) battle.Hit(van, 10).Run();
        battle.Run(3);
        EXPECT_EQ(battle.World.Exists(van), defenders > 0);
    }
}

TEST(Damage, DestroyedOrgansWeakenTheirBoss) {
    const struct {
        int Level;
        std::vector<float> Hp;
    } cases[] = {{1, {}}, {2, {0.1f}}, {3, {0.25f}}};
    for (const auto& test : cases) {
        Battle battle;
        // The boss has nothing but the two buffers, and the events are still there to be counted
        // after five frames.
        const Entity boss = battle.World.Create(Buffer<MotherBodyStabilityEvent>(), Buffer<MotherHpEvent>());
        const Entity lump =
            battle.World.Create(SproutData{.ParentOrganEntity = boss, .Level = test.Level, .ReduceBodyStability = 5},
                                HPData{Value(10)}, Buffer<DamageEvent>());
        battle.Hit(lump, 10).Run(5);
        EXPECT_FALSE(battle.World.Exists(lump));
        // The lump stays for some frames after its fall and must not report it again in them.
        EXPECT_EQ(battle.Get<Buffer<MotherBodyStabilityEvent>>(boss).Length(), 1) << "once";
        std::vector<float> hp;
        for (const MotherHpEvent& event : battle.Get<Buffer<MotherHpEvent>>(boss)) hp.push_back(event.ModifyHp);
        // The lowest level costs the boss no hit points, the next 0.1 and the third 0.25.
        EXPECT_EQ(hp, test.Hp);
    }
}

} // namespace
} // namespace Dusktide
