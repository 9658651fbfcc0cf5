/*
 * Checks how a pool with a capacity of 3 hands out, takes back and forgets objects. The fixture
 * creates the objects as children of a test scene and writes down the name of each one recycled,
 * so the order of events can be read from one string.
 */
#include "framework/core/ObjectPoolComponent.h"

#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

using Engine::Object;

struct Pool : testing::Test {
    Engine::TestScene Scene;
    ObjectPoolComponent& Pools = Scene.Top.Add<ObjectPoolComponent>();
    ObjectPool<Object>& Smoke = Pools.CreatePool<Object>("DeployUnit", 1, 3);
    std::string Recycled;

    Pool() {
        // The count is read before the new object joins it, so the names are "0", "1" and "2".
        Smoke.CreateFunc = [this] { return &Scene.Top.AddChild(std::to_string(Smoke.Count())); };
        Smoke.OnRecycle = [this](Object& object) { Recycled += object.Name; };
    }
};

TEST_F(Pool, HandsOutWhatWaitsLongestAndMakesNoMoreThanItsCapacity) {
    Object* made[] = {Smoke.Spawn(), Smoke.Spawn(), Smoke.Spawn()};
    EXPECT_EQ(Smoke.Spawn(), nullptr);
    int spawned = 0;
    Smoke.OnSpawn = [&](Object&) { ++spawned; };
    Smoke.Recycle(*made[2]);
    Smoke.Recycle(*made[0]);
    // Recycling an object that already waits does nothing: the record stays "20" and the object is
    // handed out only once.
    Smoke.Recycle(*made[0]);
    EXPECT_EQ(Recycled, "20");
    // First in, first out: made[2] came back before made[0].
    EXPECT_EQ(Smoke.Spawn(), made[2]);
    EXPECT_EQ(Smoke.Spawn(), made[0]);
    EXPECT_EQ(Smoke.Spawn(), nullptr);
    EXPECT_EQ(spawned, 2);
    EXPECT_THROW(Pools.CreatePool<Object>("DeployUnit", 1, 3), std::invalid_argument);
}

TEST_F(Pool, TakesBackWhatIsOutForTooLong) {
    Smoke.Spawn();
    Smoke.OnRecycle = [this](Object& object) {
        Recycled += object.Name;
        // Spawning from within the callback changes the pool while it is taking objects back,
        // which it must withstand.
        Smoke.Spawn();
    };
    Engine::RunFrames(32);
    EXPECT_EQ(Recycled, "");
    Engine::RunFrames(1);
    EXPECT_EQ(Recycled, "0");
    EXPECT_EQ(Smoke.SpawnCount(), 1);
    // A negative time turns the automatic return off.
    Smoke.AutoReleaseTime = -1;
    Engine::RunFrames(64);
    EXPECT_EQ(Recycled, "0");
}

TEST_F(Pool, ForgetsWhatWasDestroyed) {
    Object* first = Smoke.Spawn();
    Smoke.Recycle(*first);
    // This is the object recycled above, so after its destruction the pool is empty and the next
    // spawn must make another.
    Smoke.Spawn()->Destroy();
    Object* next = Smoke.Spawn();
    ASSERT_NE(next, nullptr);
    EXPECT_FALSE(next->IsGone());
    EXPECT_EQ(Smoke.Count(), 1);
}

} // namespace KorvaneFramework::Runtime
