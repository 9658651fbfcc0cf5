/*
 * Credits dropped currency to the player at once, wherever on the battlefield it fell.
 */
#include "playerdata/CurrencyDrop.h"

#include "playerdata/UserData.h"

namespace Dusktide {

void CurrencyDrop::Drop(CurrencyType type, int64_t count, Float3) {
    UserData::Instance().AddCurrency(type, static_cast<double>(count));
}

} // namespace Dusktide
