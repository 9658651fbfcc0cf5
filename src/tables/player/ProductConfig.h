#pragma once

#include "engine/core/Guid.h"
#include "tables/levels/GoalReward.h"

namespace Dusktide {

// Something for sale.
struct ProductBaseConfig {
    std::string Icon;
    std::string Guid = Engine::NewGuid();
    std::string Name;
    std::string Addition; // a short label: a discount, a bonus
    std::string Desc;
    int BuyLimit = 0; // a day
    CurrencyReward Cost;

    virtual ~ProductBaseConfig() = default;
};
REFLECT(ProductBaseConfig, Icon, Guid, Name, Addition, Desc, BuyLimit, Cost)

struct GeneralProductConfig : ProductBaseConfig {
    std::vector<GoalReward> GoalRewards;
};
REFLECT_DERIVED(GeneralProductConfig, ProductBaseConfig, GoalRewards)

} // namespace Dusktide
