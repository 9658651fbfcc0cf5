/*
 * Pays out currency with a flight of icons. CreateTip notes the promise, loads the prefab and
 * hands type and count to Create, which scatters the icons and starts FlowChart; that waits for
 * the counter, flies the icons there, credits the amount and destroys the tip. m_Count holds what
 * is still owed, so that FlowChart and OnDestroy don't both credit it.
 */
#include "levels/hud/PopUpRewardTip.h"

#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "levels/GoalComponent.h"
#include "levels/hud/CounterFlight.h"
#include "levels/hud/CurrencyDrop.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

namespace {

void Redeem(CurrencyType type, int64_t count) {
    if (!UserData::HasInstance()) return;
    UserData::Instance().RedeemCurrency(type, static_cast<double>(count));
    PlayerSave::SaveGame();
}

} // namespace

void PopUpRewardTip::CreateTip(Float3 position, CurrencyType currencyType, int64_t count) {
    if (count <= 0) return;
    UserData::Instance().PromiseCurrency(currencyType, static_cast<double>(count));
    Assets::Instantiate("UI/PopUpRewardTip.prefab", *Game::HUD->DialogRoot)
        .OnComplete(Game::HUD, [=](const AssetHandle& load) { // else the game has ended, and the promise stands
            auto* tip = load.Instance() ? load.Instance()->Get<PopUpRewardTip>() : nullptr;
            // Without a tip there is no flight to wait for: the amount is credited and saved right
            // away.
            if (!tip) return Redeem(currencyType, count);
            tip->Owner().SetWorldPosition(position);
            tip->Create(currencyType, count);
        });
}

void PopUpRewardTip::Give(const Object& parent, const std::vector<GoalReward>& rewards) {
    for (const GoalReward& reward : rewards) {
        const auto* currency = std::get_if<CurrencyReward>(&reward.Para);
        // Both must fit: a reward whose type and contents disagree goes to InvokeReward like the
        // other kinds.
        if (currency && reward.Type == GoalRewardType::Currency)
            CreateTip(parent, currency->Type, currency->Count);
        else
            GoalComponent::InvokeReward(reward);
    }
}

void PopUpRewardTip::Create(CurrencyType currencyType, int64_t count) {
    m_Type = currencyType;
    m_Count = count;
    Random& random = Random::Shared();
    // One icon for every five units, but at least 1 and at most 25: 3 gives one, 60 gives twelve,
    // 500 gives 25.
    for (int64_t left = std::clamp<int64_t>(count / 5, 1, 25); left > 0; --left) {
        Object& icon = Prefab->Owner().Clone(Owner());
        icon.Get<Image>()->Sprite = ResourceComponent::GetCurrencyTypeIcon(currencyType);
        icon.LocalPosition = {random.Float(-50, 50), random.Float(-50, 50), 0};
        // Starts at no size; FlowChart lets it grow.
        icon.LocalScale = {};
        icon.SetActive(true);
        m_PopUpObjects.push_back(&icon);
    }
    CurrencyDrop::PlayCurrencySound(currencyType);
    Start(FlowChart());
}

Routine PopUpRewardTip::FlowChart() {
    constexpr float growing = 0.3f;
    for (const Ref<Object>& icon : m_PopUpObjects) TweenScale(*icon, {1, 1, 1}, growing);
    Game::MainHUD->ShowCurrency(m_Type, this, [this](CurrencyTipUISlot* slot) { m_Counter = slot; });
    co_await Seconds(growing);
    // The counter comes through the callback above. After two more seconds the flight starts
    // without it, so that the reward doesn't hang on it.
    for (float patience = 2; !m_Counter && patience > 0; patience -= Time::Delta()) co_await NextFrame();
    if (m_Counter) m_Counter->AddDependence(Owner());

    CounterFlight flight{m_Type, m_Counter, 1.3f, 50, {}};
    while (flight.Step(m_PopUpObjects)) co_await EndOfFrame();
    // The count is zero before Redeem runs, so OnDestroy has nothing left to credit afterwards.
    Redeem(m_Type, std::exchange(m_Count, 0));
    if (m_Counter && m_Counter->Value) m_Counter->Value->Refresh();
    CurrencyDrop::PlayCurrencySound(m_Type);
    Owner().Destroy();
}

// The game may be closing: it isn't saved here. If it doesn't save any more, the promise stands.
void PopUpRewardTip::OnDestroy() {
    // A tip destroyed in mid-flight still owes its count.
    if (m_Count > 0 && UserData::HasInstance())
        UserData::Instance().RedeemCurrency(m_Type, static_cast<double>(m_Count));
    Component::OnDestroy();
}

} // namespace Dusktide
