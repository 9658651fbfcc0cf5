#pragma once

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
    // is deactivated.
    RoutineHandle Start(Routine routine);
    void StopRoutines();

    template <class T> T* Get() const { return m_Owner->Get<T>(); }

protected:
    // In the order in which they come. Overriders call the base first.
    virtual void OnCreate() {}      // inside the call that makes the component; fields from a template are set already
    virtual void OnEnable() {}      // each time it becomes active
    virtual void OnStart() {}       // once, before its first frame
    virtual void OnFixedUpdate() {} // every Time::FixedStep of game time
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnPause(bool) {} // the application went to the background or came back
    virtual void OnFocus(bool) {}

private:
    friend class Object;
    friend class SceneLoop;
    Object* m_Owner = nullptr;
    bool m_Enabled = true;
    bool m_Created = false, m_Active = false, m_Started = false;
};

template <class T> T* Object::Get() const {
    for (const auto& component : m_Components)
        if (T* found = dynamic_cast<T*>(component.get()); found && !found->IsGone()) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAll() const {
    std::vector<T*> all;
    for (const auto& component : m_Components)
        if (T* found = dynamic_cast<T*>(component.get()); found && !found->IsGone()) all.push_back(found);
    return all;
}

template <class T> T& Object::GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
}

template <class T> T* Object::GetInChildren(bool includeInactive) const {
    if (!includeInactive && !m_Active) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const auto& child : m_Children)
        if (T* found = child->IsGone() ? nullptr : child->GetInChildren<T>(includeInactive)) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAllInChildren(bool includeInactive) const {
    if (!includeInactive && !m_Active) return {};
    std::vector<T*> all = GetAll<T>();
    for (const auto& child : m_Children) {
        if (child->IsGone()) continue;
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
