/*
 * Keeps the window's pixel size and works out the canvas from it at each call, so a new size
 * counts at once.
 */
#include "engine/app/Screen.h"

namespace Engine {
namespace {

constexpr Float2 SmallestCanvas{1080, 1920};
Int2 s_Pixels{540, 960};
float s_SafeAreaTop = 0;

} // namespace

Int2 Screen::Pixels() { return s_Pixels; }
float Screen::PixelsPerUnit() {
    // The tighter side decides: 540 × 1200 pixels give min(0.5, 0.625) = 0.5, so the canvas is
    // 1080 × 2400.
    return std::min(static_cast<float>(s_Pixels.X) / SmallestCanvas.X,
                    static_cast<float>(s_Pixels.Y) / SmallestCanvas.Y);
}
Float2 Screen::CanvasSize() {
    return Float2{static_cast<float>(s_Pixels.X), static_cast<float>(s_Pixels.Y)} / PixelsPerUnit();
}
float Screen::Tallness() { return CanvasSize().Y / SmallestCanvas.Y; }
float Screen::SafeAreaTop() { return s_SafeAreaTop; }
// At least 1 pixel a side keeps the divisor in CanvasSize above 0.
void Screen::SetPixels(Int2 pixels) { s_Pixels = {std::max(pixels.X, 1), std::max(pixels.Y, 1)}; }
void Screen::SetSafeAreaTop(float units) { s_SafeAreaTop = std::max(units, 0.0f); }

} // namespace Engine
