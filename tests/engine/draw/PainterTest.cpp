/*
 * Hands quads to a Painter between Begin and End, then reads the target and looks at single
 * pixels. Drawing is put off so that quads can share calls, so the picture is complete only after
 * End. Texture, mask and material values belong to the moment of the Draw call and must not spread
 * to others.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Surface.h"

using namespace Engine;

namespace {

std::shared_ptr<Texture> Plain(uint32_t color) {
    auto texture = std::make_shared<Texture>(Int2{1, 1}, 1);
    texture->SetPixels(0, {0, 0, 1, 1}, std::vector{color});
    return texture;
}

struct PainterTest : Surface {
    void SetUp() override {
        Surface::SetUp();
        Paint.Begin(View, Target->Size());
    }
    // The corners go round from the lower left, as Square needs them for its two triangles, 0 1 2
    // and 0 2 3.
    std::array<Vertex, 4> Quad(Rect r, uint32_t color) {
        const Float2 a = r.Min(), b = r.Max();
        return {{{{a.X, a.Y, 0}, {0, 0}, color},
                 {{b.X, a.Y, 0}, {1, 0}, color},
                 {{b.X, b.Y, 0}, {1, 1}, color},
                 {{a.X, b.Y, 0}, {0, 1}, color}}};
    }
    void Draw(Rect place, uint32_t color, const std::shared_ptr<Texture>& texture = nullptr,
              const Material* material = nullptr) {
        Paint.Draw(Quad(place, color), Square, texture, material);
    }
    void Mask(Rect place) { Paint.PushMask(Quad(place, Red), Square, nullptr); }
    void End() {
        Paint.End();
        Shown = Target->Read();
    }

    static constexpr uint16_t Square[] = {0, 1, 2, 0, 2, 3};
    Painter Paint;
    Picture Shown;
};

TEST_F(PainterTest, WhatIsDrawnLaterLiesAboveThoughCallsAreShared) {
    const auto red = Plain(Red), green = Plain(Green);
    Draw({0, 0, 50, 50}, 0xFFFFFFFF, red);
    Draw({60, 60, 20, 20}, 0xFFFFFFFF, green); // apart from everything
    Draw({0, 0, 10, 10}, Blue);                // joins the first call
    // Joins the earlier green call, which comes after the red one anyway, so it still lies above
    // the red picture.
    Draw({20, 0, 30, 30}, 0xFFFFFFFF, green);
    Draw({20, 0, 20, 20}, 0xFFFFFFFF, red); // above the green one, so it can't join the first
    End();
    // Five pictures in three calls: red with blue, the two green ones, and the last red one alone.
    EXPECT_EQ(Paint.Calls(), 3);
    EXPECT_EQ(Shown.At(5, 5), Blue);
    EXPECT_EQ(Shown.At(70, 70), Green);
    EXPECT_EQ(Shown.At(45, 25), Green);
    EXPECT_EQ(Shown.At(30, 10), Red);
}

TEST_F(PainterTest, MasksNestAndPicturesMayStayOutside) {
    Material outside;
    outside.Mask = Material::Stencil::Outside;
    Mask({10, 10, 60, 60});
    Mask({40, 40, 60, 60});
    // The masks cover 10 to 70 and 40 to 100 both ways, so red shows only where they overlap, from
    // 40 to 70. (30, 30) is in the first alone and stays black.
    Draw({0, 0, 100, 100}, Red);
    Paint.PopMask();
    Draw({0, 0, 100, 20}, Green);
    // Only the first mask counts again, so (80, 80) is outside although the mask just taken off
    // covered it.
    Draw({0, 80, 100, 20}, Blue, nullptr, &outside);
    Paint.PopMask();
    Draw({0, 0, 5, 5}, Blue, nullptr, &outside); // no mask left: drawn everywhere
    End();
    EXPECT_EQ(Shown.At(50, 50), Red);
    EXPECT_EQ(Shown.At(30, 30), Black);
    EXPECT_EQ(Shown.At(80, 80), Blue);
    EXPECT_EQ(Shown.At(15, 15), Green);
    EXPECT_EQ(Shown.At(80, 15), Black);
    EXPECT_EQ(Shown.At(2, 2), Blue);
}

TEST_F(PainterTest, HalfClearPicturesMixWithStraightAlpha) {
    Draw({0, 0, 100, 100}, 0xFFFFFFFF);
    Draw({0, 0, 100, 100}, 0x80FFFFFF, Plain(0x800000FF)); // a quarter of red over white
    End();
    const uint32_t mixed = Shown.At(50, 50);
    EXPECT_EQ(mixed & 0xFF, 255u);
    // Both alphas are 0x80 and multiply to about 0.25, so the second byte, green, drops to 255 *
    // 0.75, about 191, while red is full in both pictures.
    EXPECT_NEAR(mixed >> 8 & 0xFF, 191, 2);
}

TEST_F(PainterTest, MaterialValuesDoNotLeakIntoTheNextPicture) {
    Material hole{.Shader = "hole", .Values = {{"_Center", {50, 50, 0, 0}}, {"_Silder", {20, 0, 0, 0}}}};
    const Material noHole{.Shader = "hole"};
    Draw({0, 0, 100, 100}, Red, nullptr, &hole);
    // (80, 50) lies 30 from the centre, so it would turn black if the later 90 counted instead of
    // 20.
    hole.Values["_Silder"].X = 90; // the picture keeps the value it was drawn with
    Draw({0, 0, 55, 10}, Green, nullptr, &noHole);
    End();
    EXPECT_EQ(Shown.At(50, 50), Black);
    EXPECT_EQ(Shown.At(80, 50), Red);
    EXPECT_EQ(Shown.At(50, 5), Green);
}

} // namespace
