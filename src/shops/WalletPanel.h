#pragma once

#include "shops/AttendanceDayItem.h"
#include "shops/ProductListPanel.h"
#include "story/phone/ApplicationPanel.h"
#include "ui/hud/CurrencyTip.h"

namespace Dusktide {

// Seven days, one after the other, with something for each.
class AttendancePanel final : public Component {
public:
    std::vector<Ref<AttendanceDayItem>> AttendanceDayItems;
    Ref<Text> Hint; // what to do now
    Ref<Button> Return;

    void Refresh();
    static void ShowIfDue(); // in the phone, to a player who comes home

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool m_IsTimeKnown = false; // as the cards show it
};
REFLECT_DERIVED(AttendancePanel, Component, AttendanceDayItems, Hint, Return)

// Diamonds: how many there are, what they buy, and where more come from.
class WalletPanel final : public ApplicationPanel<Wallet> {
public:
    Ref<CurrencyTip> Diamonds;
    Ref<Text> FreeDiamondCount;
    Ref<Button> Exchange, FreeButton, Attendance;
    Ref<ProductListPanel> ExchangePanel;
    Ref<Dusktide::AttendancePanel> AttendancePanel;

    void Init() override;
    void Show() override;
    void OnNewDay() override { AttendancePanel->Refresh(); }

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(WalletPanel, ApplicationBasePanel, Diamonds, FreeDiamondCount, Exchange, FreeButton, Attendance,
                ExchangePanel, AttendancePanel)

} // namespace Dusktide
