/*
 * Shows what the trader sells and passes each article on to the product sheet. Refresh rebuilds
 * the slots from the saved market, and OfferOf turns an article into the offer that both the slot
 * and the sheet use. A purchase changes the article's BuyLimit and perhaps the market's discount
 * through the offer's OnBuy; the sheet's own signal then makes the trader speak and the slots
 * refresh.
 */
#include "shops/market/BlackMarketBuildingWindow.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Random.h"
#include "home/MotherBaseController.h"
#include "playerdata/UserData.h"
#include "shops/BuyProductDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace Chance = KorvaneFramework::Runtime::Utility::Random;

namespace {

constexpr const char* SourceKey = "[BlackMarketItemDetailDialog.136bf96e6a71f340e075ea5d1d806f6d]";
constexpr const char* DiscountKey = "[BlackMarketBuildingWindow.71e56fab81819cc7b1c47868ec6c77f3]";

BlackMarket& Market() { return UserData::Instance().UserWorld.BlackMarket; }

// An exchange article is sold as its currency, one unit with the ratio beside it; anything else is
// sold as the item itself.
Good GoodOf(const ItemConfig& item) {
    if (const auto* exchange = dynamic_cast<const MaterialExchangeItemConfig*>(&item))
        return {GoalReward::GetGoalReward(exchange->ExchangeCurrencyType, 1), exchange->ExchangeRatio};
    return {{GoalRewardType::Item, item.Id}};
}

} // namespace

// An id that the item table doesn't know gives an empty Offer, which AddSlot tells by its empty
// Goods. The callbacks share ownership of the article, so they keep it alive and read BuyLimit as
// it stands when they are called.
Offer BlackMarketBuildingWindow::OfferOf(const std::shared_ptr<MarketItem>& article) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(article->ItemId);
    if (!item) return {};
    return {.Icon = SpriteAtlas::Find(item->Icon),
            .Name = item->Name,
            .Desc = item->Desc,
            .Note = EnumLabel::GetItemTypeLabel(item->Type) + " · " + Format(Words(SourceKey), item->Source),
            .Payment = {article->Payment()},
            .UnitPrice = article->Price,
            .Discount = Market().Discount,
            .Goods = {GoodOf(*item)},
            .Left = [article] { return article->BuyLimit; },
            .LeftText = Words("[BlackMarketBuildingWindow.Aboard]"),
            .OnBuy =
                [article](int64_t pieces) { // whoever buys something up makes the rest dearer
                    article->BuyLimit -= pieces;
                    // Discount is the factor on the price, so raising it makes things dearer. Only
                    // the purchase that empties an article does so: 0.70 becomes about 0.715 to
                    // 0.725, and 0.99 stops at 1, the full price.
                    if (article->BuyLimit <= 0)
                        Market().Discount = std::min(Market().Discount + Chance::GetRandom(0.015f, 0.025f), 1.0f);
                },
            .Delivery = Delivery::Field};
}

void BlackMarketBuildingWindow::OnInit() {
    ExitButton->Clicked.Add(this, [this] { Hide(); });
    RegisterUIMessageReceiver("ChangeLanguage", [this](const std::any&) { Refresh(); });
}

void BlackMarketBuildingWindow::OnShow(const std::any&) {
    Market().IsFirstOpen = false;
    Say("[BlackMarketBuildingWindow.Hello{0}]", 4);
    Refresh();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelOpen);
}

void BlackMarketBuildingWindow::OnHide(const std::any&) {
    // The sheet's signals call back into this window, so it has to go when the window does.
    Dialog::Leave<BuyProductDialog>();
    if (MotherBaseController* home = MotherBaseController::Current()) home->RefreshMaterialShow();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelClose);
}

void BlackMarketBuildingWindow::Say(const char* what, int ways) {
    // The number goes into the key before the text is looked up, so each way of saying it needs
    // its own entry: a draw of 2 makes Hello{0} into Hello2.
    Talk->Content = Words(Format(what, Chance::GetRandom(ways)));
}

void BlackMarketBuildingWindow::Refresh() {
    // A factor of 0.85 shows as 15 percent. One of 0.997 rounds to 0, and the sign is hidden.
    const auto percent = std::lround((1 - Market().Discount) * 100);
    Discount->SetActive(percent > 0);
    Discount->Find<Text>("Text")->Content = Format(Words(DiscountKey), percent);

    // The pattern hangs among its own copies and must be spared, or AddSlot would have nothing to
    // clone.
    for (Object* slot : Slot->Parent()->Children())
        if (slot != Slot.Get()) slot->Destroy();
    for (const auto* shelf : {&Market().Supplies, &Market().Goods})
        for (const auto& article : *shelf) AddSlot(article);
}

void BlackMarketBuildingWindow::AddSlot(const std::shared_ptr<MarketItem>& article) {
    const Offer offer = OfferOf(article);
    if (offer.Goods.empty()) return; // there is no such thing any more
    Object& slot = Slot->Clone(*Slot->Parent());
    slot.SetActive(true);
    // Owned means that some are left aboard but the offer lets the player take none. At a BuyLimit
    // of 0 only the sold-out mark shows, whatever Most() says.
    const bool isLeft = article->BuyLimit > 0, isOwned = isLeft && offer.Most() < 1;
    slot.Find("AlreadySell")->SetActive(isOwned);
    slot.Find("AlreadySoldOut")->SetActive(!isLeft);
    Object& card = *slot.Find("Card");
    card.Find<Image>("Icon")->Sprite = offer.Icon;
    card.Find<Text>("Name")->Content = offer.Name;
    card.Find("Price")->SetActive(isLeft && !isOwned);
    card.Find<Image>("Price/Icon")->Sprite = offer.Payment.Icon();
    card.Find<Text>("Price/Text")->Content = FormatValue(offer.Price(1)).ToString("##,##0");
    card.Find("BuyLimit")->SetActive(isLeft && !isOwned && article->BuyLimit > 1);
    card.Find<Text>("BuyLimit/Text")->Content = Format(Words("[BlackMarketBuildingWindow.Left]"), article->BuyLimit);
    auto& button = *card.Get<Button>();
    button.Interactable = isLeft && !isOwned;
    button.Clicked.Add(this, [this, article] {
        Game::Audio->PlayUISound(AudioEnum::UISound_PickUpWoodBoard);
        // The offer is made anew at the tap, so it carries the discount of that moment and not the
        // one from when the slot was drawn.
        Dialog::OpenDialog<BuyProductDialog>(OfferOf(article), [this](BuyProductDialog& sheet) {
            sheet.OnDisposeCallback.Add(this, [] { Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard); });
            sheet.OnBuy.Add(this, [this] {
                Say("[BlackMarketBuildingWindow.Thanks{0}]", 3);
                Refresh();
            });
        });
    });
}

} // namespace Dusktide
