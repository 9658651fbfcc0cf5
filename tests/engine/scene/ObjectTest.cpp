/*
 * Pins down the life cycle of scene objects and components by recording hooks and comparing the
 * record. Components append "object.hook " to one global log, tests change the tree and run
 * frames, and each read of the log empties it, so an expectation covers just what happened since
 * the read before. Structural changes such as adoption, activation and destruction show their
 * first effects at once, while start, update and the destroy hooks wait for a frame. Other tests
 * follow world placement, sibling order and the references inside a cloned tree.
 */
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

std::string s_Log;

struct Reporter : Component {
    // Runs after the hook is logged, so a hook that throws from here has still left its entry.
    std::function<void(Reporter&, std::string_view hook)> Also;

    void Report(std::string_view hook) {
        s_Log += Owner().Name + "." + std::string(hook) + " ";
        if (Also) Also(*this, hook);
    }
    void OnCreate() override { Report("create"); }
    void OnEnable() override { Report("enable"); }
    void OnStart() override { Report("start"); }
    void OnUpdate() override { Report("update"); }
    void OnLateUpdate() override { Report("late"); }
    void OnDisable() override { Report("disable"); }
    void OnDestroy() override { Report("destroy"); }
};

// Holds one field of each kind a clone has to deal with: a plain value, a list of references, a
// reference to a component and one to an object.
struct Door : Component {
    int Strength = 1;
    std::vector<Ref<Object>> Guards;
    Ref<Door> Next;
    Ref<Object> Outside;
};
REFLECT_DERIVED(Door, Component, Strength, Guards, Next, Outside)

struct ObjectTest : testing::Test {
    TestScene Scene;
    Object& Top = Scene.Top;
    // The log is global and outlives each test, so entries left by the test before have to go
    // first.
    ObjectTest() { s_Log.clear(); }

    std::string Log() { return std::exchange(s_Log, {}); }
};

TEST_F(ObjectTest, HooksOfATreeRunInOrderOnceAllOfItIsThere) {
    // A prepared tree stays outside the scene, so no hook runs until Adopt takes it over as a
    // whole.
    auto tree = Object::Prepare("a");
    tree->Add<Reporter>().Also = [](Reporter& self, std::string_view hook) {
        if (hook == "create") {
            // The create hook of "a" comes first, yet "b" must already be found, since hooks wait
            // until the whole tree is in place.
            EXPECT_TRUE(self.Owner().Find<Reporter>("b"));
        }
    };
    tree->AddChild("b").Add<Reporter>();
    tree->AddChild("c").Add<Reporter>();
    // An inactive object still gets its create hook on adoption, but no enable, start or update
    // until it is switched on.
    tree->Find("c")->SetActive(false);
    EXPECT_EQ(Log(), "");
    Object& a = Top.Adopt(std::move(tree));
    EXPECT_EQ(Log(), "a.create b.create c.create a.enable b.enable ");
    RunFrames();
    EXPECT_EQ(Log(), "a.start b.start a.update b.update a.late b.late ");
    a.Find("c")->SetActive(true);
    a.SetActive(false);
    EXPECT_EQ(Log(), "c.enable a.disable b.disable c.disable ");
    a.SetActive(true);
    RunFrames();
    // Start runs once in a component's life: "a" and "b" had theirs before they were switched off,
    // so just "c" starts here.
    EXPECT_EQ(Log(), "a.enable b.enable c.enable c.start a.update b.update c.update a.late b.late c.late ");
    // Destroy disables the tree at once, while the destroy hooks wait for the frame to run.
    a.Destroy();
    EXPECT_EQ(Log(), "a.disable b.disable c.disable ");
    RunFrames();
    EXPECT_EQ(Log(), "a.destroy b.destroy c.destroy ");
}

TEST_F(ObjectTest, DestroyedThingsReadAsGoneButStayInMemoryForTheFrame) {
    Object& panel = Top.AddChild("panel");
    Object& button = panel.AddChild("button");
    const Ref<Reporter> reporter = &button.Add<Reporter>();
    Reporter& raw = *reporter;
    panel.Destroy();
    EXPECT_FALSE(reporter);
    EXPECT_FALSE(Top.Find("panel"));
    EXPECT_EQ(Top.Children().size(), 0);
    EXPECT_EQ(raw.Owner().Name, "button"); // code after a Dispose still runs on the object
    button.AddChild("late").Add<Reporter>();
    // Drops the entries so far, so that the next read shows what the frame alone adds.
    Log();
    RunFrames();
    EXPECT_EQ(Log(), "button.destroy "); // and what came too late never lived
}

TEST_F(ObjectTest, HooksMayAddAndDestroyAnything) {
    // Each hook changes the very lists that are being walked at that moment. The "new" objects get
    // a Reporter without Also, so the chaos doesn't feed itself.
    const auto chaos = [](Reporter& self, std::string_view hook) {
        Object& parent = *self.Owner().Parent();
        if (hook == "start") parent.AddChild("new").Add<Reporter>();
        if (hook == "update") parent.Children()[0]->Destroy();
        if (hook == "disable") self.Owner().SetActive(true);
        if (hook == "destroy") parent.DestroyChildren();
    };
    for (int i = 0; i < 20; ++i) Top.AddChild("old").Add<Reporter>().Also = chaos;
    RunFrames(2);
    EXPECT_EQ(Top.Children().size(), 0);
    Log();
    RunFrames();
    EXPECT_EQ(Log(), "");
}

