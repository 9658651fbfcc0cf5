/*
 * Plays a list of story events in order, starting each as a routine of its own and waiting for its
 * end.
 */
#include "tables/Event.h"

#include "framework/utility/Coroutine.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

// The list is taken by value, so the coroutine owns it while it is suspended. An empty list still
// calls onComplete.
Routine Event::RunEvent(EventList events, std::function<void()> onComplete) {
    for (const auto& event : events) {
        // Asked only when the event's turn comes, so earlier steps can still change the answer.
        if (!event || !event->IsDue()) continue;
        const RoutineHandle step = Utility::Coroutine::Run(event->Invoke()); // no closing screen cuts a story short
        co_await Ended(step);
    }
    if (onComplete) onComplete();
}

} // namespace Dusktide
