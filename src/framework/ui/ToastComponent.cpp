/*
 * Shows toasts and the waiting sign on a layer made in OnCreate, which must run before the other
 * methods. A tween lifts each toast and destroys it at the end, while a routine takes the waiting
 * sign down. The list of toasts serves to refuse a text that is still on show.
 */
#include "framework/ui/ToastComponent.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Text.h"

namespace KorvaneFramework::Runtime {

void ToastComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    m_Layer = Engine::Assets::ResourceInstance("UIPrefab/ToastLayer", Owner());
    Waiting = m_Layer->Find("Waiting");
}

void ToastComponent::MakeText(const std::string& text) {
    // A finished toast destroys its object but leaves its entry, whose Ref is then null. Without
    // this, its text could not be shown again.
    std::erase_if(m_ToastDataList, [](const ToastData& toast) { return !toast.GameObject; });
    for (const ToastData& toast : m_ToastDataList)
        if (toast.Value == text) return;

    Engine::Object& toast = *Engine::Assets::ResourceInstance("UIPrefab/Toast", *m_Layer);
    toast.Find<Engine::Text>("Label")->Content = text;
    m_ToastDataList.push_back({text, &toast});
    Engine::RectTransform& rect = *toast.Rectangle;
    TweenField(rect, &Engine::RectTransform::AnchoredPosition, rect.AnchoredPosition + Engine::Float2{0, 300}, 1)
        .SetClock(Engine::TweenClock::Real)
        .OnComplete([&toast] { toast.Destroy(); });
}

void ToastComponent::StartWaiting(float time) {
    const auto wait = [=, this]() -> Engine::Routine {
        Waiting->SetActive(true);
        co_await Engine::RealSeconds(time);
        Waiting->SetActive(false);
    };
    WaitingCoroutine = Start(wait);
}

void ToastComponent::StopWaiting() {
    WaitingCoroutine.Stop();
    // A stopped routine doesn't reach its own SetActive(false).
    Waiting->SetActive(false);
}

} // namespace KorvaneFramework::Runtime
