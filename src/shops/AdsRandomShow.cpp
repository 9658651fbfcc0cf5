/*
 * Offers one reward for watching a film, either a currency or an experience bottle. OnStart picks
 * the order by chance, and the two offering methods check what is left today before they hand
 * icon, text, count and a grant function to Offer. The click handler set there shows the film, and
 * its reward callback grants, saves and hides the panel. With nothing to offer, the panel switches
 * itself off.
 */
#include "shops/AdsRandomShow.h"

#include "engine/core/Format.h"
#include "framework/utility/Random.h"
#include "levels/SceneComponent.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "shops/ProductRewardDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/ReferenceConstant.h"
#include "tables/Words.h"
#include "tables/player/ItemDatabase.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

namespace {

// Text is a key that Words looks up. Count is a function because some amounts depend on the
// player's stats and can't be fixed in a constant table.
struct Comfort {
    CurrencyType Currency;
    const char *Icon, *Text;
    int64_t (*Count)();
};
int64_t ShareOf(StatType room, double share) {
    // The cast drops the fraction: with a limit of 130, a share of 0.15 is 19.5 and gives 19.
    return static_cast<int64_t>(static_cast<double>(UserData::Instance().GetStatValue(room)) * share);
}
constexpr Comfort Comforts[] = {
    {CurrencyType::BiologicalMaterial, "icon_ad_material1", "[AdsRandomShow.BiologicalMaterial]",
     [] { return int64_t{50}; }},
    {CurrencyType::BuildingMaterial, "icon_ad_material2", "[AdsRandomShow.BuildingMaterial]",
     [] { return int64_t{50}; }},
    {CurrencyType::Stardust, "icon_ad_material3", "[AdsRandomShow.Stardust]", [] { return int64_t{5}; }},
    {CurrencyType::Blood, "icon_ad_material4", "[AdsRandomShow.Blood]",
     [] { return ShareOf(StatType::BloodMaxLimit, 1); }},
    {CurrencyType::Brain, "icon_ad_material5", "[AdsRandomShow.Brain]",
     [] { return ShareOf(StatType::BrainMaxLimit, 0.15); }},
};

// Looked up at each use and not kept, so that a reward granted after the film is counted in the
// player's data as it is then.
DailyReset& OffersOfToday() { return UserData::Instance().UserWorld.DailyReset; }

} // namespace

void AdsRandomShow::OnStart() {
    using KorvaneFramework::Runtime::Utility::Random::Probability;
    const bool isBottleFirst = Probability(0.5);
    // The second kind is tried only when the first returns false, so Offer runs once at most. That
    // matters because each call adds a click handler, and two of them would start two films.
    const bool isOffered = SceneComponent::AreOffersOpen() &&
                           (isBottleFirst ? OfferBottle() || OfferCurrency() : OfferCurrency() || OfferBottle());
    if (!isOffered) Owner().SetActive(false);
}

bool AdsRandomShow::OfferCurrency() {
    // Gathers the currencies that have films and some of today's count left. The random choice is
    // made among these alone, so a used-up currency never hides one that can still be had.
    std::vector<const Comfort*> left;
    for (const Comfort& comfort : Comforts)
        if (UpgradeOffer::HasFilms(comfort.Currency) &&
            OffersOfToday().GetMaterialAdsRemainingTime(comfort.Currency) > 0)
            left.push_back(&comfort);
    if (left.empty()) return false;
    const Comfort* comfort = KorvaneFramework::Runtime::Utility::Random::GetRandom(left);
    // The position is taken now, since the panel may no longer exist when the film ends. The
    // Comfort can be kept by pointer, as it lies in a constant table that outlives the film.
    Offer(comfort->Icon, comfort->Text, comfort->Count(), [comfort, at = Owner().WorldPosition()] {
        OffersOfToday().CostMaterialAdsCount(comfort->Currency);
        PopUpRewardTip::CreateTip(at, comfort->Currency, comfort->Count());
    });
    return true;
}

bool AdsRandomShow::OfferBottle() {
    const std::string product(ReferenceConstant::ExpBottleProductGuid);
    const ItemConfig* bottle = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Constant::ExpBottleId);
    // Without the item's configuration there is no icon or name to show, so this counts as nothing
    // to offer, just like a used-up daily count.
    if (!bottle || OffersOfToday().GetItemProductAdsRemainingTime(product) <= 0) return false;
    // The grant first takes one from today's count and then gives the bottle. Both happen before
    // Offer's callback saves, so that the save holds the two together.
    Offer("icon_ad_expEssence", "[AdsRandomShow.Essence]", 1, [bottle, product] {
        OffersOfToday().CostItemProductAdsCount(product);
        UserData::Instance().ClaimItem(Constant::ExpBottleId, 1);
        const ProductRewardDialog::ProductDetail got{SpriteAtlas::Find(bottle->Icon), bottle->Name, 1};
        Dialog::OpenDialog<ProductRewardDialog>(ProductRewardDialog::ProductList{got});
    });
    return true;
}

void AdsRandomShow::Offer(const std::string& icon, const char* text, int64_t count, std::function<void()> grant) {
    constexpr int video = 17;
    AdsIcon->Sprite = SpriteAtlas::Find(icon);
    AdsDesc->Content = Words(text);
    AdsIcon->Owner().Find<Text>("Count")->Content = Format("+{0}", count);
    // Must work without the panel: the grant and the save don't need it, and the reference is
    // checked before the panel is hidden. The save comes after the grant, or the reward would be
    // missing from it.
    const auto reward = [grant = std::move(grant), panel = Ref(&Owner())] {
        grant();
        PlayerSave::SaveGame();
        if (panel) panel->SetActive(false);
    };
    OnClickBtn->Clicked.Add(this, [reward] { ShowRewardVideo(nullptr, video, reward); });
}

} // namespace Dusktide
