/*
 * Maps font styles to entries of SupportFonts and applies one to all texts. ChangeGameFont goes
 * through SetGameFont, then saves the choice and raises the signal, so listeners find the new font
 * already in place.
 */
#include "framework/localization/FontComponent.h"

#include "engine/assets/SettingsStore.h"
#include "engine/ui/Text.h"
#include "framework/core/Game.h"
#include "framework/debug/Log.h"
#include "framework/localization/LocalizationComponent.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime {

void FontComponent::SetGameFont(GameFontStyle font) {
    m_GameFontStyle = font;
    // The comparison is with the configured default, not with Normal: if DefaultSupportFont is
    // Pixel, then Pixel gives the empty name and Normal gives SupportFonts[0].
    Engine::Text::FontForAll = font == DefaultSupportFont ? "" : GetFont(font);
}

void FontComponent::ChangeGameFont(GameFontStyle font, std::function<void()> onFinish) {
    // Choosing the current font again saves and raises nothing, but onFinish still runs.
    if (font == m_GameFontStyle) {
        Log::Warning("当前已是该字体");
    } else {
        SetGameFont(font);
        Engine::SettingsStore::SetString("Setting.GameFont", Engine::EnumName(font));
        Engine::SettingsStore::Save();
        OnGameFontChanged.Raise(font);
    }
    if (onFinish) onFinish();
}

std::string FontComponent::GetFont(GameFontStyle font) const {
    if (SupportFonts.empty()) return {};
    // Unspecified gets the first font as well. Pixel needs a second entry and otherwise falls back
    // to the first.
    if (font != GameFontStyle::Pixel) return SupportFonts[0];
    if (SupportFonts.size() > 1) return SupportFonts[1];
    Log::Error("There is no pixel font; the normal one is taken");
    return SupportFonts[0];
}

std::string FontComponent::GetFontLabel(GameFontStyle font) {
    const auto text = [](const char* key) {
        return Game::GetFrameworkComponent<LocalizationComponent>()->GetScriptString(key);
    };
    switch (font) {
    case GameFontStyle::Unspecified:
        return "Unspecified";
    case GameFontStyle::Normal:
        return text("[FontComponent.SystemFont]");
    case GameFontStyle::Pixel:
        return text("[FontComponent.PixelFont]");
    }
    // Reached by a value outside the enum, such as one cast from a number.
    throw std::out_of_range("font");
}

} // namespace KorvaneFramework::Runtime
