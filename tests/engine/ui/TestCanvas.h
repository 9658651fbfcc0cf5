/*
 * Gives tests a screen, a canvas and a finger. The screen gets its size before the canvas
 * component is added; objects are then hung below the canvas, and touches go straight to the
 * EventSystem without a frame in between.
 */
#pragma once

#include "engine/app/Screen.h"
#include "engine/scene/Frames.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

namespace Engine {

// An empty canvas of 1080 × 1920 units; points are counted from its lower left corner.
struct TestCanvas : TestScene {
    Object& Top = TestScene::Top.AddChild("Canvas");
    TestCanvas() {
        Screen::SetPixels({1080, 1920});
        Top.Add<Canvas>();
    }

    static Object& Add(Object& parent, std::string name, Rect place) {
        Object& object = parent.AddChild(std::move(name));
        object.Add<Image>();
        RectTransform& rect = *object.Rectangle;
        // With anchors and pivot in one corner, position and size are just those of place: {150,
        // 150, 200, 200} covers 150 to 350 both ways.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = {0, 0};
        rect.AnchoredPosition = place.Min();
        rect.SizeDelta = place.Size();
        return object;
    }
    Object& Add(std::string name, Rect place) { return Add(Top, std::move(name), place); }

    static void Tap(Float2 at) {
        EventSystem::Press(0, at);
        EventSystem::Release(0, at);
    }
    static void Swipe(Float2 from, Float2 to, int steps = 4) {
        EventSystem::Press(0, from);
        // Starts at 1 because the press was already at the first point; the last step lands on the
        // second.
        for (int i = 1; i <= steps; i++)
            EventSystem::Move(0, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
        EventSystem::Release(0, to);
    }
};

} // namespace Engine
