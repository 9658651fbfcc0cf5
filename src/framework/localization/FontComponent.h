#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"

#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

enum class GameFontStyle { Unspecified, Normal, Pixel };
ENUM_NAMES(GameFontStyle, Unspecified, Normal, Pixel)

// The look of all texts, as the player likes it. Templates say which fonts their texts have in the default style.
class FontComponent : public KorvaneFrameworkComponent {
public:
    GameFontStyle DefaultSupportFont = GameFontStyle::Normal;
    std::vector<std::string> SupportFonts{"normal", "pixel"}; // of content/fonts.json

    GameFontStyle GameFont() const { return m_GameFontStyle; }
    void SetGameFont(GameFontStyle font);                                         // tells nobody
    void ChangeGameFont(GameFontStyle font, std::function<void()> onFinish = {}); // calls back before it returns
    void RegisterOnGameFontChangedCallback(const Engine::Tracked* owner, std::function<void(GameFontStyle)> callback) {
        OnGameFontChanged.Add(owner, std::move(callback));
    }

    std::string GetFont(GameFontStyle font) const;
    static std::string GetFontLabel(GameFontStyle font); // for menus; throws when there is no such style

private:
    GameFontStyle m_GameFontStyle = GameFontStyle::Unspecified;
    Engine::Signal<GameFontStyle> OnGameFontChanged;
};
REFLECT_DERIVED(FontComponent, KorvaneFrameworkComponent, DefaultSupportFont, SupportFonts)

} // namespace KorvaneFramework::Runtime
