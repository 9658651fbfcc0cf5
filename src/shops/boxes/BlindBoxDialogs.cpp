/*
 * Leads the player from one capsule to its purchase. BlindBoxAdvanceDialog draws a number and
 * opens either the list of contents or the buying dialog, handing on the same BlindBoxConfig. The
 * number is static, so the dialogs agree on it, and it has to be drawn before the first of them
 * shows its head. Buying goes through BlindBoxDraw, and OpenBlindBoxDialog then shows what was
 * found.
 */
#include "shops/boxes/BlindBoxDialogs.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Math.h"
#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "shops/BuyProductDialog.h"
#include "shops/boxes/OpenBlindBoxDialog.h"
#include "shops/boxes/RewardLook.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/ResourceComponent.h"
#include "ui/TipDialog.h"
#include "ui/widgets/OpeningShield.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::Utility::Math::GetDoubleString;
void BlindBoxDialog::SetRandomBlindBoxId() {
    // The digits come from the clock and are only for show: BlindBoxDraw is never given this
    // number, so changing it doesn't change what is drawn.
    std::string digits = std::to_string(Time::LocalTicks());
    KorvaneFramework::Runtime::Utility::Random::RealRandomList(digits);
    BlindBoxShowId = "NO." + digits;
}

void BlindBoxDialog::Init(const std::any& userData) {
    // The cast wants exactly a const BlindBoxConfig* and throws for any other type, even for a
    // pointer that isn't const. The derived dialogs call this Init() before they use m_Box.
    m_Box = std::any_cast<const BlindBoxConfig*>(userData);
    BlindBoxInfo->Find<Text>("Name")->Content = m_Box->Name;
    BlindBoxInfo->Find<Image>("BlindBoxIcon")->Sprite = SpriteAtlas::Find(m_Box->Icon);
    BlindBoxInfo->Find("RewardShow")->SetActive(m_Box->IsGiveBlindCoin);
    ShowNumber();
    CloseBtn->Clicked.Add(this, [this] { Dispose(); });
}

void BlindBoxDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

void BlindBoxDialog::ShowNumber() { BlindBoxInfo->Find<Text>("BlindBoxId/Text")->Content = BlindBoxShowId; }

void BlindBoxAdvanceDialog::Init(const std::any& userData) {
    // The base Init() writes the number into the head, so it must be drawn first.
    SetRandomBlindBoxId();
    BlindBoxDialog::Init(userData);
    BlindBoxDesc->Content = m_Box->Desc;
    ChangeBtn->Clicked.Add(this, [this] {
        SetRandomBlindBoxId();
        ShowNumber();
        Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
    });
    SeeContentBtn->Clicked.Add(this, [this] { OpenBeside<BlindBoxProductDialog>(); });
    EnterBtn->Clicked.Add(this, [this] {
        // The next dialog is opened first because OpenBeside() needs this one's parent and m_Box;
        // Dispose() comes last.
        OpenBeside<BlindBoxBuyDialog>();
        Dispose();
    });
}

void BlindBoxProductDialog::Init(const std::any& userData) {
    BlindBoxDialog::Init(userData);
    constexpr Color shape{0, 0, 0, 0.7f};
    // There is one cell for each reward, not for each tier, and the tier's weight isn't shown.
    for (const BlindBoxReward& tier : m_Box->BlindBoxRewards)
        for (const GoalReward& reward : tier.GoalRewards) {
            Object& cell = BlindBoxRewardItem->Clone(*BlindBoxRewardItem->Parent());
            cell.SetActive(true);
            const RewardLook look = RewardLook::Of(reward);
            auto& icon = *cell.Find<Image>("Icon");
            icon.Sprite = look.Icon;
            // Black over the sprite leaves only its outline. Name and detail are filled in below
            // as for any other reward.
            if (tier.BlindBoxRewardType == BlindBoxRewardType::Hidden) icon.Color = shape;
            cell.Find<Text>("Name")->Content = look.Name;
            cell.Find<Text>("Detail")->Content = look.Detail;
            // This relies on the order of the enum: only tiers above Basics carry a label.
            cell.Find("Label")->SetActive(tier.BlindBoxRewardType > BlindBoxRewardType::Basics);
            cell.Find<Text>("Label/LabelDesc")->Content =
                EnumLabel::GetBlindBoxRewardTypeLabel(tier.BlindBoxRewardType);
        }
}

