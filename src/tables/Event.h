#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <memory>

namespace Dusktide {

using namespace Engine;

struct Event;
using EventList = std::vector<std::shared_ptr<Event>>;

// One step of the story, written into tables and scenes: unlock something, show a talk, wait. It keeps nothing of a
// run, so the same event may run again and in several runs at once.
struct Event {
    virtual ~Event() = default;
    virtual Routine Invoke() const = 0;
    virtual bool IsPassing() const { return false; } // seen and over: nothing of it is saved

    // One after the other, each as long as it takes.
    static Routine RunEvent(EventList events, std::function<void()> onComplete = {});
};
REFLECT(Event)

} // namespace Dusktide