TEST_F(ObjectTest, AnErrorEndsOnlyItsHook) {
    // Also is set after Add has returned, so create and enable ran without it. Start, update and
    // late then throw one after the other, and each is still called.
    Top.AddChild("bad").Add<Reporter>().Also = [](Reporter&, std::string_view) { throw std::runtime_error("bang"); };
    Top.AddChild("good").Add<Reporter>();
    Log();
    RunFrames();
    EXPECT_EQ(Log(), "bad.start good.start bad.update good.update bad.late good.late ");
}

TEST_F(ObjectTest, AComponentGoesWithoutItsObject) {
    Object& object = Top.AddChild("o");
    object.Add<Reporter>().Destroy();
    EXPECT_FALSE(object.Get<Reporter>());
    Reporter& second = object.Add<Reporter>();
    EXPECT_EQ(object.Get<Reporter>(), &second);
    RunFrames();
    second.SetEnabled(false);
    RunFrames();
    // The first Reporter is created, enabled and disabled before any frame, so it never starts.
    // The second goes through a whole frame, at the end of which the first gets its destroy; the
    // last disable comes from SetEnabled.
    EXPECT_EQ(Log(), "o.create o.enable o.disable o.create o.enable o.start o.update o.late o.destroy o.disable ");
}

TEST_F(ObjectTest, MovingKeepsTheWorldPlaceOrTheLocalOne) {
    Object& turned = Top.AddChild("turned");
    turned.LocalPosition = {10, 0, 0};
    turned.LocalRotation = Quaternion::RotateZ(Pi / 2);
    turned.LocalScale = {-2, 2, 1};
    Object& thing = Top.AddChild("thing");
    thing.LocalPosition = {3, 4, 5};
    thing.SetParent(turned);
    EXPECT_NEAR(Distance(thing.WorldPosition(), {3, 4, 5}), 0, 1e-5);
    // The point lands at {3, 4, 5} + {1, 1, 0} only if the parent's quarter turn and mirrored
    // scale are undone in the local values too, not just its position.
    EXPECT_NEAR(Distance(TransformPoint(thing.WorldMatrix(), {1, 1, 0}), {4, 5, 5}), 0, 1e-5);
    // With false the local values stay as they are and the world place may change.
    thing.SetParent(Top, false);
    EXPECT_EQ(thing.WorldPosition(), thing.LocalPosition);
    turned.SetParent(thing);
    // "turned" is a child of "thing" by now, so this would close a circle; the parent stays Top.
    thing.SetParent(turned); // refused
    EXPECT_EQ(thing.Parent(), &Top);
}

TEST_F(ObjectTest, AClonesReferencesFollowTheCopy) {
    Object& house = Top.AddChild("house");
    Object& guard = house.AddChild("guard");
    Door& front = house.AddChild("front").Add<Door>();
    Door& back = house.AddChild("back").Add<Door>();
    front.Strength = 7;
    front.Next = &back;
    front.Guards = {&guard, nullptr};
    front.Outside = &Top;
    back.SetEnabled(false);
    guard.SetActive(false);

    // References to something inside "house" must point to its counterpart in the copy; those to
    // the outside, like Top, stay, and null stays null.
    Object& copy = house.Clone(Top);
    const Door& door = *copy.Find<Door>("front");
    EXPECT_EQ(door.Strength, 7);
    EXPECT_EQ(door.Next.Get(), copy.Find<Door>("back"));
    ASSERT_EQ(door.Guards.size(), 2u);
    EXPECT_EQ(door.Guards[0].Get(), copy.Find("guard"));
    EXPECT_FALSE(door.Guards[1]);
    EXPECT_EQ(door.Outside.Get(), &Top);
    EXPECT_FALSE(door.Next->IsEnabled());
    EXPECT_FALSE(copy.Find("guard")->IsActive());
}

TEST_F(ObjectTest, SiblingsKeepTheirOrder) {
    for (const char* name : {"a", "b", "c", "d"}) Top.AddChild(name);
    const auto order = [&] {
        std::string names;
        for (const Object* child : Top.Children()) names += child->Name;
        return names;
    };
    Top.Find("d")->SetSiblingIndex(0);
    EXPECT_EQ(order(), "dabc");
    Top.Find("a")->Destroy();
    // The living order is d, b, c, so index 1 gives b, d, c. Were the destroyed "a" counted, "d"
    // would land right behind it and the result would read "dbc".
    Top.Find("d")->SetSiblingIndex(1); // destroyed siblings don't count
    EXPECT_EQ(order(), "bdc");
    EXPECT_EQ(Top.Find("d")->SiblingIndex(), 1);
    // An index past the end means the last place.
    Top.Find("b")->SetSiblingIndex(99);
    EXPECT_EQ(order(), "dcb");
}

} // namespace
} // namespace Engine
