/*
 * Hides the splash once two things have happened, in either order: the animation is over and
 * HideSplash has been called. Each sets its own flag, and whichever comes second calls ReallyHide.
 * That destroys the canvas, if there is one, uncovers the page and tells the listeners.
 */
#include "framework/ui/SplashComponent.h"

#include "engine/assets/Assets.h"
#include "engine/scene/StateAnimator.h"
#include "framework/build/BuildConfiguration.h"

namespace KorvaneFramework::Runtime {

void SplashComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    const bool announces = BuildConfiguration::Instance().ShowHealthAnnouncement;
    // The page's own cover serves as the splash here: no canvas is made, and ReallyHide removes
    // the cover.
    if (UncoverPage && !announces) return AnimationComplete();
    // ReallyHide calls UncoverPage again later, so it must bear a second call.
    if (UncoverPage) UncoverPage();
    m_Canvas = Engine::Assets::ResourceInstance("UIPrefab/Splash", Owner());
    auto& animator = *m_Canvas->Get<Engine::StateAnimator>();
    animator.Finished.Add(this, [this](const std::string&) { AnimationComplete(); });
    animator.Play(announces ? "Splash" : "SplashWithoutAnnouncement");
}

void SplashComponent::AnimationComplete() {
    m_IsAnimationComplete = true;
    if (m_IsCallHide) ReallyHide();
}

void SplashComponent::HideSplash() {
    m_IsCallHide = true;
    if (m_IsAnimationComplete) ReallyHide();
}

void SplashComponent::ReallyHide() {
    if (m_IsHide) return;
    // Set before the listeners run, so that one of them calling AddHideEvent gets its action run
    // at once.
    m_IsHide = true;
    if (m_Canvas) m_Canvas->Destroy();
    if (UncoverPage) UncoverPage();
    m_OnHide.Raise();
}

void SplashComponent::AddHideEvent(const Engine::Tracked* owner, std::function<void()> action) {
    if (m_IsHide) return action();
    m_OnHide.Add(owner, std::move(action));
}

} // namespace KorvaneFramework::Runtime
