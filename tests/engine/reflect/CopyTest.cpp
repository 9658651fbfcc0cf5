/*
 * Deep-copies a person whose friends are shared, null and tied in a ring, and checks that the copy
 * has the same shape made of new objects.
 */
#include "engine/reflect/Copy.h"

#include "engine/reflect/Reflect.h"

#include <gtest/gtest.h>

namespace Family {

struct Person {
    virtual ~Person() = default;
    std::string Name;
    std::vector<std::shared_ptr<Person>> Friends;
};
REFLECT(Person, Name, Friends)
struct Pupil : Person {
    int Year = 1;
};
REFLECT_DERIVED(Pupil, Person, Year)

} // namespace Family

using namespace Family;

TEST(Copy, SharesNothingWithItsOriginalButKeepsItsOwnTies) {
    Person ann;
    const auto pupil = std::make_shared<Pupil>();
    pupil->Year = 3;
    pupil->Friends = {pupil};
    // The same pupil twice, with a null between that must keep its place.
    ann.Friends = {pupil, nullptr, pupil};

    const Person copy = Engine::DeepCopy(ann);
    ASSERT_EQ(copy.Friends.size(), 3u);
    // The cast succeeds only if the copy is a whole Pupil, not just its Person part.
    const auto friendOfCopy = std::dynamic_pointer_cast<Pupil>(copy.Friends[0]);
    ASSERT_TRUE(friendOfCopy);
    EXPECT_NE(friendOfCopy, pupil);
    EXPECT_EQ(friendOfCopy->Year, 3);
    EXPECT_EQ(copy.Friends[2], friendOfCopy);
    // The ring must close on the copy, not lead back to the original.
    EXPECT_EQ(friendOfCopy->Friends[0], friendOfCopy);
    friendOfCopy->Friends.clear(); // the rings would keep themselves alive
    pupil->Friends.clear();
}
