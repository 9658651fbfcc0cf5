/*
 * Notes in the player's comics data that a hero was met or has fallen. A missing record is created
 * by the access itself, so the two events can come in either order.
 */
#include "story/events/ComicsEvents.h"

#include "playerdata/UserData.h"

namespace Dusktide {

Routine RefreshQvComicsHeroUnLockStateEvent::Invoke() const {
    UserData::Instance().UserWorld.QvComics.HeroStateDic[BossId].IsUnLock = true;
    co_return;
}

Routine RefreshQvComicsHeroDeadStateEvent::Invoke() const {
    HeroStateData& hero = UserData::Instance().UserWorld.QvComics.HeroStateDic[BossId];
    hero.IsUnLock = hero.IsDead = true;
    co_return;
}

} // namespace Dusktide
