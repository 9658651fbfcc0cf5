/*
 * Turns raw pointer, wheel and text input into events for handlers. Press, Move and Release work
 * on one Finger per pointer: Point refreshes its event from ObjectsAt, Hover sends Enter and Exit,
 * and HandlerOf and Deliver find and call the takers of the rest. The last click, the selection
 * and the pointer position are shared by all pointers. Update has to run once a frame, since the
 * ages it counts decide what Touches and SubmitPressed report as new.
 */
#include "engine/ui/EventSystem.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasElement.h"
#include "engine/ui/Collider2D.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Mask.h"

#include <algorithm>
#include <list>

namespace Engine {
namespace {

using enum PointerEventKind;

struct Finger {
    PointerEvent Event;
    Ref<Object> Pressed, Clickable; // what took the press, and what a click would go to
    // The topmost object and its ancestors as Hover last saw them, to compare with the next
    // position.
    std::vector<Ref<Object>> Entered;
    float FieldMoved = 0; // under this finger, by others
    bool HasZoomed = false;
    int Age = 0; // in frames
};

// A list, because Press and Move hold on to a finger while handlers run, and adding another one
// must not relocate it.
std::list<Finger> s_Fingers;
Float2 s_Position;
Ref<Object> s_Selected;
// SubmitPressed accepts ages up to 1, so 2 stands for no recent submit.
int s_SubmitAge = 2;

struct {
    Ref<Object> Target;
    Float2 Position;
    double Time = -1;
} s_LastClick;

Finger* Find(int pointer) {
    for (Finger& finger : s_Fingers)
        if (finger.Event.Pointer == pointer) return &finger;
    return nullptr;
}

// Adds a parent before its children, which is drawing order, so callers reverse the result to get
// the topmost first. An enabled mask that misses the point drops its whole subtree; without one,
// children that reach beyond their parent can still be hit.
void Collect(const CanvasElement& element, Float2 point, std::vector<Object*>& hits) {
    const RectTransform* rect = element.Owner->Rectangle;
    const Mask* mask = rect ? rect->Parts.Mask.Get() : nullptr;
    const bool inside = element.Contains(point);
    if (mask && mask->IsEnabled() && !inside) return;
    const Graphic* graphic = rect ? rect->Parts.Graphic.Get() : nullptr;
    if (inside && element.Touchable && graphic && graphic->IsEnabled() && graphic->RaycastTarget)
        hits.push_back(element.Owner);
    element.ForEachBelow([&](const CanvasElement& child) { Collect(child, point, hits); });
}

// Delta counts from the position of the previous call, so a new event needs its Position set first
// or it would start with a jump. Without a main camera World keeps its old value.
void Point(PointerEvent& event, Float2 position) {
    event.Delta = position - event.Position;
    event.Position = s_Position = position;
    if (const Camera* camera = Camera::Main()) event.World = camera->ScreenToWorld(position);
    event.Hovered.clear();
    for (Object* object : EventSystem::ObjectsAt(position)) event.Hovered.emplace_back(object);
    event.Current = event.Hovered.empty() ? nullptr : event.Hovered.front();
}

Object* HandlerUnder(const PointerEvent& event, PointerEventKind kind) {
    return EventSystem::HandlerOf(event.Current.Get(), kind);
}

// The second half of a double tap is meant for what the first one has touched, not for what has come up in its place.
// Where that is still there, the finger had only missed.
bool IsForAnother(const Finger& finger) {
    constexpr double quick = 0.35;
    constexpr float near = 60;
    const Object* touched = s_LastClick.Target.Get();
    // The same target, a late press or a distant one is an ordinary click.
    if (finger.Clickable.Get() == touched || Time::RealNow() - s_LastClick.Time >= quick ||
        Distance(finger.Event.Position, s_LastClick.Position) >= near)
        return false;
    const std::vector<Object*> there = EventSystem::ObjectsAt(s_LastClick.Position);
    // True when the first target is gone, nothing is left at its place, or something else would
    // now take a click there. Example: a tap destroys its button, and a press 10 units away 0.2
    // seconds later lands on the one behind; that press gets no click.
    return !touched || there.empty() || EventSystem::HandlerOf(there.front(), Click) != touched;
}

bool IsOnField(const Finger& finger) {
    // World objects without a rectangle and canvases in the world count as field; a finger over
    // nothing doesn't.
    Object* object = finger.Event.Current.Get();
    return object && (!object->Rectangle || CanvasElement::Of(*object).InWorld);
}

// Two fingers that move and zoom the field tap nothing, not even the one that rests. A thumb that slips takes no tap
// from the other one.
void MoveField(const Finger& moving) {
    constexpr float slip = 60;
    if (!IsOnField(moving)) return;
    for (Finger& other : s_Fingers) {
        if (&other == &moving || !IsOnField(other)) continue;
        // Adds up the path of the other fingers, not the distance from the start: steps of 25, 25
        // and 15 make 65, which is past 60 and costs this finger its click.
        other.FieldMoved += Length(moving.Event.Delta);
        if (other.FieldMoved <= slip) continue;
        other.HasZoomed = true;
        other.Clickable = nullptr;
    }
}

// Enter and Exit go to every object between the topmost one under the finger and the root.
void Hover(Finger& finger, Object* top) {
    std::vector<Ref<Object>> now;
    for (Object* object = top; object; object = object->Parent()) now.emplace_back(object);
    // Entered is replaced before any event goes out, so a handler that leads back here compares
    // with the new state.
    const std::vector<Ref<Object>> before = std::exchange(finger.Entered, now);
    const auto without = [](const std::vector<Ref<Object>>& all, const std::vector<Ref<Object>>& known, auto call) {
        for (const Ref<Object>& object : all)
            if (object && std::find(known.begin(), known.end(), object) == known.end()) call(object.Get());
    };
    // Only the difference is told. From one button to its neighbour in the same panel, the first
    // gets Exit and the second Enter, while the panel hears nothing.
    without(before, now, [&](Object* object) { EventSystem::Deliver(object, Exit, finger.Event); });
    without(now, before, [&](Object* object) { EventSystem::Deliver(object, Enter, finger.Event); });
}

} // namespace

// Joins the hits from top to bottom: interface, world canvases from layer 0 up, colliders, then
// world canvases on negative layers. Collect works in drawing order, hence the reversed copies;
// colliders already come nearest first.
std::vector<Object*> EventSystem::ObjectsAt(Float2 position) {
    std::vector<Object*> hits, drawn;
    for (const CanvasElement& canvas : CanvasElement::Layers(false)) Collect(canvas, position, drawn);
    hits.assign(drawn.rbegin(), drawn.rend());

    const Camera* camera = Camera::Main();
    // World hits need a camera to convert the position; without one only the interface can be
    // touched.
    if (!camera) return hits;
    const Float2 world = camera->ScreenToWorld(position).Xy();
    std::vector<Object*> onGround;
    drawn.clear();
    for (const CanvasElement& canvas : CanvasElement::Layers(true))
        Collect(canvas, world, canvas.Owner->Get<Canvas>()->Layer < 0 ? onGround : drawn);
    hits.insert(hits.end(), drawn.rbegin(), drawn.rend());
    const auto touched = Collider2D::ObjectsAt(world);
    hits.insert(hits.end(), touched.begin(), touched.end());
    hits.insert(hits.end(), onGround.rbegin(), onGround.rend());
    return hits;
}

// Climbs from the object itself to the root and stops at the first one with a running component
// that handles the kind. Null gives null.
Object* EventSystem::HandlerOf(Object* object, PointerEventKind kind) {
    for (; object; object = object->Parent())
        for (Component* component : object->Components()) {
            const auto* handler = dynamic_cast<PointerHandler*>(component);
            if (handler && component->IsRunning() && handler->Handles(kind)) return object;
        }
    return nullptr;
}

bool EventSystem::Deliver(Object* object, PointerEventKind kind, PointerEvent& event) {
    bool handled = false;
    if (!object) return handled;
    // Handlers may remove components or destroy the object, so the loop runs over references of
    // its own, and each is checked again just before its call.
    std::vector<Ref<Component>> components;
    for (Component* component : object->Components()) components.emplace_back(component);
    for (const Ref<Component>& component : components) {
        auto* handler = dynamic_cast<PointerHandler*>(component.Get());
        if (!handler || !component->IsRunning() || !handler->Handles(kind)) continue;
        handled = true;
        Guard("pointer event", [&] { handler->OnPointer(kind, event); });
    }
    return handled;
}

void EventSystem::Press(int pointer, Float2 position) {
    // A pointer that is still down is released first, which keeps one Finger per pointer number.
    if (Find(pointer)) Release(pointer, position);
    Finger& finger = s_Fingers.emplace_back();
    PointerEvent& event = finger.Event;
    event.Pointer = pointer;
    event.Position = event.PressPosition = position;
    Point(event, position);
    Hover(finger, event.Current.Get());

    // A press elsewhere ends the selection before Down is sent. The kind is written in full
    // because Select alone names the method here.
    if (s_Selected && HandlerUnder(event, PointerEventKind::Select) != s_Selected.Get()) Select(nullptr);
    finger.Clickable = HandlerUnder(event, Click);
    if (IsForAnother(finger)) finger.Clickable = nullptr;
    finger.Pressed = HandlerUnder(event, Down);
    Deliver(finger.Pressed.Get(), Down, event);
    // If nobody takes Down, the click's target stands in as pressed, so it still gets Up on
    // release or when a drag takes over.
    if (!finger.Pressed) finger.Pressed = finger.Clickable;
    event.Dragged = HandlerUnder(event, Drag);
    Deliver(event.Dragged.Get(), PotentialDrag, event);
}

void EventSystem::Move(int pointer, Float2 position) {
    Finger* finger = Find(pointer);
    // A pointer that isn't down, such as a hovering mouse, only updates the shared position and
    // sends no events.
    if (!finger) {
        s_Position = position;
        return;
    }
    PointerEvent& event = finger->Event;
    Point(event, position);
    Hover(*finger, event.Current.Get());
    if (!event.Dragged) return;

    if (!event.Dragging) {
        const Float2 way = position - event.PressPosition;
        if (Length(way) < DragThreshold) return;
        // The drag begins exactly at the threshold. Pressed at (0, 0) and moved at once to (100,
        // 0), BeginDrag sees (20, 0) and the Drag that follows has a Delta of (80, 0).
        Point(event,
              event.PressPosition + NormalizeSafe(way) * DragThreshold); // a quick finger loses no more than this
        event.Dragging = true;
        // A drag by another object ends the press with Up and gives up the click. If one object
        // has both, its click stays possible.
        if (finger->Pressed != event.Dragged) {
            Deliver(finger->Pressed.Get(), Up, event);
            finger->Pressed = finger->Clickable = nullptr;
        }
        Deliver(event.Dragged.Get(), BeginDrag, event);
        Point(event, position);
    }
    MoveField(*finger);
    Deliver(event.Dragged.Get(), Drag, event);
}

void EventSystem::Release(int pointer, Float2 position) {
    Finger* finger = Find(pointer);
    if (!finger) return;
    // Lets Enter, Exit and the last Drag happen at the final position before Up.
    if (position != finger->Event.Position) Move(pointer, position);
    PointerEvent& event = finger->Event;
    Point(event, position);

    Deliver(finger->Pressed.Get(), Up, event);
    // A click needs the same handler under the finger as at the press; sliding off a button
    // cancels it. Drop is only tried when a drag ends without a click.
    if (finger->Clickable && HandlerUnder(event, Click) == finger->Clickable.Get()) {
        // A click that ended a drag isn't remembered, so it can't hold back the next press in
        // IsForAnother.
        if (!event.Dragging) s_LastClick = {finger->Clickable, position, Time::RealNow()};
        Tapped.Raise(finger->Clickable.Get());
        Deliver(finger->Clickable.Get(), Click, event);
    } else if (event.Dragging)
        Deliver(HandlerUnder(event, Drop), Drop, event);
    if (event.Dragging) Deliver(event.Dragged.Get(), EndDrag, event);
    Hover(*finger, nullptr);
    s_Fingers.remove_if([pointer](const Finger& other) { return other.Event.Pointer == pointer; });
}

void EventSystem::LetGo() {
    for (Finger& finger : s_Fingers) {
        Hover(finger, nullptr); // first, so that no button takes the rest for a press
        Deliver(finger.Pressed.Get(), Up, finger.Event);
        if (finger.Event.Dragging) Deliver(finger.Event.Dragged.Get(), EndDrag, finger.Event);
    }
    s_Fingers.clear();
}

void EventSystem::ForgetClick() { s_LastClick = {}; }

void EventSystem::Wheel(Float2 position, float amount) {
    PointerEvent event;
    event.Position = event.PressPosition = position;
    event.Scroll = amount;
    // Uses an event of its own, so fingers that are down keep their state.
    Point(event, position);
    Deliver(HandlerUnder(event, Scroll), Scroll, event);
}

void EventSystem::Type(std::string_view utf8) {
    if (utf8 == "\n") {
        // Counts as a submit even with nothing selected; other text is dropped unless the selected
        // object has an InputField.
        s_SubmitAge = 0;
        PointerEvent event;
        Deliver(s_Selected.Get(), Submit, event);
        return;
    }
    if (InputField* field = s_Selected ? s_Selected->Get<InputField>() : nullptr) field->Type(utf8);
}

void EventSystem::Update() {
    // A finger starts at 0 and is new up to age 1, so it still counts as new after the first
    // Update and stops with the second.
    for (Finger& finger : s_Fingers) finger.Age++;
    s_SubmitAge++;
}

std::vector<EventSystem::Touch> EventSystem::Touches() {
    std::vector<Touch> touches;
    for (const Finger& finger : s_Fingers)
        touches.push_back({finger.Event.Pointer, finger.Event.Position, finger.Age <= 1, finger.HasZoomed});
    return touches;
}

Float2 EventSystem::PointerPosition() { return s_Position; }
bool EventSystem::SubmitPressed() { return s_SubmitAge <= 1; }
Object* EventSystem::Selected() { return s_Selected.Get(); }

void EventSystem::Select(Object* object) {
    if (object == s_Selected.Get()) return;
    PointerEvent event;
    // The selection changes before the events, so handlers of Deselect already find the new object
    // in Selected.
    const Ref<Object> before = std::exchange(s_Selected, object);
    Deliver(before.Get(), Deselect, event);
    Deliver(object, PointerEventKind::Select, event);
}

} // namespace Engine
