#pragma once

#include "tables/player/UpgradeDatabase.h"

namespace Dusktide::UpgradeOffer {

float PriceOf(const UpgradeEffectConfig& upgrade); // of its next level
bool CanAfford(const UpgradeEffectConfig& upgrade);
bool IsForSale(const UpgradeEffectConfig& upgrade); // what helps skills waits for the first one
bool CanBuy(const UpgradeEffectConfig& upgrade);    // also unlocked, and not at its end
bool CanBuyAny(UpgradeType type);
bool IsWanted(CurrencyType currency); // blood and brains buy nothing else
bool HasFilms(CurrencyType currency);
int LeftForADay(); // levels of body and mind that he can buy in one, the cheapest first

} // namespace Dusktide::UpgradeOffer
