/*
 * Checks a unit whose behaviour decides what it leaves on the field: seekers, mines or a rain of
 * bullets. The first fixture arms it by hand and forces a behaviour through fresh logic, then
 * counts what appeared after some frames. The second takes the unit from the Bosses fixture and
 * only watches, to see that a blow is announced before it comes and that the rain stops when the
 * boss falls.
 */
#include "battle/bosses/Bosses.h"
#include "battle/combat/BulletData.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/hazards/Landmine.h"
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

constexpr int Minigun = 23;

struct MetalTorrent : SpecialUnits {
    // Battle belongs to the base class and is built first, so this initialiser can already place a
    // unit in it.
    Entity Torrent = Battle.Human({.At = {6.5f, 5.5f}, .Speed = 0, .Hp = 1e6f});

    MetalTorrent() {
        Battle.World.Add(Torrent, BoneData{});
        WeaponSystem::CreateWeapon(Torrent, Minigun, {}, WeaponSystem::Unlimited, false);
    }
    void TurnTo(const char* behavior) { // and then to nothing else for a while
        const std::string logic = R"({"Class": "MetalTorrentLogicVariable", "Value": {"Behavior": ")" +
                                  std::string(behavior) + R"(", "StatusTime": -100}})";
        Battle.World.Remove<Dusktide::Dead>(Torrent);
        Battle.Give(Torrent, logic.c_str());
    }
    int Mines() { return Battle.World.Count(With<Landmine>); }
};

TEST_F(MetalTorrent, FiresSeekersFromItsBack) {
    const Entity zombie = Battle.Zombie({.At = {2.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    TurnTo("NormalAttack");
    Battle.Run(2);
    // The second weapon hangs on the same link as the minigun. It is remembered to show at the end
    // that a change of behaviour, which gives the logic anew, keeps this weapon instead of making
    // another.
    const Entity seekers = Battle.Get<LinkWeaponData>(Torrent).SecondaryWeaponEntity;
    ASSERT_TRUE(seekers);
    TurnTo("TrackerBullet");
    Battle.Run(8);
    EXPECT_EQ(Battle.World.Count(With<BulletTrackData>), 3) << "one shot";
    Battle.Run(120);
    // One shot is three seekers of 45 each, which leaves 865. A second shot within these 120
    // frames would show here.
    EXPECT_EQ(Battle.Hp(zombie), 1000 - 3 * 45);
    EXPECT_EQ(Battle.Get<LinkWeaponData>(Torrent).SecondaryWeaponEntity, seekers);
}

TEST_F(MetalTorrent, ThrowsMinesUnlessEnoughLieAbout) {
    TurnTo("ThrowClaymore");
    Battle.Run(10);
    EXPECT_EQ(Mines(), 12);
    TurnTo("ThrowClaymore");
    Battle.Run(10);
    EXPECT_EQ(Mines(), 12);
    // With 12 lying about, the second order added nothing. With one fewer a whole throw goes
    // through, 11 + 12 = 23, so the number is a condition for throwing and not a cap on the sum.
    Battle.World.Destroy(Battle.World.Entities(With<Landmine>)[0]);
    TurnTo("ThrowClaymore");
    Battle.Run(10);
    EXPECT_EQ(Mines(), 23);
    Battle.Hit(Torrent, 1e9f).Run(5);
    EXPECT_EQ(Mines(), 0) << "nobody dies of them once it has fallen";
}

TEST_F(MetalTorrent, LetsBulletsRainOnEverybodyAround) {
    const Entity zombie = Battle.Zombie({.At = {8.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    const Entity comrade = Battle.Human({.At = {6.5f, 7.5f}, .Speed = 0, .Hp = 1000});
    // It stands 5.1 from the torrent and must stay whole, while the other two stand 2 away, one
    // from each side.
    const Entity outside = Battle.Zombie({.At = {1.4f, 5.5f}, .Speed = 0, .Hp = 1000});
    // Several rounds are run because the checks below want at least one hit on each of the two
    // victims, not one per round.
    for (int i = 0; i < 8; ++i) {
        TurnTo("BulletRain");
        Battle.Run(130);
    }
    const float hit = 2 * 9; // two bullets with three quarters of the minigun's attack
    for (const Entity victim : {zombie, comrade}) {
        EXPECT_LE(Battle.Hp(victim), 1000 - hit);
        // The remainder is 0 when the loss is a whole multiple of 18, such as 54 for three hits,
        // so the number of hits may vary but not their strength.
        EXPECT_FLOAT_EQ(std::remainder(1000 - Battle.Hp(victim), hit), 0);
    }
    EXPECT_EQ(Battle.Hp(outside), 1000);
    EXPECT_EQ(Battle.Hp(Torrent), 1e6f);
}

struct WarningTorrent : Bosses {
    WarningTorrent() : Bosses(59) {}
};

TEST_F(WarningTorrent, TellsEachBlowASecondBefore) {
    Victim({6, 0}, 1e7f);
    const std::pair<const char*, std::function<int()>> blows[] = {
        {"[Boss.Rockets]", [&] { return Count<BulletTrackData>(); }},
        {"[Boss.Mines]", [&] { return Effects(SpriteSheetParticleValue::Claymore); }},
        {"[Boss.BulletRain]", [&] { return Effects(SpriteSheetParticleValue::GunRain); }},
    };
    for (const auto& [name, count] : blows) {
        ASSERT_TRUE(Until(120, [&] { return Intends(name); })) << name;
        const int before = count();
        // The count must not rise in the first Second - 3 frames and must have risen 8 frames
        // later, so the blow falls between 3 frames before and 5 after the full second. It may
        // sink meanwhile, as leftovers of an earlier blow vanish, hence the EXPECT_LE.
        Battle.Run(Second - 3);
        EXPECT_LE(count(), before) << name;
        Battle.Run(8);
        EXPECT_GT(count(), before) << name;
    }
}

TEST_F(WarningTorrent, EndsItsRainWhenItFalls) {
    Victim({6, 0}, 1e7f);
    ASSERT_TRUE(Until(120, [&] { return Effects(SpriteSheetParticleValue::GunRain) > 0; }));
    Battle.Hit(Boss, 1e9f).Run(Second);
    // Rain that is already falling has to go with the boss. The next check then makes sure that
    // its logic starts no new one.
    EXPECT_EQ(Effects(SpriteSheetParticleValue::GunRain), 0);
    EXPECT_FALSE(Until(60, [&] { return Effects(SpriteSheetParticleValue::GunRain) > 0; })) << "it lies there";
}

} // namespace
} // namespace Dusktide
