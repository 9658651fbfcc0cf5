/*
 * Checks that changing the game font reaches existing texts, listeners and the saved setting, and
 * that changing back restores the authored look. The preferred size of a text serves as the
 * measure of which font it uses.
 */
#include "framework/localization/FontComponent.h"

#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"
#include "framework/LogLines.h"
#include "framework/PlayerFolder.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

TEST(FontComponent, TextsTakeThePixelFontAndGiveItBack) {
    const Engine::PlayerFolder player;
    Engine::TestCanvas canvas;
    auto& fonts = canvas.Top.Add<FontComponent>();
    auto& text = canvas.Top.AddChild("Text").Add<Engine::Text>();
    text.Font = "title";
    text.Content = "Millbrook";
    fonts.SetGameFont(GameFontStyle::Normal);
    const Engine::Float2 authored = text.PreferredSize(-1);

    std::string heard;
    fonts.RegisterOnGameFontChangedCallback(&text, [&](GameFontStyle font) { heard += Engine::EnumName(font) + " "; });
    const auto finish = [&] { heard += "finish "; };
    fonts.ChangeGameFont(GameFontStyle::Pixel, finish);
    const Engine::Float2 pixels = text.PreferredSize(-1);
    EXPECT_NE(pixels, authored);
    // Changing to the font already in use tells no listener but still calls finish, so a caller
    // waiting for it isn't left hanging.
    fonts.ChangeGameFont(GameFontStyle::Pixel, finish);
    EXPECT_EQ(heard, "Pixel finish finish ");
    EXPECT_EQ(Engine::SettingsStore::GetString("Setting.GameFont"), "Pixel");

    fonts.ChangeGameFont(GameFontStyle::Normal);
    EXPECT_EQ(text.PreferredSize(-1), authored);

    const Engine::LogLines log;
    // With the last supported font gone, Pixel can't be found: the answer falls back to "normal"
    // and one line is logged.
    fonts.SupportFonts.pop_back();
    EXPECT_EQ(fonts.GetFont(GameFontStyle::Pixel), "normal");
    EXPECT_EQ(log.size(), 1u);
}

} // namespace KorvaneFramework::Runtime
