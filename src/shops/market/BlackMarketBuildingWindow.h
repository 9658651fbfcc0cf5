#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/BlackMarket.h"
#include "shops/Offer.h"
#include "ui/Windows.h"

namespace Dusktide {

// Below deck of the trader's ship: what he has tonight, and for how much less.
class BlackMarketBuildingWindow final : public Windows {
public:
    Ref<Button> ExitButton;
    Ref<Object> Discount; // the sign
    Ref<Text> Talk;       // what the trader says
    Ref<Object> Slot;     // the pattern of an article

    static Offer OfferOf(const std::shared_ptr<MarketItem>& article);

protected:
    void OnInit() override;
    void OnShow(const std::any&) override;
    void OnHide(const std::any&) override;

private:
    void Refresh();
    void AddSlot(const std::shared_ptr<MarketItem>& article);
    void Say(const char* what, int ways); // one of them
};
REFLECT_DERIVED(BlackMarketBuildingWindow, Windows, ExitButton, Discount, Talk, Slot)

} // namespace Dusktide
