#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "shops/StoreItem.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {

// One category of the store, from top to bottom.
class ProductListPanel final : public Component {
public:
    Ref<Text> Title;
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<Dusktide::StoreItem> StoreItem; // the pattern
    Ref<Button> Return;

    void Show(const std::string& title, const std::vector<Offer>& offers);

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(ProductListPanel, Component, Title, ScrollRect, StoreItem, Return)

// The store: what there is today only, what the player might need, and everything else behind four buttons.
class StorePanel final : public ApplicationPanel<Store> {
public:
    std::vector<Ref<StoreItem>> DailySurpriseItems;
    Ref<StoreItem> RandomRecommendItem; // the pattern
    Ref<Button> Permission, Supplies, VeryChoosy, GiftPack;
    Ref<Dusktide::ProductListPanel> ProductListPanel;

    void Init() override;
    void Show() override;
};
REFLECT_DERIVED(StorePanel, ApplicationBasePanel, DailySurpriseItems, RandomRecommendItem, Permission, Supplies,
                VeryChoosy, GiftPack, ProductListPanel)

} // namespace Dusktide
