#pragma once

#include "tables/player/ProductConfig.h"

namespace Dusktide {

struct StoreDatabase {
    std::vector<GeneralProductConfig> LimitedTimeSpecialPriceProdcuts; // one of them is offered for a day
    std::vector<GeneralProductConfig> PermissionProdcuts, SuppliesProdcuts;
    std::vector<ItemProductConfig> ItemProdcuts;
    std::vector<GeneralProductConfig> GiftPackProdcuts;
};
REFLECT(StoreDatabase, LimitedTimeSpecialPriceProdcuts, PermissionProdcuts, SuppliesProdcuts, ItemProdcuts,
        GiftPackProdcuts)

} // namespace Dusktide
