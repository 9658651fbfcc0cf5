/*
 * Builds the page of capsules once, in Init(), by cloning patterns. AddBox() makes an
 * advertisement, its page mark and a card for each box in the table, and a tap on the card opens
 * BlindBoxAdvanceDialog for that box. The scroll view is set up only after all pages exist. Last
 * come the offers for coins, less those that would mean nothing to this player.
 */
#include "shops/boxes/BlindBoxPanel.h"

#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "framework/utility/Math.h"
#include "shops/boxes/BlindBoxDialogs.h"
#include "shops/boxes/BlindBoxDraw.h"
#include "shops/boxes/RewardLook.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Words.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Math::GetDoubleString;

namespace {

Object& CloneOf(const Object& pattern) {
    Object& copy = pattern.Clone(*pattern.Parent());
    // The copy is switched on by itself, so a pattern can stay inactive.
    copy.SetActive(true);
    return copy;
}

// Nobody buys memories of a stranger.
bool IsOfStranger(const GoalReward& reward) {
    // Any other kind of reward gives a null pointer here and so passes.
    const auto* memory = std::get_if<SoulFragmentReward>(&reward.Para);
    return memory && !UserData::Instance().DrawIdeaFragments.contains(memory->Type);
}

Offer CoinOffer(const BlindBoxCoinChangeConfig& change) {
    const RewardLook look = RewardLook::Of(change.GoalReward);
    const bool isSkin = change.GoalReward.Type == GoalRewardType::ZombieSkin;
    return {.Icon = look.Icon,
            .Name = isSkin ? Format(Words("[BlindBoxPanel.Skin]"), look.Name, look.Detail) : look.Name,
            .Desc = change.Desc,
            .Note = isSkin ? "" : look.Detail,
            .Payment = {change.Cost.Type},
            .UnitPrice = change.Cost.Count,
            .Goods = {{change.GoalReward}}};
}

} // namespace

void BlindBoxPanel::Init() {
    ApplicationPanel::Init();
    const BlindBoxDatabase& table = *ConfigComponent::Get<BlindBoxDatabase>();
    for (const BlindBoxConfig& box : table.BlindBoxConfigList) AddBox(box);
    // The width is read from the pattern, so this has to come before the pattern is destroyed.
    PageScrollRect->Init(Page->Rectangle->Size().X, *PageContent);
    for (Object* pattern : {Page.Get(), PageItem.Get()}) pattern->Destroy(); // they would count as pages
    PageScrollRect->RefreshPage();
    for (const auto* change : BlindBoxDraw::OffersOf(table, DateTime::Now().WeekOfYear()))
        if (!IsOfStranger(change->GoalReward))
            CloneOf(BlindBoxCoinItem->Owner()).Get<StoreItem>()->Init(CoinOffer(*change));
}

void BlindBoxPanel::AddBox(const BlindBoxConfig& box) {
    // The handler keeps a reference to the box and passes on its address, so box must be the entry
    // in the table and not a local copy.
    const auto open = [this, &box] { Dialog::OpenDialog<BlindBoxAdvanceDialog>(*Owner().Parent(), &box); };
    Object& page = CloneOf(*Page);
    page.Get<Image>()->Color = box.Color;
    page.Find<Image>("Zombie")->Sprite = SpriteAtlas::Find(box.CoverZombie);
    page.Find<Text>("Name")->Content = box.Name;
    page.Find<Text>("Desc")->Content = box.Desc;
    // One mark goes with each page, so their counts stay equal.
    CloneOf(*PageItem);

    Object& card = CloneOf(*BlindBoxItem);
    card.Find<Image>("Background")->Color = box.Color;
    card.Find<Image>("Icon")->Sprite = SpriteAtlas::Find(box.Icon);
    card.Find<Text>("Name")->Content = box.Name;
    card.Find<Text>("Type")->Content = EnumLabel::GetBlindBoxTypeLabel(box.BlindBoxType);
    card.Find("Coin")->SetActive(box.IsGiveBlindCoin);
    card.Find<Image>("Price/Icon")->Sprite = ResourceComponent::GetCurrencyTypeIcon(box.Cost.Type);
    // This is the price of one box in its own currency, even when the player has coupons; the
    // buying dialog takes those into account.
    card.Find<Text>("Price/Cost")->Content = GetDoubleString(static_cast<double>(box.Cost.Count));
    card.Get<Button>()->Clicked.Add(this, open);
}

} // namespace Dusktide
