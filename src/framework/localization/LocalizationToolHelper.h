#pragma once

#include "framework/core/Game.h"
#include "framework/localization/LocalizationComponent.h"

namespace KorvaneFramework::Runtime {

// What dialogues show for the identifiers that they are written in.
struct LocalizationToolHelper {
    static std::string GetContent(std::string_view key) {
        return key.empty() ? "Null + " : Game::GetFrameworkComponent<LocalizationComponent>()->GetString(key);
    }
};

} // namespace KorvaneFramework::Runtime
