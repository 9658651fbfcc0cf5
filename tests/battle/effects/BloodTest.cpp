/*
 * Steps BloodHandler by hand and follows drops from Spawn through the air, in Flying, to the
 * ground, in Stains. The fixed seed makes each run the same.
 */
#include "battle/effects/BloodHandler.h"

#include <gtest/gtest.h>

namespace EcsParticleSystem {
namespace {

TEST(Blood, FliesUpAndLandsNearTheWound) {
    BloodHandler blood;
    Random random(1);
    blood.Spawn({3, 4}, 50, random);
    blood.Update(0.1f);
    for (const auto& drop : blood.Flying()) EXPECT_GT(drop.Pos.Y, 4.5f);
    for (int i = 0; i < 20; ++i) blood.Update(0); // a pause
    EXPECT_EQ(blood.Flying().size(), 50);
    for (int i = 0; i < 60; ++i) blood.Update(1 / 30.0f);
    EXPECT_TRUE(blood.Flying().empty());
    ASSERT_EQ(blood.Stains().size(), 50);
    for (const auto& stain : blood.Stains()) EXPECT_LT(Distance(stain.Pos, {3, 4}), 1.5f);
}

TEST(Blood, TheOldestStainsGiveWay) {
    BloodHandler blood;
    Random random(1);
    const auto bleed = [&](Float2 at, int count) {
        blood.Spawn(at, count, random);
        for (int i = 0; i < 60; ++i) blood.Update(1 / 30.0f);
    };
    bleed({0, 0}, BloodHandler::MaxParticle);
    bleed({100, 0}, 2);
    EXPECT_EQ(blood.Stains().size(), BloodHandler::MaxParticle);
    // A full store is written over from its beginning: the two new stains near x = 100 take places
    // 0 and 1, and place 2 keeps an old one near 0.
    EXPECT_GT(blood.Stains()[1].Pos.X, 90);
    EXPECT_LT(blood.Stains()[2].Pos.X, 10);
}

} // namespace
} // namespace EcsParticleSystem
