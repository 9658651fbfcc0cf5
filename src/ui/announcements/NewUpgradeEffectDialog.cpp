/*
 * Fills the announcement from the upgrade's row; the cast throws unless userData holds exactly a
 * const UpgradeEffectConfig pointer.
 */
#include "ui/announcements/NewUpgradeEffectDialog.h"

#include "tables/player/UpgradeDatabase.h"

namespace Dusktide {

void NewUpgradeEffectDialog::Init(const std::any& userData) {
    const auto& upgrade = *std::any_cast<const UpgradeEffectConfig*>(userData);
    Announce(SpriteAtlas::Find(upgrade.Icon), upgrade.Title, upgrade.Label);
}

} // namespace Dusktide
