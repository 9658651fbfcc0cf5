/*
 * Follows a singer through her numbers: the finale, the dance that stuns, the thrown microphone
 * and the stage that shares its wounds with her. Most tests wait until an intent or a component
 * shows up and only then place their victims or look at the outcome. The microphone's damage and
 * the stage are also tried with entities made by hand, which needs no waiting for her skills.
 */
#include "battle/bosses/Bosses.h"
#include "battle/bosses/Projectiles.h"
#include "battle/bosses/SingersStage.h"
#include "engine/scene/Object.h"

namespace Dusktide {
namespace {

struct FemaleSingers : Bosses {
    FemaleSingers() : Bosses(56) {}
};

TEST_F(FemaleSingers, GiveAFinaleAfterFiveNumbers) {
    const Entity fan = Victim({12, 0}, 1e8f);
    std::vector<std::string> numbers;
    std::string last;
    // An intent lasts for many frames, so a name is noted only when it differs from that of the
    // frame before. The empty name in a pause lets the same number be noted twice in a row.
    ASSERT_TRUE(Until(90, [&] {
        const auto* intent = Battle.World.TryGet<BossIntent>(Boss);
        const std::string now = intent ? intent->Name : "";
        if (now != last && !now.empty()) numbers.push_back(now);
        last = now;
        return numbers.size() == 7;
    }));
    // Five numbers fill the indices 0 to 4. The seventh is awaited too, to see that the finale
    // isn't given again at once.
    EXPECT_EQ(numbers[5], "[Boss.Finale]");
    EXPECT_EQ(std::ranges::count(numbers, "[Boss.Finale]"), 1);
    EXPECT_TRUE(Battle.World.Exists(fan));
}

TEST_F(FemaleSingers, StunWhoeverSeesThemDance) {
    ASSERT_TRUE(Until(200, [&] { return Intends("[Boss.Dance]"); }));
    const Entity zombie = Victim({5, 0}), far = Victim({12, 0});
    // He is on her own side and is stunned all the same. Only distance saves anybody: 5 is near
    // enough, 12 is not.
    const Entity human = Battle.Human({.At = Battle.At(Boss) + Float2{0, 5}, .Speed = 0});
    Battle.Run(Second / 2);
    EXPECT_FALSE(Battle.World.Has<Dizziness>(zombie));
    Battle.Run(Second);
    EXPECT_TRUE(Battle.World.Has<Dizziness>(zombie));
    EXPECT_TRUE(Battle.World.Has<Dizziness>(human));
    EXPECT_FALSE(Battle.World.Has<Dizziness>(far));
}

TEST_F(FemaleSingers, CatchTheirMicrophoneAgain) {
    const Entity target = Victim({0, 3}, 1e8f);
    ASSERT_TRUE(Until(200, [&] { return Count<MicBoomerang>() > 0; }));
    EXPECT_TRUE(Until(8, [&] { return Count<MicBoomerang>() == 0; }));
    EXPECT_TRUE(Battle.World.Exists(target));
}

TEST_F(FemaleSingers, KeepTheirMicrophoneWhenNobodyIsThere) {
    ASSERT_TRUE(Until(300, [&] { return Intends("[Boss.Microphone]"); }));
    Battle.Run(4 * Second);
    EXPECT_EQ(Count<MicBoomerang>(), 0) << "it would hang in the air for good";
}

TEST_F(FemaleSingers, HurtAsMuchAtAnyFrameRate) {
    for (const int rate : {30, 60, 120}) {
        const float dt = 1 / static_cast<float>(rate);
        const Entity victim = Victim({8, 5}, 1000);
        const Float2 at = Battle.At(victim) + Float2{0, 0.5f};
        const Entity mike = Battle.World.Create(Translation{{at.X, at.Y, 0}}, LocalToWorld{},
                                                TeamId{Constant::HumanTeamId}, MicBoomerang{{}, 5});
        for (int frame = 0; frame < rate; ++frame) Battle.World.Update(dt);
        // One second of contact costs about 150 of 1000 at each rate. The margin allows for a blow
        // that falls just before or after the end.
        EXPECT_NEAR(Battle.Hp(victim), 850, 11) << rate;
        Battle.World.Destroy(mike);
        Battle.World.Destroy(victim);

        for (const float between : {0.25f, 0.5f, 1 / 30.0f}) {
            float time = 0, seconds = 0;
            // The parts that count as blows must add up to the whole time, with an error of at
            // most one interval, whether an interval is a single frame (1/30 at rate 30) or sixty
            // (0.5 at rate 120).
            for (int frame = 0; frame < 10 * rate; ++frame) seconds += SecondsOfBlow(time += dt, dt, between);
            EXPECT_NEAR(seconds, 10, between) << rate;
        }
    }
    EXPECT_EQ(SecondsOfBlow(0.01f, Battle::UsualFrame), 0) << "it has only begun";
}

TEST_F(FemaleSingers, FeelEveryBlowAtTheirStageAndFallWithIt) {
    const Entity stage = Battle.World.Create(Translation{{5, 5, 0}}, LocalToWorld{}, HPData{Value(500)},
                                             TeamId{Constant::HumanTeamId}, Buffer<DamageEvent>());
    Battle.World.Add(Boss, MusicStage{stage});
    const float before = Battle.Hp(Boss);
    Battle.Hit(stage, 100).Run(3);
    EXPECT_FLOAT_EQ(Battle.Hp(stage), 400);
    EXPECT_FLOAT_EQ(Battle.Hp(Boss), before - 100);
    // With the 100 from before, this is exactly the stage's 500.
    Battle.Hit(stage, 400).Run(5);
    EXPECT_TRUE(IsDead(Boss));
}

} // namespace
} // namespace Dusktide
