#include "story/events/Event.h"

#include "engine/scene/Component.h"

namespace Dusktide {
namespace {

// Runs the events of all lists, so that no closing screen cuts a story short.
struct EventHost : Component {};

} // namespace

Routine Event::RunEvent(EventList events, std::function<void()> onComplete) {
    for (const auto& event : events) {
        const RoutineHandle step = Object::Root().GetOrAdd<EventHost>().Start(event->Invoke());
        co_await Ended(step);
    }
    if (onComplete) onComplete();
}

} // namespace Dusktide
