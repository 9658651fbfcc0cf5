#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace Engine {

// Behaviour of one scene object. An error in one hook ends that hook only.
class Component : public Tracked {
public:
    Object& Owner() const { return *m_Owner; }
    bool IsEnabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    bool IsRunning() const { return m_Enabled && m_Owner->IsActiveInHierarchy(); }
    void Destroy(); // the component alone, at the end of the frame

    // Runs the routine's first step now and the rest in later frames; it ends with this component, and when its object
    // is deactivated. A lambda that returns a Routine may capture what it likes: it is kept until the routine ends.
    RoutineHandle Start(Routine routine) { return Routines::Start(*this, std::move(routine)); }
    template <class Body>
    requires std::is_invocable_r_v<Routine, Body&> RoutineHandle Start(Body body) {
        const auto kept = std::make_shared<Body>(std::move(body));
        return Routines::Start(*this, (*kept)(), kept);
    }
    void StopRoutines() { Routines::StopAll(*this); }

    template <class T> T* Get() const { return m_Owner->Get<T>(); }

protected:
    Component() = default;

    // In the order in which they come; parents before their children. Overriders call the base first.
    virtual void OnCreate() {}      // once the whole tree it came with is there; fields from a template are set already
    virtual void OnEnable() {}      // each time it becomes active
    virtual void OnStart() {}       // once, before its first frame
    virtual void OnFixedUpdate() {} // every Time::FixedStep of game time
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}   // at the end of the frame; references to its tree are empty by then
    virtual void OnPause(bool) {} // the application went to the background or came back
    virtual void OnFocus(bool) {}

private:
    friend class Object;
    friend class SceneLoop;
    friend struct Routines;
    Object* m_Owner = nullptr;
    int m_Running = -1; // its place among those that run
    bool m_Enabled = true;
    bool m_Created = false, m_Started = false;
    bool m_HasRoutines = false;
};
REFLECT(Component)

template <class T> T* Object::Get() const {
    for (Component* component : Components())
        if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
}

template <class T> T& Object::Add() {
    auto component = std::make_unique<T>();
    T& added = *component;
    Add(std::unique_ptr<Component>(std::move(component)));
    return added;
}

template <class T> T& Object::GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
}

template <class T> std::vector<T*> Object::GetAll() const {
    std::vector<T*> all;
    for (Component* component : Components())
        if (T* found = dynamic_cast<T*>(component)) all.push_back(found);
    return all;
}

template <class T> T* Object::GetInChildren(bool includeInactive) const {
    if (!includeInactive && !m_Active) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Object* child : Children())
        if (T* found = child->GetInChildren<T>(includeInactive)) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAllInChildren(bool includeInactive) const {
    if (!includeInactive && !m_Active) return {};
    std::vector<T*> all = GetAll<T>();
    for (const Object* child : Children()) {
        const auto below = child->GetAllInChildren<T>(includeInactive);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T> T* Object::GetInParents() const {
    for (const Object* object = this; object; object = object->m_Parent)
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

template <class T> T* Object::Find(std::string_view path) const {
    Object* found = Find(path);
    return found ? found->Get<T>() : nullptr;
}

template <class T> T* FindInScene() { return Object::Root().GetInChildren<T>(); }

} // namespace Engine
