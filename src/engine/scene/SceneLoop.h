#pragma once

namespace Engine {

// Steps every scene object through one frame. The application calls these in this order.
class SceneLoop {
public:
    static void Begin();      // OnStart of what is new, fixed steps, OnUpdate
    static void Tweens();
    static void Routines();
    static void Late();       // OnLateUpdate
    static void EndOfFrame(); // routines that wait for it, then frees what was destroyed
    static void Pause(bool paused);
    static void Focus(bool focused);
};

} // namespace Engine
