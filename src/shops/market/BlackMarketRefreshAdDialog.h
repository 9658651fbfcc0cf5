#pragma once

#include "ui/OfferDialog.h"

namespace Dusktide {

// Calls a ship for a film. Opened by the pier, which shows it then.
class BlackMarketRefreshAdDialog final : public OfferDialog {
protected:
    void Init(const std::any& userData) override;
    void OnUpdate() override;
};
REFLECT_DERIVED(BlackMarketRefreshAdDialog, OfferDialog)

} // namespace Dusktide
