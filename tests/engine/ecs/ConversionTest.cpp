/*
 * Turns scene objects that carry a marker into entities and checks what is left on both sides.
 * Components reach the world in two ways: LinkAuthoring converts itself, while AreaAuthoring is
 * picked up by the system AreaConversion. Tests build objects under Top, run frames so that the
 * conversion happens, then look for the objects by path and for the entities by component. The
 * last test converts a tree directly, without frames.
 */
#include "engine/ecs/Conversion.h"

#include "engine/ecs/Linked.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Link {
    Entity Value;
};
struct Area {
    float Size;
};

class LinkAuthoring final : public Component, public ConvertsToEntity {
public:
    Object* To = nullptr;
    void Convert(Entity entity, World& world, const Conversion& conversion) override {
        // The object without a target comes here on purpose: its failure must not stop the others
        // from being converted.
        if (!To) throw std::runtime_error("no target");
        world.Add(entity, Link{conversion.PrimaryEntity(To)});
    }
};
class AreaAuthoring final : public Component {
public:
    float Size = 2;
};
class AreaConversion final : public System {
    void OnConvert(const Conversion& conversion) override {
        conversion.ForEach<AreaAuthoring>(
            [&](const AreaAuthoring& authoring, Entity entity) { World().Add(entity, Area{authoring.Size}); });
    }
};

struct ConversionTest : testing::Test, TestScene {
    Engine::World World{Frame{Step<AreaConversion>()}};

    Object& Marked(std::string name, ConversionMode mode = ConversionMode::ConvertAndDestroy) {
        Object& object = Top.AddChild(std::move(name));
        object.Add<ConversionMarker>().Mode = mode;
        return object;
    }
    // Gives an empty entity when there is none or more than one, so a test can't go on with an
    // arbitrary match.
    template <class T> Entity Only() {
        const auto all = World.Entities(With<T>);
        return all.size() == 1 ? all[0] : Entity{};
    }
};

} // namespace

// Two objects point at each other, so whichever is converted first needs the entity of one that
// hasn't had its turn.
TEST_F(ConversionTest, ObjectsFindEachOthersEntitiesInAnyOrder) {
    // Kept, because its marker is read below to learn which entity it became.
    Object& first = Marked("first", ConversionMode::ConvertAndKeep);
    Object& second = Marked("second");
    first.Add<LinkAuthoring>().To = &second;
    second.Add<LinkAuthoring>().To = &first;
    Marked("broken").Add<LinkAuthoring>();
    Marked("area").Add<AreaAuthoring>().Size = 5;
    RunFrames();

    EXPECT_TRUE(Top.Find("first"));
    EXPECT_FALSE(Top.Find("second"));
    const Entity kept = first.Get<ConversionMarker>()->Entity;
    const Entity other = World.Get<Link>(kept).Value;
    EXPECT_EQ(World.Get<Link>(other).Value, kept);
    EXPECT_EQ(World.Count(With<Link>), 2);
    EXPECT_EQ(World.Get<Area>(Only<Area>()).Size, 5);

    Object& later = Marked("later");
    later.Add<LinkAuthoring>().To = &first;
    RunFrames();
    EXPECT_EQ(World.Count(With<Link>), 3);
    // The five are first, second, broken, area and later. The broken one has an entity too, only
    // without a Link.
    EXPECT_EQ(World.Count(), 5) << "what was converted once stays converted";
}

// The house stands at 105 and mirrors its children, so the door's 2 units to the right lead to 105
// - 2 = 103. Its Translation stays relative to the house.
TEST_F(ConversionTest, ATreeBecomesParentAndChildrenWhereItStood) {
    Top.LocalPosition = {100, 0};
    Object& house = Marked("house");
    house.LocalPosition = {5, 5};
    house.LocalScale = {-1, 1, 1};
    Object& door = house.AddChild("door");
    door.LocalPosition = {2, 0};
    door.Add<AreaAuthoring>();
    RunFrames();
    const Entity entity = Only<Area>();
    EXPECT_EQ(World.Get<Translation>(entity).Value, (Float3{2, 0}));
    EXPECT_FALSE(World.Has<Scale>(entity));
    EXPECT_EQ(World.Get<LocalToWorld>(entity).Value.Position(), (Float3{103, 5}));
    const Entity parent = World.Get<Parent>(entity).Value;
    EXPECT_EQ(World.Get<Buffer<Child>>(parent)[0].Value, entity);
}

TEST_F(ConversionTest, StoppedAndInactiveObjectsStayObjects) {
    Object& stopped = Marked("stopped");
    stopped.Add<StopConversionMarker>();
    Object& group = Marked("group");
    Object& late = group.AddChild("late");
    late.SetActive(false);
    late.Add<ConversionMarker>();
    late.Add<AreaAuthoring>();
    RunFrames(2);
    EXPECT_TRUE(Top.Find("stopped"));
    ASSERT_TRUE(Top.Find("group/late"));
    // The one entity is the group's. Its object is still there while the inactive child waits.
    EXPECT_EQ(World.Count(), 1);
    late.SetActive(true);
    RunFrames(2);
    EXPECT_EQ(World.Count(With<Area>), 1);
    EXPECT_FALSE(Top.Find("group/late"));
}

// The template's entities are hidden from counting, so the world seems empty until the clone adds
// a car and a driver.
TEST_F(ConversionTest, ATreeCanBecomeATemplateToClone) {
    const auto car = Object::Prepare("car");
    car->AddChild("driver").Add<AreaAuthoring>();
    const Entity model = Conversion::ToTemplate(World, *car);
    EXPECT_EQ(World.Count(), 0);
    const Entity clone = World.Clone(model);
    EXPECT_EQ(World.Count(), 2);
    EXPECT_EQ(World.Get<Parent>(Only<Area>()).Value, clone);
}
