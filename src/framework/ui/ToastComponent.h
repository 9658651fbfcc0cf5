#pragma once

#include "framework/core/KorvaneFrameworkComponent.h"

#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

// Short messages that float up and are gone, and a sign that something takes its time. Above everything else.
class ToastComponent : public KorvaneFrameworkComponent {
public:
    void MakeText(const std::string& text); // not while the same text is still there

    // Real seconds, also while the game is paused. Nothing can be touched meanwhile.
    void StartWaiting(float time);
    void StopWaiting();

    Engine::Object& Layer() const { return *m_Layer; }

protected:
    void OnCreate() override;

private:
    struct ToastData {
        std::string Value;
        Engine::Ref<Engine::Object> GameObject;
    };
    std::vector<ToastData> m_ToastDataList;
    Engine::Ref<Engine::Object> m_Layer, Waiting;
    Engine::RoutineHandle WaitingCoroutine;
};
REFLECT_DERIVED(ToastComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
