#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "tables/player/BlindBoxDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A dialog about one capsule, over the phone's application. At its head it shows the capsule and its number.
class BlindBoxDialog : public Dialog {
public:
    static inline std::string BlindBoxShowId; // of the capsule in the player's hands
    static void SetRandomBlindBoxId();

    Ref<Object> BlindBoxInfo; // the head
    Ref<Button> CloseBtn;

protected:
    void Init(const std::any& userData) override; // a const BlindBoxConfig*
    void OnOpen() override;
    void ShowNumber();
    template <class T> void OpenBeside() { OpenDialog<T>(*Owner().Parent(), m_Box); }

    const BlindBoxConfig* m_Box = nullptr;
};
REFLECT_DERIVED(BlindBoxDialog, Dialog, BlindBoxInfo, CloseBtn)

// What it is. Whoever has a feeling about the number takes another one.
class BlindBoxAdvanceDialog final : public BlindBoxDialog {
public:
    Ref<Text> BlindBoxDesc;
    Ref<Button> ChangeBtn, SeeContentBtn, EnterBtn;

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(BlindBoxAdvanceDialog, BlindBoxDialog, BlindBoxDesc, ChangeBtn, SeeContentBtn, EnterBtn)

// Everything that may be in it, the secrets as black shapes.
class BlindBoxProductDialog final : public BlindBoxDialog {
public:
    Ref<Object> BlindBoxRewardItem; // the pattern

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(BlindBoxProductDialog, BlindBoxDialog, BlindBoxRewardItem)

// One, or ten for the price of nine.
class BlindBoxBuyDialog final : public BlindBoxDialog {
public:
    Ref<Button> BuyBtn, BuyMoreBtn;
    Ref<Object> PlayerCurrency, PlayerBlindBoxCoupon; // what the player has

protected:
    void Init(const std::any& userData) override;

private:
    void Refresh();
    void Buy(int count);
    void LetTapsEnd();

    DialogHandle m_Opening;
};
REFLECT_DERIVED(BlindBoxBuyDialog, BlindBoxDialog, BuyBtn, BuyMoreBtn, PlayerCurrency, PlayerBlindBoxCoupon)

} // namespace Dusktide
