/*
 * Shows one Offer as a sheet and sells the chosen number of pieces. Init takes the Offer out of
 * the user data, fills in the fixed texts and wires the buttons; after that each change of the
 * count goes through SetCount, which keeps the field, the cost and the balance in step. TryBuy
 * passes the count to the free function Buy, which checks it again, takes the price and saves. A
 * refusal shows a tip and leaves the sheet open.
 */
#include "shops/BuyProductDialog.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "shops/ProductRewardDialog.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

#include <charconv>

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* SoldOutKey = "[BuyProductDialog.61c655ed77fc1e16f3c3bcc60294efce]";

constexpr Color Enough = Constant::Bytes(63, 143, 58), Lacking = Constant::Bytes(200, 50, 60);

std::string Written(int64_t amount) { return FormatValue(amount).ToString("##,##0"); }

} // namespace

void BuyProductDialog::Init(const std::any& userData) {
    // The cast throws if the user data holds anything but an Offer. Everything below reads
    // m_Offer, so this comes first.
    m_Offer = std::any_cast<Offer>(userData);
    for (Button* button : {Close.Get(), CloseBackground.Get()}) button->Clicked.Add(this, [this] { Dispose(); });
    Icon->Sprite = m_Offer.Icon;
    Title->Content = m_Offer.Name;
    Desc->Content = m_Offer.Desc;
    Note->Content = m_Offer.Note;
    // Without Left there is no limit to tell of, and the text stays empty.
    Stock->Content = m_Offer.Left ? Format(m_Offer.LeftText, std::max<int64_t>(m_Offer.Left(), 0)) : "";
    PriceIcon->Sprite = BalanceIcon->Sprite = m_Offer.Payment.Icon();
    Balance->Content = Written(m_Offer.Payment.Owned());
    ShowContents();

    SetCount(1);
    Sub->Clicked.Add(this, [this] { SetCount(m_BuyCount - 1); });
    Add->Clicked.Add(this, [this] { SetCount(m_BuyCount + 1); });
    for (Button* button : {Sub.Get(), Add.Get()})
        button->Clicked.Add(this, [] { Game::Audio->PlayUISound(AudioEnum::UISound_SubBtn); });
    // Takes over the text only if all of it is a number that fits an int: "12" sets 12, while ""
    // and "12a" leave the count alone. "0" gets through and is raised to 1 by SetCount.
    const auto takeOver = [this](const std::string& text) {
        int typed = 0;
        const char* end = text.data() + text.size();
        const auto [rest, error] = std::from_chars(text.data(), end, typed);
        if (error == std::errc() && rest == end) SetCount(typed);
    };
    BuyCountInputField->Changed.Add(this, takeOver); // or "Buy" would cost more than it says
    // Text that takeOver ignored is replaced by the count that will really be bought.
    BuyCountInputField->Ended.Add(this, [this](const std::string&) { SetCount(m_BuyCount); });
    Buy->Clicked.Add(this, [this] { TryBuy(); });
}

void BuyProductDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void BuyProductDialog::ShowContents() {
    Object& pattern = Content->Owner();
    pattern.SetActive(false);
    // With a single good the whole list is hidden, as the sheet itself already describes it.
    pattern.Parent()->SetActive(m_Offer.Goods.size() > 1);
    for (const Good& good : m_Offer.Goods) {
        Object& cell = pattern.Clone(*pattern.Parent());
        cell.SetActive(true);
        auto& slot = *cell.Get<RewardItemSlot>();
        slot.Init(good.Reward);
        if (const int64_t times = good.Times(1); times > 1) slot.Label->Content = Format("x{0}", times);
    }
}

void BuyProductDialog::SetCount(int64_t count) {
    // The upper bound is at least 1, since std::clamp needs its bounds in order. With Most() at 5,
    // a 9 becomes 5; with Most() at 0 the count is still 1, and Buy answers TooMany.
    m_BuyCount = std::clamp<int64_t>(count, 1, std::max<int64_t>(m_Offer.Most(), 1));
    // Changed leads back here through takeOver, hence the silent setter.
    BuyCountInputField->SetTextSilently(std::to_string(m_BuyCount));
    const int64_t price = m_Offer.Price(m_BuyCount), full = m_Offer.UnitPrice * m_BuyCount;
    const int64_t owned = m_Offer.Payment.Owned();
    Cost->Content = Written(price);
    FullPrice->Owner().SetActive(price < full);
    FullPrice->Content = Written(full);
    BalanceAfter->Content = Written(owned - price);
    BalanceAfter->Color = price <= owned ? Enough : Lacking;
}

void BuyProductDialog::TryBuy() {
    // Qualified, because the button Buy hides the function inside this class.
    switch (Dusktide::Buy(m_Offer, m_BuyCount)) {
    case Purchase::TooMany:
        return TipDialog::Show(TipType::Tip, Words(SoldOutKey));
    case Purchase::TooExpensive:
        return TipDialog::Show(TipType::Tip, Format(Words(TooExpensiveKey), m_Offer.Payment.Label()));
    case Purchase::Done:
        break;
    }
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    // With Delivery::Field, Buy has already announced the goods. The new dialog goes under the
    // parent, since this one is disposed of below.
    if (m_Offer.Delivery == Delivery::Sheet) {
        const ProductRewardDialog::ProductDetail bought{m_Offer.Icon, m_Offer.Name, m_BuyCount};
        OpenDialog<ProductRewardDialog>(*Owner().Parent(), ProductRewardDialog::ProductList{bought});
    }
    OnBuy.Raise();
    Dispose();
}

} // namespace Dusktide
