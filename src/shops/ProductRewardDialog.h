#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

// What the player has just got, one beside the other. Opened with a ProductList.
class ProductRewardDialog final : public Dialog {
public:
    struct ProductDetail {
        SpritePtr Icon;
        std::string Name;
        int64_t Count = 1;
    };
    using ProductList = std::vector<ProductDetail>;

    Ref<Object> ProductItemSlot; // the pattern

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
};
REFLECT_DERIVED(ProductRewardDialog, Dialog, ProductItemSlot)

} // namespace Dusktide
