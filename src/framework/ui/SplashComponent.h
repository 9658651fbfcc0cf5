#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"

namespace KorvaneFramework::Runtime {

// Covers the screen while the game starts: until its animation is over and the game has something to show.
class SplashComponent : public KorvaneFrameworkComponent {
public:
    void HideSplash();                                                             // as soon as the animation allows
    void AddHideEvent(const Engine::Tracked* owner, std::function<void()> action); // at once when it is hidden already
    bool IsHide() const { return m_IsHide; }

    // Takes away what a web page shows while the game loads. It bears the maker's name, so no animation has to show
    // that again.
    static inline std::function<void()> UncoverPage;

protected:
    void OnCreate() override;

private:
    void AnimationComplete();
    void ReallyHide();

    Engine::Ref<Engine::Object> m_Canvas;
    Engine::Signal<> m_OnHide;
    bool m_IsAnimationComplete = false, m_IsCallHide = false, m_IsHide = false;
};
REFLECT_DERIVED(SplashComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
