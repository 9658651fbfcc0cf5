#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "shops/Offer.h"
#include "ui/Dialog.h"
#include "ui/RewardItemSlot.h"

namespace Dusktide {

constexpr const char* TooExpensiveKey = "[BuyProductDialog.4109ea7ccf6b60965c87567606e6096b]";

// The sheet on which everything is bought: what it is, what is in it, what is left and what the player has left after
// it. Opened with an Offer.
class BuyProductDialog : public Dialog {
public:
    Ref<Image> Icon, PriceIcon, BalanceIcon;
    Ref<Text> Title, Desc, Note, Stock, Balance, BalanceAfter, FullPrice, Cost;
    Ref<RewardItemSlot> Content; // the pattern, when there is more than one thing in it
    Ref<InputField> BuyCountInputField;
    Ref<Button> Sub, Add, Buy, Close, CloseBackground;

    Signal<> OnBuy; // paid, and saved

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void ShowContents();
    void SetCount(int64_t count);
    void TryBuy();

    Offer m_Offer;
    int64_t m_BuyCount = 1;
};
REFLECT_DERIVED(BuyProductDialog, Dialog, Icon, PriceIcon, BalanceIcon, Title, Desc, Note, Stock, Balance, BalanceAfter,
                FullPrice, Cost, Content, BuyCountInputField, Sub, Add, Buy, Close, CloseBackground)

} // namespace Dusktide
