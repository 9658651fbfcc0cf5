#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <memory>

namespace Dusktide {

using namespace Engine;

struct Event;
using EventList = std::vector<std::shared_ptr<Event>>;

// What an event asks of the player. Of talks, lessons and calls he gets one each between two battles.
enum class EventKind {
    Deed,   // nothing: it changes what is saved, and is done at once
    Notice, // a moment: it is seen and over
    Talk,
    Lesson,
    Call
};
ENUM_NAMES(EventKind, Deed, Notice, Talk, Lesson, Call)

// One step of the story, written into tables and scenes: unlock something, show a talk, wait. It keeps nothing of a
// run, so the same event may run again and in several runs at once.
struct Event {
    virtual ~Event() = default;
    virtual Routine Invoke() const = 0;
    virtual EventKind Kind() const { return EventKind::Deed; }
    virtual bool IsDue() const { return true; } // else it is passed by

    // One after the other, each as long as it takes.
    static Routine RunEvent(EventList events, std::function<void()> onComplete = {});
};
REFLECT(Event)

} // namespace Dusktide
