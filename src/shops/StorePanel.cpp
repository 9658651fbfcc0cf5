/*
 * Puts the offers of the store on its page. Init makes four buttons fill the one shared
 * ProductListPanel, Show puts up the surprises and a random choice of recommendations, and
 * OnNewDay renews the surprises and the stock of the cards but keeps the recommendations.
 */
#include "shops/StorePanel.h"

#include "framework/audio/AudioComponent.h"
#include "framework/utility/Random.h"
#include "shops/StoreOffers.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/StoreDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

const StoreDatabase& Table() { return *ConfigComponent::Get<StoreDatabase>(); }

// Joins the lists in the order given. They may hold different product types, as long as StoreOffer
// accepts each.
std::vector<Offer> OffersOf(const auto&... lists) {
    std::vector<Offer> offers;
    const auto add = [&](const auto& products) {
        for (const auto& product : products) offers.push_back(StoreOffer(product));
    };
    (add(lists), ...);
    return offers;
}

} // namespace

void StorePanel::Init() {
    ApplicationPanel::Init();
    const auto listen = [this](Button& button, auto offers) {
        // offers is called at the tap, not here, so each opening builds its list anew. The list
        // takes its title from the button's own text.
        button.Clicked.Add(this, [this, &button, offers] {
            ProductListPanel->Show(button.Owner().Find<Text>("Text")->Content, offers());
            Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
        });
    };
    listen(*Permission, [] { return OffersOf(Table().PermissionProdcuts); });
    listen(*Supplies, [] { return OffersOf(Table().SuppliesProdcuts); });
    listen(*VeryChoosy, [] { return OffersOf(Table().ItemProdcuts); });
    listen(*GiftPack, [] { return OffersOf(Table().GiftPackProdcuts); });
}

void StorePanel::ShowSurprises() {
    const std::vector<std::optional<Offer>> surprises = DailySurprises();
    for (size_t i = 0; i < DailySurpriseItems.size(); ++i) {
        // The bound is checked before the access. Cards beyond the surprises and cards for a gap
        // are both hidden.
        const bool isThere = i < surprises.size() && surprises[i];
        DailySurpriseItems[i]->Owner().SetActive(isThere);
        if (isThere) DailySurpriseItems[i]->Init(*surprises[i]);
    }
}

void StorePanel::OnNewDay() {
    ShowSurprises();
    // The offers read the day's counters when asked, so the cards needn't be built again.
    for (StoreItem* item : Owner().GetAllInChildren<StoreItem>()) item->Refresh();
}

void StorePanel::Show() {
    ShowSurprises();
    constexpr size_t most = 8;
    const StoreDatabase& store = Table();
    auto offers =
        OffersOf(store.PermissionProdcuts, store.SuppliesProdcuts, store.ItemProdcuts, store.GiftPackProdcuts);
    // Shuffled first and then cut, so the choice spans all four lists without repeating an entry;
    // with fewer than eight products all are shown.
    KorvaneFramework::Runtime::Utility::Random::RealRandomList(offers);
    offers.resize(std::min(most, offers.size()));
    Object& pattern = RandomRecommendItem->Owner();
    // The pattern stays hidden; StoreItem::Init switches each clone on.
    pattern.SetActive(false);
    for (const Offer& offer : offers) pattern.Clone(*pattern.Parent()).Get<StoreItem>()->Init(offer);
}

} // namespace Dusktide
