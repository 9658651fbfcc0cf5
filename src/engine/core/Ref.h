#pragma once

#include <functional>
#include <memory>
#include <utility>

namespace Engine {

// Base of everything that others may remember longer than it lives: scene objects, components, services.
class Tracked {
public:
    Tracked() : m_Alive(std::make_shared<bool>(true)) {}
    Tracked(const Tracked&) : Tracked() {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked() { *m_Alive = false; }

    bool IsGone() const { return !*m_Alive; }

protected:
    // References read as empty from now on, though the memory lives until the end of the frame.
    void MarkGone() { *m_Alive = false; }

private:
    template <class T> friend class Ref;
    std::shared_ptr<bool> m_Alive;
};

// A reference that turns empty when its target is destroyed. Main thread only.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Target(target) {
        if (target) m_Alive = static_cast<const Tracked*>(target)->m_Alive;
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return m_Alive && *m_Alive ? m_Target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

private:
    T* m_Target = nullptr;
    std::shared_ptr<const bool> m_Alive;
};

// A callback that does nothing once its owner is gone. Whatever answers later is wrapped in this.
template <class Callback> auto Bind(const Tracked* owner, Callback callback) {
    return [owner = Ref<const Tracked>(owner), callback = std::move(callback)]<class... Args>(Args&&... args) mutable {
        if (owner) callback(std::forward<Args>(args)...);
    };
}

} // namespace Engine
