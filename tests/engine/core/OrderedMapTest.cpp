/*
 * Checks that entries stay in the order of their first insertion: writing to a key keeps its
 * place, while a key that was erased and added again goes to the end.
 */
#include "engine/core/OrderedMap.h"

#include <gtest/gtest.h>

#include <string>

using Map = Engine::OrderedMap<std::string, int>;

TEST(OrderedMap, KeepsTheOrderInWhichKeysCameIn) {
    Map map{{"pear", 1}, {"fig", 2}, {"apple", 3}};
    map["fig"] = 5;
    EXPECT_EQ(map.erase("pear"), 1u);
    map["pear"] = 6;
    EXPECT_EQ(map, (Map{{"fig", 5}, {"apple", 3}, {"pear", 6}}));

    // Copies must not look into the original.
    Map copy = map;
    map.clear();
    EXPECT_EQ(copy.find("apple")->second, 3);
    Map moved = std::move(copy);
    moved.erase(moved.find("apple"));
    EXPECT_EQ(moved, (Map{{"fig", 5}, {"pear", 6}}));
    EXPECT_FALSE(moved.contains("apple"));
}
