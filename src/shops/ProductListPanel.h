#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "shops/StoreItem.h"

namespace Dusktide {

// Things for sale from top to bottom, over the application that has opened it.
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

} // namespace Dusktide
