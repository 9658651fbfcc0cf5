#pragma once

#include "engine/draw/Atlas.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/player/Currency.h"

namespace Dusktide {

using namespace Engine;

// The icons that stand for the same thing on every screen. What has none gives nothing.
namespace ResourceComponent {

std::string_view GetCurrencyIconName(CurrencyType type);
SpritePtr GetCurrencyTypeIcon(CurrencyType type);
SpritePtr GetCurrencyTypeHDIcon(CurrencyType type);     // large
SpritePtr GetCurrencyTypeRewardIcon(CurrencyType type); // a heap of it
SpritePtr GetCurrencyTypeAdIcon(CurrencyType type);     // for a film
SpritePtr GetLimitLevelIcon(LimitLevelType type);       // what such levels bring
SpritePtr GetStageSprite(int stage, bool normal);       // medals: 0 gold, 1 silver, 2 bronze

} // namespace ResourceComponent
} // namespace Dusktide
