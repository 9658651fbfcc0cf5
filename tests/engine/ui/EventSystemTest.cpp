/*
 * Plays fingers on a test canvas and compares, as text, what the objects beneath them hear. A
 * finger is pressed, moved and released through the static EventSystem; a Listener that gets an
 * event appends the name of its object and of the event to one shared string, which the test takes
 * out and compares. So both the receiver and the order are checked. The string outlives a test and
 * is emptied before the next.
 */
#include "engine/app/Application.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Collider2D.h"
#include "engine/ui/Mask.h"
#include "engine/ui/TestCanvas.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string s_Heard;

// Writes down what it gets: "Down Up Click".
struct Listener : Component, PointerHandler {
    std::vector<PointerEventKind> Kinds;
    bool Handles(PointerEventKind kind) const override { return std::ranges::count(Kinds, kind) > 0; }
    void OnPointer(PointerEventKind kind, PointerEvent& event) override {
        for (const EnumMember& member : TypeOf<PointerEventKind>().Members)
            if (member.Value == static_cast<int>(kind)) s_Heard += Owner().Name + "." + member.Name;
        // The mark ! tells a touch that has become a drag from a tap.
        s_Heard += event.Dragging ? "! " : " ";
    }
};

struct Events : testing::Test, TestCanvas {
    void SetUp() override { s_Heard.clear(); }
    static void Listen(Object& object, std::vector<PointerEventKind> kinds) {
        object.Add<Listener>().Kinds = std::move(kinds);
    }
    // Taking the text also empties it, so each check sees what came since the last one.
    static std::string Heard() { return std::exchange(s_Heard, {}); }
};

using enum PointerEventKind;

TEST_F(Events, GoToTheNearestAncestorThatHandlesThem) {
    Object& list = Add("List", {0, 0, 500, 500});
    Object& button = Add(list, "Button", {100, 100, 200, 200});
    Add(button, "Icon", {50, 50, 20, 20});
    Listen(list, {Down, BeginDrag, Drag, EndDrag});
    Listen(button, {Up, Click});

    // The point lies on the icon, which spans 150 to 170 and listens to nothing. Down passes the
    // button, which does not list it, and reaches the list; the click stops at the button.
    Tap({160, 160});
    EXPECT_EQ(Heard(), "List.Down Button.Click ");
    Swipe({160, 160}, {160, 300}, 1); // the drag takes the touch away from the button
    EXPECT_EQ(Heard(), "List.Down List.BeginDrag! List.Drag! List.EndDrag! ");
    Swipe({160, 160}, {170, 160}, 1); // a finger is never quite still
    EXPECT_EQ(Heard(), "List.Down Button.Click ");
}

TEST_F(Events, AClickThatEndsADragSaysSo) {
    Listen(Add("Field", {0, 0, 500, 500}), {Click, Drag});
    Swipe({100, 100}, {200, 100}, 1);
    EXPECT_EQ(Heard(), "Field.Drag! Field.Click! ");
}

TEST_F(Events, ADropGoesToWhatLiesUnderTheDraggedPicture) {
    Object& slot = Add("Slot", {300, 0, 100, 100});
    Object& picture = Add("Picture", {0, 0, 100, 100});
    Listen(slot, {Drop});
    Listen(picture, {PotentialDrag, BeginDrag, Drag, EndDrag});
    picture.Add<CanvasGroup>();

    EventSystem::Press(0, {50, 50});
    EventSystem::Move(0, {100, 50});
    // The picture was added after the slot and would lie on top of it at (350, 50). Letting
    // touches through is what allows the drop to find the slot.
    picture.Get<CanvasGroup>()->BlocksTouches = false;
    picture.Rectangle->AnchoredPosition = {300, 0};
    // The release is at a new point, hence the second Drag; Drop comes before EndDrag.
    EventSystem::Release(0, {350, 50});
    EXPECT_EQ(Heard(),
              "Picture.PotentialDrag Picture.BeginDrag! Picture.Drag! Picture.Drag! Slot.Drop! Picture.EndDrag! ");
}

TEST_F(Events, FingersAreIndependent) {
    Listen(Add("A", {0, 0, 100, 100}), {Click});
    Listen(Add("B", {200, 0, 100, 100}), {Click});
    EventSystem::Press(0, {50, 50});
    EventSystem::Press(1, {250, 50});
    EXPECT_EQ(EventSystem::Touches().size(), 2u);
    EventSystem::Release(0, {50, 50});
    EXPECT_EQ(Heard(), "A.Click ");
    EventSystem::Release(1, {50, 50}); // slid off its button
    EXPECT_EQ(Heard(), "");
}

TEST_F(Events, ADoubleTapIsMeantForOneThing) {
    Object& back = Add("Back", {0, 0, 100, 100});
    Listen(back, {Click});
    Listen(Add("Other", {200, 0, 100, 100}), {Click});
    Tap({50, 50});
    Tap({50, 50});
    EXPECT_EQ(Heard(), "Back.Click Back.Click ");
    back.SetActive(false);
    Listen(Add("Buy", {0, 0, 100, 100}), {Click}); // has come up in its place
    // Five units from the last tap and with no frame between, this one was meant for what stood
    // here before, so it is swallowed.
    Tap({55, 50});
    EXPECT_EQ(Heard(), "");
    Tap({250, 50});
    EXPECT_EQ(Heard(), "Other.Click ");
    RunFrames(16);
    Tap({55, 50});
    EXPECT_EQ(Heard(), "Buy.Click ");
}

