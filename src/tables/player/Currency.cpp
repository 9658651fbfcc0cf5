#include "tables/player/Currency.h"

#include "engine/core/Format.h"
#include "tables/EnumLabel.h"

#include <algorithm>

namespace Dusktide {

void Currency::Modify(double amount) {
    // What lies above the limit already is neither raised nor cut.
    if (amount >= 0) amount = std::min(amount, std::max(MaxLimitValue - Value, 0.0));
    ModifyWithOutMaxValue(amount);
}

void Currency::ModifyWithOutMaxValue(double amount) {
    Value = std::max(0.0, Value + amount); // in this order it makes 0 of what isn't a number, too
    OnValueChanged.Raise(amount);
}

std::string CurrencyReward::GetDesc() const {
    return Engine::Format("{0}{1}", Count, EnumLabel::GetCurrencyTypeLabel(Type));
}

} // namespace Dusktide
