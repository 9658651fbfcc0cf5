/*
 * Counts a currency's figure to its new amount over one second while the icon gives a punch. Init
 * sets the type and the starting amount, and each Refresh counts on from the amount that the
 * previous one was heading for.
 */
#include "ui/hud/CurrencyTip.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "playerdata/UserData.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

void CurrencyTip::Init(CurrencyType type) {
    m_Type = type;
    Icon->Sprite = ResourceComponent::GetCurrencyTypeIcon(type);
    LastValue = UserData::Instance().GetCurrency(type).Value;
    Refresh();
}

void CurrencyTip::Refresh() {
    Object& icon = Icon->Owner();
    KillTweens(&icon, true);
    PunchScale(icon, {0.2f, 0.2f, 0.2f}, 0.3f, 0, 0);

    KillTweens(Count.Get());
    const double from = LastValue, to = UserData::Instance().GetCurrency(m_Type).Value;
    TweenValue(Count.Get(), 0.0f, 1.0f, 1, [this, from, to](float way) {
        Count->Content = Format("{0:N0}", from + (to - from) * static_cast<double>(way));
    });
    // Stored at once, not when the tween ends: a refresh halfway from 100 to 150 starts at 150.
    LastValue = to;
}

} // namespace Dusktide
