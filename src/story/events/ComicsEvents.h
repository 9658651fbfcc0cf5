#pragma once

#include "tables/Event.h"

// What the comics tell of the heroes of the living: whom the player has met, and who has fallen.

namespace Dusktide {

struct RefreshQvComicsHeroUnLockStateEvent final : Event {
    int BossId = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(RefreshQvComicsHeroUnLockStateEvent, Event, BossId)

struct RefreshQvComicsHeroDeadStateEvent final : Event { // which also means that he was met
    int BossId = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(RefreshQvComicsHeroDeadStateEvent, Event, BossId)

} // namespace Dusktide
