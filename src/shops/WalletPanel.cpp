/*
 * Fills the phone page for diamonds and the attendance cards that open inside it. Both parts work
 * on the one Wallet behind WalletPanel::Data(). UpdateData() recomputes it when the page shows or
 * the cards are redrawn, and OnUpdate() then reads the result for the marker on the button.
 * Buttons are wired once in Init(), and ShowIfDue() reaches the cards through the same button as
 * the player does.
 */
#include "shops/WalletPanel.h"

#include "framework/audio/AudioComponent.h"
#include "framework/net/ServerComponent.h"
#include "home/MotherBaseController.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "levels/hud/Main.h"
#include "shops/StoreOffers.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/WalletDatabase.h"
#include "ui/RewardVideo.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* NoMoreFilmsKey = "[WalletPanel.2de1abaac2aab4406daa870cc17b4e34]";

const WalletDatabase& WalletTable() { return *ConfigComponent::Get<WalletDatabase>(); }
std::vector<Offer> ExchangeOffers() {
    std::vector<Offer> offers;
    for (const GeneralProductConfig& product : WalletTable().ExchangeCoins) {
        Offer& offer = offers.emplace_back(StoreOffer(product));
        // Left and OnBuy are emptied after StoreOffer() has filled the offer, so no limit or
        // purchase callback that came with it applies in this list.
        offer.Left = {}; // as often as the player likes
        offer.OnBuy = {};
    }
    return offers;
}

} // namespace

void AttendancePanel::OnCreate() {
    Return->Clicked.Add(this, [this] {
        Owner().SetActive(false);
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
    });
    // A claim changes the wallet, and with it the hint and the other cards, so the whole set is
    // redrawn.
    for (const auto& item : AttendanceDayItems) item->OnClaim.Add(this, [this] { Refresh(); });
}

void AttendancePanel::OnUpdate() {
    // Refresh() stores the new state in m_IsTimeKnown, so this redraws once for a change and not
    // in each frame.
    if (m_IsTimeKnown != Game::Server->HasSynchronizeWebTime()) Refresh();
}

void AttendancePanel::Refresh() {
    Wallet& wallet = WalletPanel::Data();
    wallet.UpdateData();
    m_IsTimeKnown = Game::Server->HasSynchronizeWebTime();
    const auto& days = wallet.HasCompleteBeginnerAttendance ? WalletTable().LoopAttendanceRewardConfigs
                                                            : WalletTable().BeginnerAttendanceRewardConfigs;
    // The table decides how many cards show. With seven cards and five days, cards 0 to 4 show
    // days 1 to 5 and the last two are hidden; days beyond the last card aren't shown.
    for (size_t i = 0; i < AttendanceDayItems.size(); ++i) {
        AttendanceDayItems[i]->Owner().SetActive(i < days.size());
        if (i < days.size()) AttendanceDayItems[i]->UpdateData(days[i], static_cast<int>(i) + 1);
    }
    const bool canDouble =
        AreFilmsShown() && UserData::Instance().UserWorld.DailyReset.DailySurpriseCanGetDoubleAttendanceReward;
    Hint->Owner().Parent()->SetActive(m_IsTimeKnown); // else there is a card to ask for it
    // A reward still to be claimed comes before the offer to double one.
    Hint->Content = Words(wallet.CanClaimAttendanceReward ? "[AttendancePanel.Today]"
                          : canDouble                     ? "[AttendancePanel.Again]"
                                                          : "[AttendancePanel.Tomorrow]");
}

void AttendancePanel::ShowIfDue() {
    Wallet& wallet = WalletPanel::Data();
    // CanClaimAttendanceReward is only as fresh as the last UpdateData(), and the page may not
    // have been open yet.
    wallet.UpdateData();
    if (!wallet.CanClaimAttendanceReward) return;
    SmartPhoneWindow::OpenApplication<WalletPanel>([](WalletPanel& panel) { panel.Attendance->Invoke(); });
}

void WalletPanel::Init() {
    ApplicationPanel::Init();
    Diamonds->Init(CurrencyType::Diamond);
    RegisterUIMessageReceiver("UpdateDiamond", [this] { Diamonds->Refresh(); });
    Exchange->Clicked.Add(
        this, [this] { ExchangePanel->Show(Exchange->Owner().Find<Text>("Text")->Content, ExchangeOffers()); });
    Attendance->Clicked.Add(this, [this] {
        AttendancePanel->Owner().SetActive(true);
        AttendancePanel->Refresh();
    });
    FreeButton->Owner().SetActive(AreFilmsShown());
    FreeButton->Clicked.Add(this, [] {
        if (UserData::Instance().UserWorld.DailyReset.RemainFreeDiamondClaimCount > 0)
            Dialog::OpenDialog<MaterialRewardAdDialog>(MaterialRewardAdDialog::FreeDiamonds);
        else
            TipDialog::Show(TipType::Tip, Words(NoMoreFilmsKey));
    });
    // This is a second listener beside each button's own, so the sound plays whichever way the tap
    // is answered.
    for (Button* button : {Exchange.Get(), Attendance.Get(), FreeButton.Get()})
        button->Clicked.Add(this, [] { Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone); });
}

void WalletPanel::Show() { Data().UpdateData(); }

void WalletPanel::OnUpdate() {
    // Read again in each frame, so a claim in another dialog shows here without a message. At zero
    // the whole badge goes, not just the number.
    const int free = UserData::Instance().UserWorld.DailyReset.RemainFreeDiamondClaimCount;
    FreeDiamondCount->Content = std::to_string(free);
    FreeDiamondCount->Owner().Parent()->SetActive(free > 0);
    Attendance->Owner().Find("ActivePoint")->SetActive(Data().CanClaimAttendanceReward);
}

} // namespace Dusktide
