/*
 * Fills the card from its opener's data, which must be exactly a NewRewardDialog::Data, and scales
 * the icon by its factor.
 */
#include "ui/announcements/NewRewardDialog.h"

namespace Dusktide {

void NewRewardDialog::Init(const std::any& userData) {
    const auto& reward = std::any_cast<const Data&>(userData);
    Announce(reward.Icon, reward.Name, reward.Desc);
    Owner().Find("Dialog/Icon")->LocalScale = Float3{1, 1, 1} * reward.IconScale;
}

} // namespace Dusktide
