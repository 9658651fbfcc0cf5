#pragma once

#include "engine/ui/Image.h"
#include "ui/OfferDialog.h"

namespace Dusktide {

// A boost for the rest of the battle, for a film: more of a currency, or quicker skills. Each once a battle and a few
// times a day. Opened with a `const CombatBoost*`.
class CombatEnhancementAdDialog final : public OfferDialog {
protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(CombatEnhancementAdDialog, OfferDialog)

// Offers one of the boosts every minute of a battle, at the edge of the screen.
class CombatOffers final : public Component {
protected:
    void OnUpdate() override;

private:
    void ShowButton();

    float m_Wait = 0; // seconds until the next one
};
REFLECT_DERIVED(CombatOffers, Component)

} // namespace Dusktide
