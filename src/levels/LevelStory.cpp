/*
 * Tells the events of a level as a coroutine, which waits for the curtain if there is anything to
 * tell. TellOnce looks up the list for a moment, hands it to Tell and books the moment as told
 * when the events are over.
 */
#include "levels/LevelStory.h"

#include "framework/utility/Coroutine.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

// The reference points into the level itself and is good only as long as that lives. A value
// outside the enum throws.
const EventList& EventsAt(const LevelDataConfig& level, TriggerTime time) {
    switch (time) {
    case TriggerTime::OnSelect:
        return level.OnSelectLevelEvents;
    case TriggerTime::OnEnter:
        return level.OnEnterEvents;
    case TriggerTime::OnExit:
        return level.OnExitEvents;
    case TriggerTime::OnLevelComplete:
        return level.OnLevelCompleteEvents;
    case TriggerTime::OnLevelFailed:
        return level.OnLevelFailEvents;
    case TriggerTime::OnLevelCompleteExit:
        return level.OnLevelCompleteExitEvents;
    case TriggerTime::OnLevelFailedExit:
        return level.OnLevelFailExitEvents;
    case TriggerTime::OnLevelFirstComplete:
        return level.OnLevelFirstCompleteEvents;
    case TriggerTime::OnEnterMap:
        return level.OnEnterMapEvents;
    }
    throw std::out_of_range("TriggerTime");
}

using KorvaneFramework::Runtime::Utility::Coroutine;

// Both parameters are taken by value, because the coroutine goes on after its caller has returned.
// An empty list waits for no curtain.
Routine TellWhenSeen(EventList events, std::function<void()> then) {
    const HUDComponent* hud = Game::HUD;
    // Without a HUD there is no curtain to wait for.
    const auto isCurtainOpen = [=] { return !hud || hud->Loading->IsOpen(); };
    if (!events.empty() && !isCurtainOpen()) co_await Until(isCurtainOpen);
    const RoutineHandle story = Coroutine::Run(Event::RunEvent(std::move(events), std::move(then)));
    // Waiting here keeps the outer routine alive until the story is over, so the handle from Tell
    // covers the whole of it.
    co_await Ended(story);
}

} // namespace

RoutineHandle LevelStory::Tell(EventList events, std::function<void()> then) {
    return Coroutine::Run("LevelEvent", TellWhenSeen(std::move(events), std::move(then)));
}

void LevelStory::TellOnce(const LevelDataConfig& level, TriggerTime time, std::function<void()> then) {
    if (UserData::Instance().LevelEventHasTrigger(level.Id, time)) {
        if (then) then();
        return;
    }
    const EventList& events = EventsAt(level, time);
    // The moment is booked in the closing callback, so a story broken off earlier will be told
    // again. An empty list is booked as well but isn't worth a save. The id is copied, so the
    // callback doesn't need the level.
    Tell(events, [id = level.Id, time, isWorthSaving = !events.empty(), then = std::move(then)] {
        UserData::Instance().LevelEventCompleteTrigger(id, time);
        if (isWorthSaving) PlayerSave::SaveGame();
        if (then) then();
    });
}

} // namespace Dusktide
