#pragma once

#include "engine/core/Time.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneLoop.h"

namespace Engine {

// What the application does with the scene in one frame.
inline void RunFrames(int count = 1, float seconds = 1.0f / 32) {
    while (count-- > 0) {
        Time::Advance(seconds);
        SceneLoop::Begin();
        SceneLoop::Tweens();
        SceneLoop::Routines();
        SceneLoop::Late();
        SceneLoop::EndOfFrame();
    }
}

// An empty place in the scene that takes everything in it along.
struct TestScene {
    Object& Top = Object::Root().AddChild("Test");
    TestScene() { // long after the last test, or its first tap would be the second half of one in there
        for (int i = 0; i < 5; ++i) Time::Advance(Time::MaxDelta);
    }
    ~TestScene() {
        Top.Destroy();
        SceneLoop::EndOfFrame();
    }
};

} // namespace Engine
