/*
 * Redraws the amount, the limit and the fill bar from the player's currency on each update, so a
 * change of the amount needs no call to this counter. Max, Limit and Progress may be left unset.
 */
#include "ui/hud/CurrencyUI.h"

#include "engine/core/Format.h"
#include "framework/utility/Math.h"
#include "playerdata/UserData.h"

namespace Dusktide {

namespace {

constexpr Color FullColor{0.996f, 0.91f, 0.576f, 1}, FillingColor{0.667f, 0.937f, 0.945f, 1};

} // namespace

void CurrencyUI::OnUpdate() {
    if (!UserData::HasInstance()) return;
    const Dusktide::Currency& currency = UserData::Instance().GetCurrency(Currency);
    const double value = currency.Value;
    Label->Content = value < UseDoubleStringMinValue ? Format("{0:F1}", value)
                                                     : KorvaneFramework::Runtime::Utility::Math::GetDoubleString(value);
    // An amount of 0 does not count as full, even where the limit is 0; 50 of 50 and 60 of 50 do.
    const bool isFull = value > 0 && value >= currency.MaxLimitValue;
    if (Max) Max->SetActive(isFull);
    if (Limit) Limit->Content = isFull ? "" : Format("{0:F0}", currency.MaxLimitValue);
    if (!Progress) return;
    // Without a positive limit the bar is empty, which also avoids a division by zero.
    Progress->FillAmount = currency.MaxLimitValue > 0 ? static_cast<float>(value / currency.MaxLimitValue) : 0;
    Progress->Color = isFull ? FullColor : FillingColor;
}

} // namespace Dusktide
