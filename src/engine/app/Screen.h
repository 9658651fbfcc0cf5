#pragma once

#include "engine/core/Math.h"

namespace Engine {

// The window as the game sees it. Canvas units are pixels scaled so that the canvas is never smaller than
// 1080 × 1920: 1440 × 1920 at 3:4, 1080 × 2400 at 9:20.
struct Screen {
    static Int2 Pixels();
    static Float2 CanvasSize();
    static float Tallness(); // 1 up to 9:16, 1.25 at 9:20
    static float PixelsPerUnit();
    static float SafeAreaTop(); // canvas units hidden by a notch; 0 unless set
    static void SetPixels(Int2 pixels);
    static void SetSafeAreaTop(float units);
};

} // namespace Engine