TEST_F(Events, WhoeverHasMissedTapsAgain) {
    Object& map = Add("Map", {0, 0, 500, 500});
    Listen(map, {Click, Drag});
    Listen(Add(map, "Sign", {100, 100, 100, 100}), {Click});
    Tap({90, 150});
    Tap({110, 150});
    EXPECT_EQ(Heard(), "Map.Click Sign.Click ");
    RunFrames(16);
    Swipe({300, 250}, {110, 210}, 1); // brings it to the finger
    // The sign now spans 160 to 260 in height, so (110, 200) is on it. It was there before the
    // swipe, and the tap counts without a wait.
    map.Find("Sign")->Rectangle->AnchoredPosition.Y += 60;
    Tap({110, 200});
    EXPECT_EQ(Heard(), "Map.Drag! Map.Click! Sign.Click ");
}

TEST_F(Events, WhoHasToLeaveTapsAndDropsNothing) {
    Listen(Add("Button", {0, 0, 100, 100}), {Down, Exit, Up, Click});
    Listen(Add("Picture", {200, 0, 100, 100}), {Drag, EndDrag});
    Listen(Add("Slot", {300, 0, 100, 100}), {Drop});
    EventSystem::Press(0, {50, 50});
    EventSystem::Press(1, {250, 50});
    EventSystem::Move(1, {350, 50});
    Heard();
    Application::SetInBackground(true);
    // Neither Click nor Drop follows, although both fingers rest on something that would take
    // them.
    EXPECT_EQ(Heard(), "Button.Exit Button.Up Picture.EndDrag! ");
    EXPECT_TRUE(EventSystem::Touches().empty());
    Application::SetInBackground(false);
    EventSystem::Release(0, {50, 50}); // still lifted some time
    EXPECT_EQ(Heard(), "");
}

TEST_F(Events, OnlyWhatIsShownIsTouched) {
    Object& window = Add("Window", {0, 0, 200, 200});
    Object& inside = Add(window, "Inside", {150, 150, 200, 200});
    Object& above = Add("Above", {0, 0, 1000, 1000});
    const auto at = [](Float2 point) {
        std::string names;
        for (const Object* object : EventSystem::ObjectsAt(point)) names += object->Name + " ";
        return names;
    };

    EXPECT_EQ(at({170, 170}), "Above Inside Window ");
    // The mask cuts the inner picture, which reaches to 350, at the window's edge of 200.
    window.Add<Mask>();
    EXPECT_EQ(at({250, 250}), "Above ");
    above.Add<CanvasGroup>().BlocksTouches = false;
    EXPECT_EQ(at({170, 170}), "Inside Window ");
    // Half a turn makes it cover -50 to 150, so 170 is off it and 100 on it.
    inside.Rectangle->Owner().LocalRotation = Quaternion::RotateZ(Pi); // about its lower left corner
    EXPECT_EQ(at({170, 170}), "Window ");
    EXPECT_EQ(at({100, 100}), "Inside Window ");
}

TEST_F(Events, ReachTheBattlefieldBelowTheInterface) {
    Object& eye = TestScene::Top.AddChild("Eye");
    eye.Tag = "MainCamera";
    eye.Add<Camera>().OrthographicSize = 9.6f;
    for (const auto& [name, depth] : {std::pair{"Ground", 5.0f}, {"Crate", 1.0f}}) {
        Object& object = TestScene::Top.AddChild(name);
        object.LocalPosition = {2, 0, depth};
        object.Add<BoxCollider2D>().Size = {4, 4};
        Listen(object, {Click, Drag});
    }
    // The canvas is 1920 units high and the camera shows 19.2, so 200 units right of the middle is
    // x = 2, where both colliders are; the one at the smaller depth gets the tap.
    Tap({740, 960});
    EXPECT_EQ(Heard(), "Crate.Click ");
    for (const float way : {0.0f, 40.0f, 120.0f}) { // two thumbs that tap; one slips; a pinch of which one finger rests
        EventSystem::Press(0, {740, 960});
        EventSystem::Press(1, {745, 960});
        EventSystem::Release(1, {745 + way, 960});
        EventSystem::Release(0, {740, 960});
        const std::string moving = way > 0 ? "Crate.Drag! Crate.Click! " : "Crate.Click ";
        // With 120 units the movement of one finger takes the click from the resting one; with 40
        // it does not.
        EXPECT_EQ(Heard(), moving + (way > 100 ? "" : "Crate.Click "));
    }
    // The panel has no listener, yet its picture keeps the tap from the crate.
    Add("Panel", {700, 900, 100, 100});
    Tap({740, 960});
    EXPECT_EQ(Heard(), "");
}

TEST_F(Events, ALockedButtonSwallowsTheTap) {
    Object& panel = Add("Panel", {0, 0, 200, 200});
    Listen(panel, {Click});
    Object& object = Add(panel, "Button", {0, 0, 100, 100});
    auto& button = object.Add<Button>();
    int clicks = 0;
    button.Clicked.Add(nullptr, [&] { clicks++; });

    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    panel.Add<CanvasGroup>().Interactable = false;
    Tap({50, 50});
    // Its own group cuts it loose from the locked panel, so this tap is the second that counts.
    object.Add<CanvasGroup>().IgnoreParents = true;
    Tap({50, 50});
    button.Interactable = false;
    Tap({50, 50});
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(Heard(), "");
}

} // namespace