void BlindBoxBuyDialog::Init(const std::any& userData) {
    BlindBoxDialog::Init(userData);
    BuyBtn->Clicked.Add(this, [this] { Buy(1); });
    BuyMoreBtn->Clicked.Add(this, [this] { Buy(10); });
    Refresh();
}

void BlindBoxBuyDialog::Refresh() {
    ShowNumber();
    const UserData& player = UserData::Instance();
    const double coupons = player.GetCurrencyValue(CurrencyType::BlindBoxCoupon);
    PlayerCurrency->Find<Image>("Icon")->Sprite = ResourceComponent::GetCurrencyTypeIcon(m_Box->Cost.Type);
    PlayerCurrency->Find<Text>("Text")->Content = GetDoubleString(player.GetCurrencyValue(m_Box->Cost.Type));
    PlayerBlindBoxCoupon->SetActive(coupons > 0);
    PlayerBlindBoxCoupon->Find<Text>("Text")->Content = GetDoubleString(coupons);
    // Each button is priced by itself, so they may show different currencies. With 7 coupons, the
    // first asks for 1 coupon and the second for nine times the box's own cost. A purchase can
    // change this, so Buy() calls Refresh() again.
    for (const auto& [button, count] : {std::pair(BuyBtn, 1), std::pair(BuyMoreBtn, 10)}) {
        const CurrencyReward price = BlindBoxDraw::PriceOf(*m_Box, count);
        button->Owner().Find<Image>("Price/Icon")->Sprite = ResourceComponent::GetCurrencyTypeIcon(price.Type);
        button->Owner().Find<Text>("Price/Cost")->Content = GetDoubleString(static_cast<double>(price.Count));
    }
}

// Whoever taps his way through capsules doesn't stop at once when they are gone, and would buy the next ones.
void BlindBoxBuyDialog::LetTapsEnd() {
    constexpr float stopping = 0.7f;
    for (const Ref<Button>& buy : {BuyBtn, BuyMoreBtn}) OpeningShield::Cover(buy->Owner(), stopping);
}

void BlindBoxBuyDialog::Buy(int count) {
    // IsOpen is null until something has been opened, so it is tested before it is read.
    if (m_Opening.IsOpen && *m_Opening.IsOpen) return; // the last ones come first
    // The number is copied here, before a new one is drawn below, so the capsules open under the
    // number they were bought with.
    OpenedBoxes opened{m_Box, BlindBoxShowId};
    switch (BlindBoxDraw::Open(*m_Box, count, opened.Finds)) {
    // The player sees nothing; Open() has already logged the reason.
    case BlindBoxDraw::Result::Empty:
        return;
    case BlindBoxDraw::Result::TooExpensive: {
        // The box's own currency is named even to a player with some coupons, because PriceOf()
        // falls back to it when they don't cover the whole count.
        return TipDialog::Show(TipType::Tip,
                               Format(Words(TooExpensiveKey), EnumLabel::GetCurrencyTypeLabel(m_Box->Cost.Type)));
    }
    case BlindBoxDraw::Result::Opened:
        const auto listen = [this](OpenBlindBoxDialog& capsules) {
            capsules.OnDisposeCallback.Add(this, [this] { LetTapsEnd(); });
        };
        // The finds are moved away here, so opened mustn't be used after this line.
        m_Opening = OpenDialog<OpenBlindBoxDialog>(std::move(opened), Bind(this, listen));
        // The next purchase gets a new number, and Refresh() shows it with the money that is left
        // and the new prices.
        SetRandomBlindBoxId();
        Refresh();
    }
}

} // namespace Dusktide
