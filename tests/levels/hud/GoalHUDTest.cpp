#include "levels/hud/GoalIndicator.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(GoalIndicator, StaysClearOfTheBarsAtTheEdges) {
    constexpr Float2 canvas{1080, 1920};
    const struct {
        Float2 Point, Place;
    } cases[] = {
        {{-400, 900}, {100, 900}}, {{5000, 5000}, {980, 1690}}, {{500, -80}, {500, 550}}, {{500, 900}, {500, 900}}};
    for (const auto& [point, place] : cases) EXPECT_EQ(GoalIndicator::PlaceOnScreen(point, canvas), place);
    EXPECT_EQ(GoalIndicator::PlaceOnScreen({500, 300}, {1080, 720}).Y, 550) << "on a screen too low for both bars";
}

} // namespace
} // namespace Dusktide
