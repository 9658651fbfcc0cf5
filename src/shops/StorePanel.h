#pragma once

#include "shops/ProductListPanel.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {

// The store: what there is today only, what the player might need, and everything else behind four buttons.
class StorePanel final : public ApplicationPanel<Store> {
public:
    std::vector<Ref<StoreItem>> DailySurpriseItems;
    Ref<StoreItem> RandomRecommendItem; // the pattern
    Ref<Button> Permission, Supplies, VeryChoosy, GiftPack;
    Ref<Dusktide::ProductListPanel> ProductListPanel;

    void Init() override;
    void Show() override;
    void OnNewDay() override;

private:
    void ShowSurprises();
};
REFLECT_DERIVED(StorePanel, ApplicationBasePanel, DailySurpriseItems, RandomRecommendItem, Permission, Supplies,
                VeryChoosy, GiftPack, ProductListPanel)

} // namespace Dusktide
