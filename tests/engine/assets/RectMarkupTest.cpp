/*
 * Sets layout attributes on a child rectangle, one after the other in the order given, and
 * compares where it ends up in a parent of 100 by 200. Each case has a parent of its own, so
 * nothing is left over from the one before.
 */
#include "engine/assets/RectMarkup.h"

#include "engine/ui/RectTransform.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

using Attributes = std::vector<std::pair<std::string, std::string>>;

TEST(RectMarkup, PutsAnElementWhereItsAttributesSay) {
    struct Case {
        Attributes Given;
        Rect Place; // in a parent of 100 × 200, from its lower left corner
    };
    // Four margins are left, bottom, right and top: "1,2,3,4" leaves 100 - 1 - 3 = 96 by 200 - 2 -
    // 4 = 194. Two are horizontal and vertical: below the top edge, a height of 30 begins at 200 -
    // 10 - 30 = 160.
    const Case cases[] = {
        {{{"anchor", "stretch"}}, {0, 0, 100, 200}},
        {{{"anchor", "stretch"}, {"margin", "10"}}, {10, 10, 80, 180}},
        {{{"anchor", "stretch"}, {"margin", "1,2,3,4"}}, {1, 2, 96, 194}},
        {{{"anchor", "top-stretch"}, {"height", "30"}, {"margin", "5,10"}}, {5, 160, 90, 30}},
        {{{"anchor", "bottom-right"}, {"size", "20,10"}}, {80, 0, 20, 10}},
        {{{"anchor", "top-left"}, {"size", "20,10"}, {"margin", "5"}}, {5, 185, 20, 10}},
        {{{"anchor", "center"}, {"size", "20,10"}, {"pos", "1,-2"}}, {41, 93, 20, 10}},
        {{{"anchor", "left"}, {"size", "20, 10"}, {"pivot", "0.5,0"}}, {-10, 100, 20, 10}},
        {{{"anchor", "0.25,0,0.75,0"}, {"height", "10"}}, {25, 0, 50, 10}},
    };
    for (const auto& [given, place] : cases) {
        auto parent = Object::Prepare("parent");
        parent->GetOrAdd<RectTransform>().SizeDelta = {100, 200};
        RectTransform& rect = parent->AddChild("child").Add<RectTransform>();
        std::string text;
        for (const auto& [name, value] : given) {
            EXPECT_TRUE(RectMarkup::Set(rect, name, value)) << name;
            text += name + "=" + value + " ";
        }
        // The local position is that of the pivot, counted from the parent's middle. For the
        // centred case: 1 - 0.5 * 20 + 50 = 41, and -2 - 0.5 * 10 + 100 = 93.
        const Float2 size = rect.Size(), corner = rect.LocalPosition().Xy() - rect.Pivot * size + Float2{50, 100};
        EXPECT_EQ((Rect{corner.X, corner.Y, size.X, size.Y}), place) << text << corner.X << "," << corner.Y;
    }
}

} // namespace
} // namespace Engine
