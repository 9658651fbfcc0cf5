/*
 * Forwards a key to the localization service, which must be set in Game before the first call.
 */
#include "tables/Words.h"

#include "framework/localization/LocalizationComponent.h"
#include "tables/Game.h"

namespace Dusktide {

std::string Words(std::string_view key) { return Game::Localization->GetScriptString(key); }

} // namespace Dusktide
