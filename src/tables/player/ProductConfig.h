#pragma once

#include "engine/core/Guid.h"
#include "tables/levels/GoalReward.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {

// Something that a purchase brings.
struct Good {
    GoalReward Reward;
    float PerPiece = 1; // how many times, for each piece that is bought

    int64_t Times(int64_t pieces) const { return static_cast<int64_t>(PerPiece * static_cast<float>(pieces)); }
};

// Something for sale in the applications of the phone.
struct ProductBaseConfig {
    std::string Icon;
    std::string Guid = Engine::NewGuid();
    std::string Name;
    std::string Addition; // a short label: a discount, a bonus
    std::string Desc;
    int BuyLimit = 0; // a day
    CurrencyReward Cost;

    virtual ~ProductBaseConfig() = default;
    virtual std::vector<Good> Goods() const { return {}; }
};
REFLECT(ProductBaseConfig, Icon, Guid, Name, Addition, Desc, BuyLimit, Cost)

struct GeneralProductConfig : ProductBaseConfig {
    std::vector<GoalReward> GoalRewards;

    std::vector<Good> Goods() const override {
        std::vector<Good> goods;
        for (const GoalReward& reward : GoalRewards) goods.push_back({reward});
        return goods;
    }
};
REFLECT_DERIVED(GeneralProductConfig, ProductBaseConfig, GoalRewards)

struct ItemProductConfig : ProductBaseConfig {
    std::vector<Dusktide::ItemPara> ItemPara;

    std::vector<Good> Goods() const override {
        std::vector<Good> goods;
        for (const auto& [id, count] : ItemPara)
            goods.push_back({{GoalRewardType::Item, id}, static_cast<float>(count)});
        return goods;
    }
};
REFLECT_DERIVED(ItemProductConfig, ProductBaseConfig, ItemPara)

} // namespace Dusktide
