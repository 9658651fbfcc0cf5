/*
 * Measures what it costs to draw a grid of cards, first as it stands and then with the layout
 * changed before each drawing. The screen is built once under the common root and serves both
 * measurements, with the same painter. It is taken down at the end, so that a later group doesn't
 * draw it too.
 */
#include "bench/Bench.h"

#include "engine/app/Screen.h"
#include "engine/draw/Device.h"
#include "engine/scene/SceneLoop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

using namespace Engine;

namespace {

// A card has three elements, its picture, its label and its badge: 150 × 3 = 450, as in the names
// of the figures.
constexpr int Cards = 150;

// A picture with a label and a badge, as in the windows of the game.
void AddCard(Object& grid, int number) {
    Object& card = grid.AddChild("Card");
    card.Add<Image>().Sprite = SpriteAtlas::Find("panel_card");
    auto& text = card.AddChild("Text").Add<Text>();
    text.Content = "Card " + std::to_string(number);
    text.OutlineColor = {0, 0, 0, 1};
    text.OutlineWidth = 4;
    text.Owner().Rectangle->Stretch(8);
    card.AddChild("Badge").Add<Image>().Sprite = SpriteAtlas::Find("icon_gold_Normal");
}

} // namespace

BENCH(ui) {
    if (!Device::StartHidden()) return;
    Screen::SetPixels({1080, 1920});
    RenderTarget target({1080, 1920});
    target.Bind();

    Object& screen = Object::Root().AddChild("Screen");
    screen.Add<Canvas>();
    Object& grid = screen.AddChild("Grid");
    grid.GetOrAdd<RectTransform>().Stretch();
    auto& layout = grid.Add<LayoutGroup>();
    layout.Direction = LayoutDirection::Grid;
    layout.CellSize = {100, 100};
    for (int i = 0; i < Cards; i++) AddCard(grid, i);

    Painter painter;
    const auto draw = [&] { Canvas::DrawAll(painter); };
    Bench::Figure("ui.450_elements_ms", Bench::ShortestSeconds(200, draw) * 1000, "ms");
    float shift = 0;
    Bench::Figure("ui.450_moving_elements_ms",
                  Bench::ShortestSeconds(200,
                                         [&] {
                                             // Each run adds another 0.25, up to 50 after 200
                                             // runs, so that none finds the padding of the run
                                             // before.
                                             layout.Padding.W = shift += 0.25f;
                                             draw();
                                         }) *
                      1000,
                  "ms");
    Bench::Figure("ui.calls", painter.Calls(), "calls");

    // No scene loop is running here, so the end of the frame has to be called by hand after
    // Destroy.
    screen.Destroy();
    SceneLoop::EndOfFrame();
}
