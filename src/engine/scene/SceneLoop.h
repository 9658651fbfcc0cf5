#pragma once

namespace Engine {

class Component;
class Object;

// Steps every scene object through one frame. The application calls these in this order.
class SceneLoop {
public:
    static void Begin(); // OnStart of what is new, fixed steps, OnUpdate
    static void Tweens();
    static void Routines();
    static void Late();       // OnLateUpdate
    static void EndOfFrame(); // routines that wait for it, then frees what was destroyed
    static void Pause(bool paused);
    static void Focus(bool focused);

private:
    friend class Component;
    friend class Object;
    static void Enter(Object& tree); // all creation hooks, then the enable hooks
    static void Enter(Component& component);
    static void Refresh(Object& tree); // enable and disable hooks, now that something above may have changed
    static void Refresh(Component& component);
    static void Create(Component& component);
    static void FreeFrom(Object& owner); // at the end of the frame, its destroyed children and components
    static void Bury(Object& tree);
    static void Bury(Component& component);
};

} // namespace Engine
