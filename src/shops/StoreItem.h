#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shops/Offer.h"
#include "ui/UIObject.h"

namespace Dusktide {

// An offer as a card or a row in an application of the phone. A tap opens its sheet.
class StoreItem final : public UIObject<Offer> {
public:
    Ref<Image> Icon, CostIcon;
    Ref<Text> Title, Cost;
    Ref<Text> Desc, Stock, FullPrice, Addition; // where there is room for them
    Ref<Object> SoldOut;

    void Init(const Offer& offer, const std::any& userData = {}) override;
    void Refresh(); // what is left of it

protected:
    void OnCreate() override;

private:
    void Open();
};
REFLECT_DERIVED(StoreItem, UIObjectBase, Icon, CostIcon, Title, Cost, Desc, Stock, FullPrice, Addition, SoldOut)

} // namespace Dusktide
