#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/core/Signal.h"
#include "engine/scene/Object.h"

#include <vector>

namespace Engine {

// One finger, the mouse, or the wheel, as the handlers see it. Positions are canvas units from the lower left corner.
struct PointerEvent {
    int Pointer = 0;
    Float2 Position, Delta, PressPosition;
    float Scroll = 0;
    bool Dragging = false; // a click that ended a drag says so
    Float3 World;          // the point of the battlefield under the pointer
    Ref<Object> Current;   // the topmost object under the pointer, whoever handles the event
    Ref<Object> Dragged;
    std::vector<Ref<Object>> Hovered; // everything under the pointer, topmost first
};

enum class PointerEventKind {
    Down,
    Up,
    Click,
    Enter,
    Exit,
    PotentialDrag,
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Scroll,
    Select,
    Deselect,
    Submit,
    Move
};
ENUM_NAMES(PointerEventKind, Down, Up, Click, Enter, Exit, PotentialDrag, BeginDrag, Drag, EndDrag, Drop, Scroll,
           Select, Deselect, Submit, Move)

// Components that take pointer events derive from this. A kind that isn't handled goes to the nearest ancestor that
// handles it.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual bool Handles(PointerEventKind kind) const = 0;
    virtual void OnPointer(PointerEventKind kind, PointerEvent& event) = 0;
};

// Finds what a pointer touches, interface before world objects, and delivers the events of a touch in this order:
// Enter, Down, PotentialDrag; BeginDrag once it has moved far enough, then Drag; Up, then Click or Drop, EndDrag, Exit.
// A drag takes the touch away from whatever else was pressed, so a list scrolls although its buttons are under the
// finger. Two fingers that move the battlefield click nothing there.
class EventSystem {
public:
    static constexpr float DragThreshold = 20; // canvas units

    struct Touch {
        int Pointer;
        Float2 Position;
        bool JustBegan;
        bool HasZoomed; // another finger has moved the battlefield under it
    };

    static inline Signal<const Object*> Tapped; // what takes the click, before it does

    // By the application and by scripts.
    static void Press(int pointer, Float2 position);
    static void Move(int pointer, Float2 position);
    static void Release(int pointer, Float2 position);
    static void LetGo(); // of all that is touched, without a click or a drop: the system took the fingers away
    static void Wheel(Float2 position, float amount);
    static void Type(std::string_view utf8); // into the selected input field; '\b' erases, '\n' submits
    static void Update();                    // once a frame

    static std::vector<Object*> ObjectsAt(Float2 position); // that catch touches, topmost first
    static Object* HandlerOf(Object* object, PointerEventKind kind);
    static bool Deliver(Object* object, PointerEventKind kind, PointerEvent& event); // to exactly this object
    static std::vector<Touch> Touches();                                             // in the order in which they began
    static Float2 PointerPosition();
    static bool SubmitPressed(); // in this frame
    static void ForgetClick();   // by whoever only kept it off: the next one may be for anything
    static Object* Selected();
    static void Select(Object* object); // nothing: only deselects
};

} // namespace Engine
