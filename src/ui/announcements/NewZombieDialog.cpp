/*
 * Turns the unit id it is opened with into an announcement; an id without a row disposes of the
 * dialog instead.
 */
#include "ui/announcements/NewZombieDialog.h"

#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

void NewZombieDialog::Init(const std::any& userData) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(std::any_cast<int>(userData));
    if (!unit) return Dispose();
    Announce(SpriteAtlas::Find(unit->Sprite), unit->Name, unit->Desc);
}

} // namespace Dusktide
