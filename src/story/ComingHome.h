#pragma once

#include "engine/scene/Component.h"
#include "tables/Event.h"

namespace Dusktide {

using namespace Engine;

// All that waits for the player at home, one after the other, whenever nothing else wants him: what he has won, what he
// has built, what he was promised, where his victories have led, the income of his time away, the calendar, a lesson.
//
// Nobody sends him any of it. It follows from what is saved, so it comes by itself after a battle, a construction or a
// start of the game, and whoever closes the game in the middle hears the rest the next time. Between two battles there
// is one talk, one lesson and one call at most. What is left waits for the next return, in the order of the story.
class ComingHome final : public Component {
protected:
    void OnStart() override { Start(Welcome()); }

private:
    using Step = std::function<Routine()>; // none: nothing of this kind waits

    Routine Welcome();
    Step Gift();
    Step Building();
    Step Reservation();
    Step Victory();
    Step HardMode();
    Step Income();
    Step Calendar();
    Step Lesson();

    bool m_HasSeenCalendar = false;
};
REFLECT_DERIVED(ComingHome, Component)

} // namespace Dusktide
