/*
 * Checks that the lighthouse shows the stage of the highest threshold its power has reached, and
 * none below the first.
 */
#include "home/LighthousePower.h"
#include "home/HomeGame.h"

namespace Dusktide {
namespace {

TEST(LighthousePower, ShowsOneStageAtATime) {
    const HomeGame game({});
    Object& hill = Object::Root().AddChild("Hill");
    for (const char* stage : {"Fire", "Tower", "Light"}) hill.AddChild(stage);
    hill.Add<LightHousePowerControl>().Values = {10, 50, 100};
    const auto shownAt = [&](float power) {
        game.Player().UserWorld.LighthouseOrganization.Power.CurrentValue = power;
        // Switching the hill off and on makes the control read the power again.
        hill.SetActive(false);
        hill.SetActive(true);
        std::string shown;
        // Names are joined, so two stages at once would give "FireTower" and fail.
        for (const Object* stage : hill.Children())
            if (stage->IsActive()) shown += stage->Name;
        return shown;
    };
    EXPECT_EQ(shownAt(9), "");
    EXPECT_EQ(shownAt(10), "Fire");
    EXPECT_EQ(shownAt(50), "Tower");
    EXPECT_EQ(shownAt(100), "Light");
    EXPECT_EQ(shownAt(280), "Light");
}

} // namespace
} // namespace Dusktide
