/*
 * Keeps the list of active components and calls their hooks, frame by frame. Refresh decides
 * whether a component belongs in the list, and puts it in or takes it out together with its
 * OnEnable or OnDisable; the step methods then go through that list. Destroyed things stay
 * allocated during the frame: FreeFrom notes their owners, and EndOfFrame runs the last hooks and
 * then frees them. Component::m_Running holds a component's index in the list, or a negative
 * number when it isn't in it, so the two must change together.
 */
#include "engine/scene/SceneLoop.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Component.h"
#include "engine/scene/Tween.h"

#include <cxxabi.h>
#include <vector>

namespace Engine {
namespace {

// What runs, in the order in which it became active. Whoever stops leaves a hole until the next frame, so that hooks
// may switch anything on and off while the list is gone through.
std::vector<Component*>& Running() {
    static auto& running = *new std::vector<Component*>;
    return running;
}

std::vector<Object*> s_LosesSome; // objects with destroyed children or components
double s_FixedTime = 0;
int s_LastId = 0;

std::string Describe(const Component& component, const char* hook) {
    char* name = abi::__cxa_demangle(typeid(component).name(), nullptr, nullptr, nullptr);
    const std::string text = std::string(name) + "." + hook + " of " + component.Owner().Path();
    std::free(name);
    return text;
}

template <class... Args>
void Call(Component& component, const char* name, void (Component::*hook)(Args...), Args... args) {
    // The description is built only once a hook has thrown, so calls that succeed don't pay for
    // the string.
    try {
        (component.*hook)(args...);
    } catch (...) {
        Guard(Describe(component, name), [] { throw; });
    }
}

// Those that become active meanwhile wait for the next frame.
template <class Action> void EachStarted(bool Component::*started, Action action) {
    // The size is read once, which leaves out what hooks add, but Running() is asked again for
    // each index because an added component can move the vector's storage.
    const std::size_t count = Running().size();
    for (std::size_t i = 0; i < count; ++i)
        if (Component* component = Running()[i]; component && component->*started) action(*component);
}

// Gives components new indices, so it may only run while nobody goes through the list.
void CloseHoles(int Component::*place) {
    std::erase(Running(), nullptr);
    for (std::size_t i = 0; i < Running().size(); ++i) Running()[i]->*place = static_cast<int>(i);
}

// Puts an object's components before those of its children. Callers go through this copy, so hooks
// can change the tree meanwhile.
void Collect(const Object& tree, std::vector<Component*>& components) {
    for (Component* component : tree.Components()) components.push_back(component);
    for (const Object* child : tree.Children()) Collect(*child, components);
}

} // namespace

void SceneLoop::Begin() {
    CloseHoles(&Component::m_Running);
    for (std::size_t i = 0; i < Running().size(); ++i) { // and what the hooks add
        Component* component = Running()[i];
        if (!component || component->m_Started) continue;
        component->m_Started = true;
        Call(*component, "OnStart", &Component::OnStart);
    }
    // The remainder is kept for the next frame: with a step of 0.02, 0.05 seconds make two rounds
    // and leave 0.01.
    for (s_FixedTime += Time::Delta(); s_FixedTime >= Time::FixedStep; s_FixedTime -= Time::FixedStep)
        EachStarted(&Component::m_Started,
                    [](Component& component) { Call(component, "OnFixedUpdate", &Component::OnFixedUpdate); });
    EachStarted(&Component::m_Started, [](Component& component) { Call(component, "OnUpdate", &Component::OnUpdate); });
}

void SceneLoop::Tweens() { AdvanceTweens(Time::Delta(), Time::RealDelta()); }
void SceneLoop::Routines() { Engine::Routines::Step(Wait::Point::Update); }

void SceneLoop::Late() {
    EachStarted(&Component::m_Started,
                [](Component& component) { Call(component, "OnLateUpdate", &Component::OnLateUpdate); });
}

void SceneLoop::Pause(bool paused) {
    EachStarted(&Component::m_Started,
                [=](Component& component) { Call(component, "OnPause", &Component::OnPause, paused); });
}

void SceneLoop::Focus(bool focused) {
    EachStarted(&Component::m_Started,
                [=](Component& component) { Call(component, "OnFocus", &Component::OnFocus, focused); });
}

void SceneLoop::EndOfFrame() {
    Engine::Routines::Step(Wait::Point::EndOfFrame);

    // All hooks before anything is freed: they may look at each other, and destroy more.
    for (std::size_t i = 0; i < s_LosesSome.size(); ++i) {
        Object& owner = *s_LosesSome[i];
        // Cleared before the hooks run: if one of them destroys more of this owner, FreeFrom
        // appends it again and the loop comes back to it.
        owner.m_LosesSome = false;
        for (std::size_t c = 0; c < owner.m_Components.size(); ++c)
            if (owner.m_Components[c]->IsGone()) Bury(*owner.m_Components[c]);
        for (std::size_t c = 0; c < owner.m_Children.size(); ++c)
            if (owner.m_Children[c]->IsGone()) Bury(*owner.m_Children[c]);
    }

    // An owner may be destroyed itself, so nothing goes before all of them have been looked through.
    std::vector<std::unique_ptr<Component>> components;
    std::vector<std::unique_ptr<Object>> objects;
    const auto takeGone = [](auto& from, auto& to) {
        for (auto& one : from)
            if (one->IsGone()) to.push_back(std::move(one));
        std::erase(from, nullptr);
    };
    for (Object* owner : std::exchange(s_LosesSome, {})) {
        takeGone(owner->m_Components, components);
        takeGone(owner->m_Children, objects);
    }
}

void SceneLoop::Enter(Object& tree) {
    // The whole tree gets its ids and flags, level by level, before the first hook runs. The list
    // grows while it is gone through.
    std::vector<Object*> objects{&tree};
    for (std::size_t i = 0; i < objects.size(); ++i) {
        Object& object = *objects[i];
        object.m_InScene = true;
        object.m_Id = ++s_LastId;
        // Something may already be destroyed when its tree joins the scene; noting the owner now
        // lets EndOfFrame free it.
        for (const auto& component : object.m_Components)
            if (component->IsGone()) FreeFrom(object);
        for (const auto& child : object.m_Children) {
            if (child->IsGone()) FreeFrom(object);
            objects.push_back(child.get());
        }
    }
    std::vector<Component*> components;
    Collect(tree, components);
    for (Component* component : components) Create(*component);
    for (Component* component : components) Refresh(*component);
}

void SceneLoop::Enter(Component& component) {
    Create(component);
    Refresh(component);
}

void SceneLoop::Create(Component& component) {
    if (component.m_Created || component.IsGone()) return;
    component.m_Created = true;
    Call(component, "OnCreate", &Component::OnCreate);
}

void SceneLoop::Refresh(Object& tree) {
    std::vector<Component*> components;
    Collect(tree, components);
    for (Component* component : components) Refresh(*component);
}

void SceneLoop::Refresh(Component& component) {
    const bool active = !component.IsGone() && component.Owner().IsActiveInHierarchy();
    // Goes by the object and not by m_Enabled: a component that is merely disabled keeps its
    // routines.
    if (!active) Engine::Routines::StopAll(component);
    const bool runs = active && component.m_Enabled && component.m_Created;
    if (runs == (component.m_Running >= 0)) return;
    if (runs) {
        // The place is taken before the hook, so that a Refresh from inside OnEnable sees the
        // component as running and doesn't enable it twice.
        component.m_Running = static_cast<int>(Running().size());
        Running().push_back(&component);
        Call(component, "OnEnable", &Component::OnEnable);
    } else {
        // Only emptied: erasing would shift the others away from the indices in their m_Running.
        Running()[component.m_Running] = nullptr;
        component.m_Running = -1;
        Call(component, "OnDisable", &Component::OnDisable);
    }
}

void SceneLoop::FreeFrom(Object& owner) {
    if (!std::exchange(owner.m_LosesSome, true)) s_LosesSome.push_back(&owner);
}

void SceneLoop::Bury(Object& tree) {
    for (std::size_t i = 0; i < tree.m_Components.size(); ++i) Bury(*tree.m_Components[i]);
    for (std::size_t i = 0; i < tree.m_Children.size(); ++i) Bury(*tree.m_Children[i]);
}

void SceneLoop::Bury(Component& component) {
    Refresh(component); // a disable hook may have switched it on again
    // A component that never had its OnCreate gets no OnDestroy, and a second Bury doesn't repeat
    // it. With the flag cleared, Refresh can't enable the component again either.
    if (!std::exchange(component.m_Created, false)) return;
    Call(component, "OnDestroy", &Component::OnDestroy);
}

} // namespace Engine
