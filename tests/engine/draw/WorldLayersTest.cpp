/*
 * Checks in which order the layers of the world and the canvases in it cover each other. Each
 * column or canvas reaches from its own x past the right edge, so a pixel shows the topmost of all
 * that start to its left. They are added in mixed order, which leaves only the layer to decide.
 * The picture is drawn by the whole application through the camera set up here.
 */
#include "engine/draw/WorldLayers.h"

#include "engine/app/Application.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Ground.h"
#include "engine/draw/Surface.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <list>

using namespace Engine;

namespace {

// A square view of 100 × 100 world units.
struct WorldLayersTest : Surface {
    void SetUp() override {
        Surface::SetUp();
        Screen::SetPixels({100, 100});
        World.Tag = "MainCamera";
        World.LocalPosition = {50, 50, 0};
        // The size is half the height: from (50, 50) the camera sees 0 to 100, one unit per pixel.
        World.Add<Camera>().OrthographicSize = 50;
    }
    void TearDown() override {
        World.Destroy();
        // The screen size is shared, so later tests need it back.
        Screen::SetPixels({540, 960});
    }
    // A column of the picture, from x on, in one colour.
    void AddColumn(WorldLayer layer, float x, Color color) {
        Ground& column = Columns.emplace_back();
        column.Fill(std::vector<Float2>{{x, 0}, {100, 0}, {100, 100}, {x, 100}}, std::vector{color});
        WorldLayers::Add(*Owner, layer, [&](const Camera& camera) { column.Draw(camera.ViewProjection()); });
    }
    void AddCanvas(int layer, float x, Color color) {
        Object& object = World.AddChild("Canvas");
        Canvas& canvas = object.Add<Canvas>();
        canvas.InWorld = true;
        canvas.Layer = layer;
        // The position is the middle of the rectangle: with x = 80 it stands at 130 and covers 80
        // to 180.
        object.SetWorldPosition({x + 50, 50, 0});
        object.Rectangle->SetSize({100, 100});
        object.Add<Image>().Color = color;
    }

    Object& World = Object::Root().AddChild("World");
    std::unique_ptr<Tracked> Owner = std::make_unique<Tracked>();
    // The layers keep references to these, and a list doesn't move its elements when it grows.
    std::list<Ground> Columns;
};

TEST_F(WorldLayersTest, RiseFromTheGroundToTheCanvases) {
    AddCanvas(0, 80, {1, 1, 1, 1});
    AddColumn(WorldLayer::Sprites, 60, {1, 1, 0, 1});
    AddColumn(WorldLayer::Ground, 0, {1, 0, 0, 1});
    AddCanvas(-1, 40, {0, 0, 1, 1});
    AddColumn(WorldLayer::Blood, 20, {0, 1, 0, 1});
    Application::Draw();
    const Picture shown = Target->Read();
    EXPECT_EQ(shown.At(10, 50), Red);
    EXPECT_EQ(shown.At(30, 50), Green);
    EXPECT_EQ(shown.At(50, 50), Blue);
    EXPECT_EQ(shown.At(70, 50), 0xFF00FFFF);
    EXPECT_EQ(shown.At(90, 50), 0xFFFFFFFF);

    Owner.reset(); // takes its layers with it
    Application::Draw();
    EXPECT_EQ(Target->Read().At(10, 50), Black);
}

} // namespace
