#pragma once

#include "ui/OfferDialog.h"

namespace Dusktide {

// New levels for a limited time, for a film.
class LimitLevelRewardAdDialog final : public OfferDialog {
public:
    static bool ShowButton(Object& home); // false when it can't be offered today

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(LimitLevelRewardAdDialog, OfferDialog)

} // namespace Dusktide
