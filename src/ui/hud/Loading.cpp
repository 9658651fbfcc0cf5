/*
 * Plays the curtain's closing and opening and runs the callers' actions at the end of each. Show
 * and Hide both go through Play, which queues the action and starts an animator state; the
 * Finished signal then leads to InvokeAnimationComplete, which empties the queue and switches the
 * canvas off if the curtain is open. CircleMask passes its Radius to the hole shader of the images
 * below it, while Loading's OnUpdate animates the figures and the label.
 */
#include "ui/hud/Loading.h"

#include "engine/core/Time.h"

#include "framework/utility/Coroutine.h"
#include "framework/utility/Random.h"
#include "tables/Words.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

Routine OpenWhenDrawn(float seconds, std::function<void()> open) {
    co_await Seconds(seconds);
    // The textures are waited for after the pause, so the given seconds are the least time before
    // opening, not the exact one.
    co_await Until(Texture::IsComplete);
    open();
}

} // namespace

void CircleMask::OnCreate() {
    for (Image* image : Owner().GetAllInChildren<Image>(true))
        if (image->Shader == "hole") m_Images.push_back(image);
}

void CircleMask::OnLateUpdate() {
    const Float2 middle = Owner().Rectangle->LocalRect().Size() / 2;
    for (const auto& image : m_Images) {
        image->OwnMaterial().Values["_Center"] = {middle.X, middle.Y, 0, 0};
        image->OwnMaterial().Values["_Silder"] = {Radius, 0, 0, 0};
    }
}

void Loading::OnCreate() {
    m_Animator = Get<StateAnimator>();
    m_Animator->Finished.Add(this, [this](const std::string&) { InvokeAnimationComplete(); });
    Get<Canvas>()->SetEnabled(false);
}

void Loading::OnDestroy() {
    // The flag is static and would outlive the curtain, leaving textures hidden if it was
    // destroyed while closed.
    Texture::IsHidden = false;
    Component::OnDestroy();
}

void Loading::Show(LoadingStageType stage, std::function<void()> complete) {
    m_IsInLoading = true;
    RandomAnimSprite();
    m_WalkTime = 0;
    Progress->Owner().Parent()->SetActive(false);
    Play("ReverseCircleMask", stage, std::move(complete));
}

void Loading::Hide(LoadingStageType stage, std::function<void()> complete) {
    m_IsInLoading = false;
    Play("CircleMask", stage, std::move(complete));
}

void Loading::DelayHide(LoadingStageType stage, float seconds, std::function<void()> complete) {
    const auto hide = Bind(this, [this, stage, complete = std::move(complete)] { Hide(stage, complete); });
    Utility::Coroutine::Run("Loading", OpenWhenDrawn(seconds, hide));
}

void Loading::ShowProgress(float share) {
    Progress->FillAmount = share;
    // A share of 1 does not bring up the bar, so when nothing has to be fetched none appears. Once
    // visible it stays, even at 1, until the next Show.
    if (share < 1) Progress->Owner().Parent()->SetActive(true);
}

void Loading::Play(const char* state, LoadingStageType stage, std::function<void()> complete) {
    Texture::IsHidden = false;
    Get<Canvas>()->SetEnabled(true);
    const auto index = static_cast<size_t>(stage);
    if (index < MaskSprites.size()) MaskImage->Sprite = MaskSprites[index];
    if (complete) m_OnAnimationComplete.push_back(std::move(complete));
    m_Animator->Play(state);
}

// The actions may close or open the curtain themselves; what they add waits for that.
void Loading::InvokeAnimationComplete() {
    Texture::IsHidden = m_IsInLoading;
    // The exchange empties the queue before the first action runs, so an action that calls Show or
    // Hide adds to a new list and does not disturb this loop.
    for (const auto& action : std::exchange(m_OnAnimationComplete, {})) Guard("end of the curtain", action);
    // Decided after the actions, because one of them may have closed the curtain again, and its
    // canvas must then stay on.
    const bool isOpen = !m_IsInLoading && m_Animator->Playing() == "CircleMask" && m_OnAnimationComplete.empty();
    if (isOpen) Get<Canvas>()->SetEnabled(false);
}

void Loading::RandomAnimSprite() {
    constexpr int pairs = 12;
    m_Figures = Utility::Random::GetRandom(pairs) + 1;
}

void Loading::OnUpdate() {
    constexpr int mostPoints = 5, pictures = 4;
    constexpr float secondsPerPoint = 0.1f, secondsPerPicture = 0.15f;
    // Runs through 0 to 5 points and starts over: at 0.75 seconds, 7 % 6 leaves one point.
    const int points = static_cast<int>(m_WalkTime / secondsPerPoint) % (mostPoints + 1);
    Label->Content = Words("[Loading.Label]") + std::string(static_cast<size_t>(points), '.');

    m_WalkTime += Time::RealDelta();
    // The pictures are numbered from 1: after 0.5 seconds, 3 % 4 + 1 gives 4, and with m_Figures
    // at 7 both names end in 7_4.
    const int picture = static_cast<int>(m_WalkTime / secondsPerPicture) % pictures + 1;
    const std::string which = std::to_string(m_Figures) + "_" + std::to_string(picture);
    ZombiePoint->Sprite = SpriteAtlas::Find("loading_zombie" + which);
    HumanPoint->Sprite = SpriteAtlas::Find("loading_humen" + which);
}

} // namespace Dusktide
