/*
 * Draws an Offer as a card and opens a BuyProductDialog for it on a tap. Init fills in what stays
 * the same, Refresh what a purchase can change, and a purchase on the sheet refreshes the cards of
 * the whole panel.
 */
#include "shops/StoreItem.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "shops/BuyProductDialog.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {
namespace {

// Skips the texts that a layout leaves out.
void Write(const Ref<Text>& text, const std::string& content) {
    if (text) text->Content = content;
}

} // namespace

void StoreItem::OnCreate() { Get<Button>()->Clicked.Add(this, [this] { Open(); }); }

void StoreItem::Init(const Offer& offer, const std::any& userData) {
    // Refresh and Open work with Value, not with the parameter, so the base goes first.
    UIObject::Init(offer, userData);
    Owner().SetActive(true);
    Icon->Sprite = offer.Icon;
    CostIcon->Sprite = offer.Payment.Icon();
    Title->Content = offer.Name;
    Cost->Content = std::to_string(offer.Price(1));
    Write(Desc, offer.Desc);
    Write(FullPrice, std::to_string(offer.UnitPrice));
    if (FullPrice) FullPrice->Owner().SetActive(offer.Price(1) < offer.UnitPrice);
    Write(Addition, offer.Note);
    if (Addition) Addition->Owner().Parent()->SetActive(!offer.Note.empty());
    Refresh();
}

void StoreItem::Refresh() {
    const int64_t most = Value.Most();
    // Shows Most rather than Left: a skin already owned reads 0 even if there is stock.
    Write(Stock, Value.Left ? Format(Value.LeftText, most) : "");
    const bool isSoldOut = most < 1;
    if (SoldOut) SoldOut->SetActive(isSoldOut);
    Get<Button>()->Interactable = !isSoldOut;
}

void StoreItem::Open() {
    // The card has to sit somewhere below an ApplicationBasePanel.
    Object& panel = Owner().GetInParents<ApplicationBasePanel>()->Owner();
    Dialog::OpenDialog<BuyProductDialog>(*panel.Parent(), Value, [panel = Ref(&panel)](BuyProductDialog& sheet) {
        sheet.OnBuy.Add(panel.Get(), [panel] { // the same may be offered twice
            for (StoreItem* item : panel->GetAllInChildren<StoreItem>()) item->Refresh();
        });
    });
}

} // namespace Dusktide
