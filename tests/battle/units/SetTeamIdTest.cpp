/*
 * Checks that a wish to change sides is fulfilled and removed for a living unit, but not for a
 * fallen one nor while time stands still.
 */
#include "battle/Battle.h"
#include "battle/combat/Dead.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(SetTeamId, ChangesTheSideOfTheLivingUnlessTheGameIsPaused) {
    Battle battle;
    const Entity deserter = battle.Human(), fallen = battle.Human();
    for (const Entity unit : {deserter, fallen}) battle.World.Add(unit, SetTeamId{Constant::PlayerZombieTeamId});
    battle.World.Add(fallen, Dead{});
    TimeSystem::TimeScale = 0;
    battle.Run();
    EXPECT_EQ(battle.Get<TeamId>(deserter).Value, Constant::HumanTeamId);
    // The wish has to outlast the pause, for it isn't added again. The scale is static, so this
    // also gives later tests their normal time back.
    TimeSystem::TimeScale = 1;
    battle.Run();
    EXPECT_EQ(battle.Get<TeamId>(deserter).Value, Constant::PlayerZombieTeamId);
    EXPECT_FALSE(battle.World.Has<SetTeamId>(deserter));
    EXPECT_EQ(battle.Get<TeamId>(fallen).Value, Constant::HumanTeamId);
}

} // namespace
} // namespace Dusktide
