/*
 * Builds a reward's text from its count and the label of its currency.
 */
#include "playerdata/Currency.h"

#include "engine/core/Format.h"
#include "shell/config/EnumLabel.h"

namespace Dusktide {

std::string CurrencyReward::GetDesc() const {
    return Engine::Format("{0}{1}", Count, EnumLabel::GetCurrencyTypeLabel(Type));
}

} // namespace Dusktide
