/*
 * Lets currency burst out as pick-ups, fall, and fly to its counter. The amount is promised to the
 * player at once in Drop, and redeemed later as each pick-up arrives. Create splits it up and
 * starts Scatter, which goes on to FlyTo if there is a counter to fly to. Whichever way that ends,
 * Collect pays out the rest and destroys the drop; a pick-up destroyed earlier pays its own share.
 */
#include "levels/hud/CurrencyDrop.h"

#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "levels/LevelSystem.h"
#include "levels/hud/CounterFlight.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/CurrencyTipUISlot.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
void CurrencyDrop::Drop(CurrencyType type, int64_t count, Float3 at) {
    // Promised before the prefab loads, so the amount is already recorded while no pick-up exists.
    // Each promise must be matched by redeeming the same amount.
    UserData::Instance().PromiseCurrency(type, static_cast<double>(count));
    Object* level = LevelSystem::CurrentScene();
    Assets::Instantiate("Props/CurrencyDrop.prefab", level ? *level : Object::Root())
        .OnComplete(nullptr, [=](const AssetHandle& load) {
            CurrencyDrop* drop = load.Instance() ? load.Instance()->Get<CurrencyDrop>() : nullptr;
            if (!drop) { // the level has ended meanwhile
                // With no drop to carry the currency, the whole promise is redeemed here.
                if (UserData::HasInstance())
                    UserData::Instance().RedeemCurrency(type, static_cast<double>(count), true);
                return;
            }
            drop->Owner().SetWorldPosition(at);
            drop->Create(type, count);
        });
}

void CurrencyDrop::CollectAll() {
    // Collect destroys each drop with its pick-ups. Their shares are paid first, without a counter
    // to refresh.
    for (CurrencyDrop* drop : Object::Root().GetAllInChildren<CurrencyDrop>()) drop->Collect(nullptr);
}

void CurrencyDrop::PlayCurrencySound(CurrencyType type) {
    const auto sound = [type] {
        using enum CurrencyType;
        switch (type) {
        case Blood:
        case Brain:
        case BiologicalMaterial:
            return AudioEnum::UISound_BiologicalMaterial;
        case Money:
            return AudioEnum::UISound_Coins;
        case Inspiration:
            return AudioEnum::UISound_Inspiration;
        case BuildingMaterial:
            return AudioEnum::UISound_BuildingMaterial;
        case Stardust:
            return AudioEnum::UISound_Stardust;
        default:
            return AudioEnum::None;
        }
    }();
    // Currencies without a sound of their own stay silent, as does a call made while there is no
    // audio component.
    if (sound != AudioEnum::None && Game::Audio) Game::Audio->PlayUISound(sound);
}

std::vector<double> CurrencyDrop::Shares(int64_t count) {
    if (count <= 0) return {};
    // One pick-up for every full 10, but at least 1 and at most 25: a count of 7 gives one, 95
    // gives nine, and 10000 gives 25 of 400 each.
    const int64_t pickUps = std::clamp<int64_t>(count / 10, 1, 25);
    const double share = static_cast<float>(count) / static_cast<float>(pickUps);
    std::vector<double> shares(static_cast<size_t>(pickUps), share);
    // The last pick-up takes what the others leave, so that rounding in the float division doesn't
    // change the total.
    shares.back() = static_cast<double>(count) - share * static_cast<double>(pickUps - 1);
    return shares;
}

void CurrencyDrop::Create(CurrencyType type, int64_t count) {
    Random& random = Random::Shared();
    for (const double share : Shares(count)) {
        Object& object = PickUp->Owner().Clone(Owner());
        auto& pickUp = *object.Get<CurrencyDropParticle>();
        pickUp.CurrencyType = type;
        // From here on the pick-up owes this share to the player, and pays it even if it is
        // destroyed before it arrives.
        pickUp.CurrencyCount = share;
        pickUp.Velocity.X = 2 * random.Float() - 1;
        pickUp.Velocity.Y = 3 * random.Float() + 5;
        object.Get<Image>()->Sprite = ResourceComponent::GetCurrencyTypeIcon(type);
        object.SetActive(true);
        TweenAlpha(*object.Find<Image>("Active"), 0, 1).SetLoops(-1, true);
        m_CurrencyDropObjects.push_back(&pickUp);
    }
    // A count of zero or less gives no shares, and the empty drop removes itself.
    if (m_CurrencyDropObjects.empty()) return Owner().Destroy();
    PlayCurrencySound(type);
    Start(Scatter(type));
}

Routine CurrencyDrop::Scatter(CurrencyType type) {
    constexpr float haste = 2, gravity = -9.81f;
    // Time runs at double speed here, for both the motion and the countdown, so the 1.5 seconds
    // pass in 0.75.
    for (float remaining = 1.5f; remaining > 0; remaining -= Time::Delta() * haste) {
        const float dt = Time::Delta() * haste;
        for (const Ref<CurrencyDropParticle>& pickUp : m_CurrencyDropObjects) {
            // A pick-up may be destroyed between two frames, while the routine is suspended.
            if (!pickUp) continue;
            const Float2 way = pickUp->Velocity * dt;
            pickUp->Owner().SetWorldPosition(pickUp->Owner().WorldPosition() + Float3{way.X, way.Y});
            pickUp->Velocity.Y += gravity * dt;
        }
        co_await NextFrame();
    }
    co_await Seconds(1);
    // With no HUD there is no counter to fly to, so the currency is paid on the spot. The same
    // happens below when ShowCurrency hands over no slot.
    if (!Game::MainHUD) {
        Collect(nullptr);
        co_return;
    }
    Game::MainHUD->ShowCurrency(type, this, [this, type](CurrencyTipUISlot* slot) {
        slot ? void(Start(FlyTo(type, slot))) : Collect(nullptr);
    });
}

Routine CurrencyDrop::FlyTo(CurrencyType type, Ref<CurrencyTipUISlot> slot) {
    slot->AddDependence(Owner());
    std::vector<Ref<Object>> icons;
    for (const Ref<CurrencyDropParticle>& pickUp : m_CurrencyDropObjects)
        if (pickUp) icons.push_back(&pickUp->Owner());
    // Step calls this just before it destroys the icon. Paying here lets the counter refresh on
    // arrival; the icon's own OnDestroy would pay without a slot.
    CounterFlight flight{type, slot, 1.5f, 100,
                         [slot](Object& icon) { icon.Get<CurrencyDropParticle>()->GetCurrency(slot.Get()); }};
    while (flight.Step(icons)) co_await NextFrame();
    // Pays for the pick-ups that didn't make it, for instance when the flight's 5 seconds ran out.
    // Those that arrived are gone and are skipped.
    Collect(slot.Get());
}

void CurrencyDrop::Collect(CurrencyTipUISlot* slot) {
    for (const Ref<CurrencyDropParticle>& pickUp : m_CurrencyDropObjects)
        if (pickUp) pickUp->GetCurrency(slot);
    // This takes the remaining pick-ups along. GetCurrency has set their counts to 0, so their
    // OnDestroy doesn't pay a second time.
    Owner().Destroy();
}

} // namespace Dusktide
