#include "ui/widgets/UITouchPass.h"

namespace Dusktide {

void UITouchPass::OnPointer(PointerEventKind kind, PointerEvent& event) {
    using enum PointerEventKind;
    switch (kind) {
    case Select:
    case Deselect:
    case Submit:
    case Move: // they belong to no place on the screen
        return;
    case PotentialDrag:
    case BeginDrag:
        CacheGameObject = PassEvent(kind, event);
        return;
    case Drag:
    case EndDrag:
    case Scroll:
        if (CacheGameObject) EventSystem::Deliver(CacheGameObject.Get(), kind, event);
        if (kind == EndDrag) CacheGameObject = nullptr;
        return;
    default:
        PassEvent(kind, event);
        if (kind == Down && EventSystem::SubmitPressed() && event.Current)
            EventSystem::Deliver(event.Current.Get(), Submit, event);
    }
}

Object* UITouchPass::PassEvent(PointerEventKind kind, PointerEvent& event) {
    const Object* current = event.Current ? event.Current.Get() : event.Dragged.Get();
    for (Object* object : EventSystem::ObjectsAt(event.Position)) {
        if (object == current || object == Mask.Get()) continue;
        Object* handler = EventSystem::HandlerOf(object, kind);
        // What catches touches and does nothing with them lies in the way. Two of these would pass it to and fro.
        if (!handler || handler->Get<UITouchPass>()) return nullptr;
        EventSystem::Deliver(handler, kind, event);
        return handler;
    }
    return nullptr;
}

} // namespace Dusktide
