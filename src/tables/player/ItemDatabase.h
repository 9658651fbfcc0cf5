#pragma once

#include "tables/Event.h"
#include "tables/player/Currency.h"

#include <any>

namespace Dusktide {

enum class ItemType { Food, Blueprint, Collection, Sundry, Material };
ENUM_NAMES(ItemType, Food, Blueprint, Collection, Sundry, Material)

// A kind of thing that the player can own. Those that do something when they are used are classes of their own.
struct ItemConfig {
    std::string Icon;
    int Id = 0;
    ItemType Type = ItemType::Food;
    std::string Name, Source, Desc;
    int64_t Price = 0;                            // money, on the black market
    bool Only = true;                             // one of a kind: nobody has two
    std::string Prefab = "Props/ItemDrop.prefab"; // how it lies on the battlefield
    EventList OnPickUpEvents, OnGetEvents;

    virtual ~ItemConfig() = default;
    virtual bool IsForUse() const { return false; } // as it lies among the player's things
    // onUse is for whoever shows the player's things, and comes when the use is over.
    virtual void OnUse(const std::any& userData, const std::function<void()>& onUse) const {
        (void)userData;
        (void)onUse;
    }
};
REFLECT(ItemConfig, Icon, Id, Type, Name, Source, Desc, Price, Only, Prefab, OnPickUpEvents, OnGetEvents)

// Turns into currency as soon as it is bought.
struct MaterialExchangeItemConfig : ItemConfig {
    CurrencyType ExchangeCurrencyType = CurrencyType::Energy;
    float ExchangeRatio = 1; // for each piece
};
REFLECT_DERIVED(MaterialExchangeItemConfig, ItemConfig, ExchangeCurrencyType, ExchangeRatio)

struct ItemDatabase {
    std::vector<std::shared_ptr<ItemConfig>> ItemConfigs;

    const ItemConfig* FindItemConfig(int id) const {
        for (const auto& item : ItemConfigs)
            if (item->Id == id) return item.get();
        return nullptr;
    }
};
REFLECT(ItemDatabase, ItemConfigs)

// So many of a thing, as other tables name it.
struct ItemPara {
    int ItemId = 0;
    int Count = 1;
};
REFLECT(ItemPara, ItemId, Count)

} // namespace Dusktide
