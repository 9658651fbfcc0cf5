/*
 * Draws sprites into the black 100 × 100 target of Surface and compares the pixels read back with
 * known colours or with an earlier picture. The two-page atlas gives each texel its own colour, so
 * a single pixel tells which page, half and direction a sprite took. The second test takes the
 * instanced picture as the measure for drawing without instances, and the last one checks the
 * sorting alone.
 */
#include "engine/draw/SpriteBatch.h"

#include "engine/core/Random.h"
#include "engine/draw/Surface.h"

using namespace Engine;

namespace {

// Two pages of 2 × 1 pixels: red, green and blue, black.
std::shared_ptr<Texture> TwoPages() {
    auto atlas = std::make_shared<Texture>(Int2{2, 1}, 2, TextureFilter::Point);
    atlas->SetPixels(0, {0, 0, 2, 1}, std::vector{Red, Green});
    atlas->SetPixels(1, {0, 0, 2, 1}, std::vector{Blue, Black});
    return atlas;
}

Float4x4 At(float x, float y, float size) { return Float4x4::Trs({x, y, y * 0.1f}, {}, {size, size, 0}); }

using SpriteBatchTest = Surface;

// A sprite spreads evenly to both sides of its point and upwards from it: at (20, 10) with size 20
// it fills 10 to 30 both ways, so (11, 9) stays black. The horizontal offset also picks the page:
// 0 to 1 is the first, 1 to 2 the second.
TEST_F(SpriteBatchTest, StandsOnItsPointAndShowsItsPartOfThePage) {
    SpriteBatch batch;
    const SpriteInstance sprites[] = {
        {At(20, 10, 20), {1, 1, 0, 0}},                              // red, green
        {At(60, 10, 20), {-1, 1, 1, 0}},                             // mirrored
        {At(20, 50, 20), {1, 1, 1, 0}},                              // the second page
        {At(60, 50, 20), {0.5f, 1, 0, 0}, {1, 1, 1, 1}, 1},          // flashes
        {At(60, 50, 10), {0.5f, 1, 0.5f, 0}, {0.5f, 0.5f, 0.5f, 1}}, // later ones lie above
    };
    batch.Draw(sprites, TwoPages(), View);
    const Picture shown = Target->Read();
    EXPECT_EQ(shown.At(11, 11), Red);
    EXPECT_EQ(shown.At(28, 28), Green);
    EXPECT_EQ(shown.At(11, 9), Black);
    EXPECT_EQ(shown.At(51, 11), Green);
    EXPECT_EQ(shown.At(68, 11), Red);
    EXPECT_EQ(shown.At(12, 52), Blue);
    EXPECT_EQ(shown.At(60, 65), 0xFFFFFFFF);
    // Green at half strength is 127.5, so either rounding passes.
    EXPECT_NEAR(shown.At(60, 55) >> 8 & 0xFF, 128, 1);
}

TEST_F(SpriteBatchTest, DrawsTheSameWithoutInstances) {
    Random random(7);
    std::vector<SpriteInstance> sprites(2045);
    for (SpriteInstance& sprite : sprites)
        sprite = {At(random.Float(0, 100), random.Float(0, 100), random.Float(2, 20)),
                  {random.Coin() ? 0.5f : -0.5f, 1, 0.5f + static_cast<float>(random.Int(0, 2)), 0},
                  {random.Float(), random.Float(), random.Float(), random.Float()},
                  random.Float()};
    const auto atlas = TwoPages();
    SpriteBatch batch;
    batch.Draw(sprites, atlas, View);
    EXPECT_EQ(batch.Calls(), 3); // 1022, 1022 and 1
    const Picture instanced = Target->Read();

    // Starts from black again, or the sprites would be drawn over the first picture.
    Device::Clear({100, 100}, {0, 0, 0, 1});
    batch.Draw(sprites, atlas, View, false);
    EXPECT_EQ(batch.Calls(), 2045);
    EXPECT_EQ(Target->Read().Pixels, instanced.Pixels);

    Device::Clear({100, 100}, {0, 0, 0, 1});
    batch.Draw(sprites, atlas, View); // and back again
    EXPECT_EQ(Target->Read().Pixels, instanced.Pixels);
}

TEST(SpriteOrder, RunsFromBackToFrontAndIsAlwaysTheSame) {
    std::vector<SpriteInstance> sprites;
    // White carries each sprite's place in the input. Equal depths must keep that order, and -0.0
    // counts as equal to 0.0: 3, 4, 8.
    for (const float z : {0.5f, -5.0f, 2.0f, 0.0f, -0.0f, 0.5f, -0.1f, 4.9f, 0.0f})
        sprites.push_back({.White = static_cast<float>(sprites.size()), .Z = z});
    SortBackToFront(sprites);
    std::vector<float> order;
    for (const SpriteInstance& sprite : sprites) order.push_back(sprite.White);
    EXPECT_EQ(order, (std::vector<float>{7, 2, 0, 5, 3, 4, 8, 6, 1}));
}

} // namespace
