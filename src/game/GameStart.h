#pragma once

#include "engine/scene/Component.h"

namespace KorvaneGame {

// Puts every service under its name (Game), applies the player's settings and starts them all.
class GameStart final : public Engine::Component {
    void OnStart() override;
    static void InitBuiltinComponents();
    static void InitCustomComponents();
    static void InitLanguageSettings();
    static void InitGameFontSettings();
    static void InitSettingConfig();
};
REFLECT_DERIVED(GameStart, Engine::Component)

} // namespace KorvaneGame
