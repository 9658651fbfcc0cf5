#include "tables/Words.h"

#include "framework/core/Game.h"
#include "framework/localization/LocalizationComponent.h"

namespace Dusktide {

std::string Words(std::string_view key) {
    using Services = KorvaneFramework::Runtime::Game;
    return Services::GetFrameworkComponent<KorvaneFramework::Runtime::LocalizationComponent>()->GetScriptString(key);
}

} // namespace Dusktide
