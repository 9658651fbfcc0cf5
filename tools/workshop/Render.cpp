/*
 * Draws SVG elements into pictures and offers the few operations on pixels that the rest needs.
 * Render draws at twice the size and averages each block with Mean. DrawStanding calls it twice,
 * first for a coarse sketch to find the bounds and then for the real picture, and trims the result
 * with Visible and Crop. SVG counts downwards but pictures keep row 0 at the bottom; Render turns
 * them over, and everything after it counts upwards.
 */
#include "workshop/Render.h"

#include <SDL2/SDL_image.h>
#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>
#include <stdexcept>

namespace Workshop {
namespace {

constexpr int Samples = 2; // the renderer's own edges are a little rough, so it draws larger and we average

// The mean of a block, colours weighted by their alpha so that clear pixels don't darken an edge.
uint32_t Mean(const SDL_Surface& surface, int left, int top) {
    // One opaque red pixel among three clear ones gives full red with alpha 64: the colour is
    // divided by the summed alpha of 255, the alpha by the four pixels. Adding half the divisor
    // rounds to the nearest.
    uint32_t red = 0, green = 0, blue = 0, alpha = 0;
    for (int y = top; y < std::min(top + Samples, surface.h); y++) {
        const auto* row =
            reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
        for (int x = left; x < std::min(left + Samples, surface.w); x++) {
            const uint32_t pixel = row[x], a = pixel >> 24;
            red += (pixel & 255) * a;
            green += (pixel >> 8 & 255) * a;
            blue += (pixel >> 16 & 255) * a;
            alpha += a;
        }
    }
    if (alpha == 0) return 0;
    const uint32_t half = alpha / 2;
    return (red + half) / alpha | (green + half) / alpha << 8 | (blue + half) / alpha << 16 |
           (alpha + Samples * Samples / 2) / (Samples * Samples) << 24;
}

// Blends two colours that aren't multiplied by their alpha. What lies below counts only as far as
// the upper one lets it through, and dividing by the joint alpha restores the plain colour. If
// both are clear there is nothing to divide by, hence the early 0.
uint32_t Over(uint32_t below, uint32_t above) {
    const uint32_t a = above >> 24;
    if (a == 255) return above;
    const uint32_t rest = (below >> 24) * (255 - a) / 255, alpha = a + rest;
    if (alpha == 0) return 0;
    uint32_t result = alpha << 24;
    for (int shift = 0; shift < 24; shift += 8)
        result |= ((above >> shift & 255) * a + (below >> shift & 255) * rest) / alpha << shift;
    return result;
}

} // namespace

Picture Render(const std::string& elements, View view, float pixelsPerUnit) {
    // Part of a pixel counts as a whole one, but the 0.01 forgives rounding errors: 100.004 stays
    // 100, while 100.5 becomes 101.
    Picture picture({static_cast<int>(std::ceil(view.Width * pixelsPerUnit - 0.01f)),
                     static_cast<int>(std::ceil(view.Height * pixelsPerUnit - 0.01f))});
    std::ostringstream svg;
    svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << picture.Size.X * Samples << "\" height=\""
        << picture.Size.Y * Samples << "\"><g transform=\"scale(" << pixelsPerUnit * Samples << ") translate("
        << -view.X << " " << -view.Y << ")\" stroke-linejoin=\"round\" stroke-linecap=\"round\">" << elements
        << "</g></svg>";
    // The stream reads straight from this string without copying it, so the string must outlive
    // the loading.
    const std::string text = svg.str();
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
        SDL_RWFromConstMem(text.data(), static_cast<int>(text.size())), SDL_RWclose);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(IMG_LoadSVG_RW(source.get()),
                                                                           SDL_FreeSurface);
    if (!surface) throw std::runtime_error(std::string("can't draw: ") + SDL_GetError());
    for (int y = 0; y < picture.Size.Y; y++)
        for (int x = 0; x < picture.Size.X; x++)
            picture.At(x, picture.Size.Y - 1 - y) = Mean(*surface, x * Samples, y * Samples);
    return picture;
}

Picture DrawStanding(const std::string& elements, Engine::Float2 size, float pixelsPerUnit, float below) {
    // Most of the frame is empty. A rough sketch shows how much of it is worth drawing.
    const float coarse = pixelsPerUnit / 8;
    const Picture sketch = Render(elements, {-size.X / 2, -size.Y, size.X, size.Y + below}, coarse);
    const Area rough = Visible(sketch);
    // Measures from the feet to the farther side, in units. Both sides get this reach, which keeps
    // the feet in the middle.
    const float reach = std::max(size.X / 2 - static_cast<float>(rough.X) / coarse,
                                 static_cast<float>(rough.X + rough.Width) / coarse - size.X / 2);
    // One sketch pixel is added for edges too thin to show in the sketch. Rounding up to whole
    // pixels makes the width even.
    const float half = std::ceil((reach + 1 / coarse) * pixelsPerUnit) / pixelsPerUnit; // 0 lies between two pixels
    // Rows count from the lower edge, which lies below the feet, so that depth is taken off again.
    // With coarse 0.25 and below 6, a sketch visible up to row 20 gives 21 / 0.25 - 6 = 78 units.
    const float top = static_cast<float>(rough.Y + rough.Height + 1) / coarse - below;

    const Picture picture = Render(elements, {-half, -top, half * 2, top + below}, pixelsPerUnit);
    const Area area = Visible(picture);
    const int middle = picture.Size.X / 2;
    // In a picture 100 wide, visible from column 30 up to 75, the sides need 20 and 25, so 25 are
    // kept on both. The 1 here and in the height keep an empty drawing from becoming a picture
    // without pixels.
    const int side = std::max({1, middle - area.X, area.X + area.Width - middle});
    return Crop(picture, {middle - side, 0, side * 2, std::max(1, area.Y + area.Height)});
}

// Alpha 1 still counts as clear, so a trace of an edge doesn't widen the bounds. Right and top lie
// one past the last visible pixel; if nothing is visible they stay 0 and an empty area is
// returned.
Area Visible(const Picture& picture) {
    int left = picture.Size.X, right = 0, bottom = picture.Size.Y, top = 0;
    for (int y = 0; y < picture.Size.Y; y++)
        for (int x = 0; x < picture.Size.X; x++)
            if (picture.At(x, y) >> 24 > 1) {
                left = std::min(left, x), right = std::max(right, x + 1);
                bottom = std::min(bottom, y), top = y + 1;
            }
    return right > left ? Area{left, bottom, right - left, top - bottom} : Area{};
}

// Copies without clipping, so the area has to lie within the picture.
Picture Crop(const Picture& picture, Area area) {
    Picture result({area.Width, area.Height});
    for (int y = 0; y < area.Height; y++)
        for (int x = 0; x < area.Width; x++) result.At(x, y) = picture.At(area.X + x, area.Y + y);
    return result;
}

// Parts that stick out are clipped: at X = -3 copying starts with column 3, which lands on column
// 0.
void Paste(Picture& onto, const Picture& picture, Int2 at) {
    for (int y = std::max(0, -at.Y); y < std::min(picture.Size.Y, onto.Size.Y - at.Y); y++)
        for (int x = std::max(0, -at.X); x < std::min(picture.Size.X, onto.Size.X - at.X); x++) {
            uint32_t& pixel = onto.At(at.X + x, at.Y + y);
            pixel = Over(pixel, picture.At(x, y));
        }
}

} // namespace Workshop
