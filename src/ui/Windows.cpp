/*
 * Keeps one load handle for each window class and slides the windows in and out. Open loads the
 * prefab under StandbyRoot, or uses the window that is there, and Show moves it to WindowsRoot and
 * lets it rise from below the screen. Hide slides it back down, after which it is parked under
 * StandbyRoot or destroyed. Either can interrupt the other, so both kill the running tweens and
 * keep m_IsLeaving up to date.
 */
#include "ui/Windows.h"

#include "engine/app/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/TweenUi.h"
#include "ui/widgets/OpeningShield.h"

#include <algorithm>

namespace Dusktide {

namespace {

constexpr float SlideTime = 0.2f;

Float2 BelowTheScreen() { return {0, -Screen::CanvasSize().Y}; }

} // namespace

Windows* Windows::Find(const Type& type) {
    // An entry alone isn't enough: its handle may have no instance, and that counts as no window.
    const auto found = s_WindowsDic.find(&type);
    const Object* instance = found == s_WindowsDic.end() ? nullptr : found->second.Instance();
    return instance ? instance->Get<Windows>() : nullptr;
}

Windows* Windows::FindActive(const Type& type) {
    Windows* window = Find(type);
    return window && window->Owner().IsActive() ? window : nullptr;
}

AssetHandle Windows::Open(const Type& type, std::any userData, std::function<void(Windows&)> callback) {
    AssetHandle& load = s_WindowsDic[&type];
    // A load under way is joined, not started twice. The new entry of a class seen for the first
    // time has no Data yet, so that is checked before the state.
    const bool isJoined = load.Data && load.State() == LoadState::Loading;
    if (!isJoined && !Find(type))
        load = Assets::Instantiate("Windows/" + std::string(type.Name) + ".prefab", *StandbyRoot);
    load.OnComplete(nullptr, [=](const AssetHandle& done) {
        Windows* window = done.Instance() ? done.Instance()->Get<Windows>() : nullptr;
        if (!window) return;
        // The caller who started the load shows the window. One who joined only gets the callback,
        // and the userData passed along with it isn't used.
        if (!isJoined) window->Show(userData);
        if (callback) callback(*window);
    });
    return load;
}

void Windows::Show(const std::any& userData) {
    if (!std::exchange(m_IsInit, true)) OnInit();
    Object& root = *WindowsRoot;
    root.SetActive(true);
    Owner().SetParent(root, false);
    auto& background = *root.Get<Image>();
    // A fade from an earlier Show may still be running; the new one starts from the color reached
    // so far.
    KillTweens(&background);
    TweenValue(&background, background.Color, BackgroundColor, SlideTime,
               [&background](Color color) { background.Color = color; });

    RectTransform& place = *Owner().Rectangle;
    KillTweens(&place); // one that was leaving stays
    m_IsLeaving = false;
    place.AnchoredPosition = BelowTheScreen();
    Owner().SetActive(true);
    Owner().GetOrAdd<CanvasGroup>().BlocksTouches = true;
    OnShow(userData);
    // The slide waits for the shield. If Hide was called meanwhile, going on would kill the
    // leaving tween and bring the window back up.
    OpeningShield::Open(Owner(), [this, &place] {
        if (m_IsLeaving) return;
        KillTweens(&place);
        TweenField(place, &RectTransform::AnchoredPosition, {0, 0}, SlideTime);
    });
}

void Windows::Hide(const std::any& userData) {
    // An inactive window returns before the flag is touched. Otherwise exchange reads and sets it
    // in one step, so a second call during the slide does nothing.
    if (!Owner().IsActive() || std::exchange(m_IsLeaving, true)) return;
    Owner().GetOrAdd<CanvasGroup>().BlocksTouches = false; // its buttons would come by under the finger
    RectTransform& place = *Owner().Rectangle;
    KillTweens(&place);
    TweenField(place, &RectTransform::AnchoredPosition, BelowTheScreen(), SlideTime).OnComplete([this] {
        if (!IsKept()) return Dispose();
        Owner().SetParent(*StandbyRoot, false);
        Owner().SetActive(false);
    });
    OnHide(userData);
}

bool Windows::IsOneLoading() {
    return std::ranges::any_of(s_WindowsDic,
                               [](const auto& each) { return each.second.State() == LoadState::Loading; });
}

void Windows::HideAll() {
    // The loading state is checked first: such a window can't slide out yet, so its handle is
    // released instead.
    for (const auto& [type, load] : s_WindowsDic)
        if (load.State() == LoadState::Loading)
            load.Release();
        else if (Windows* window = FindActive(*type))
            window->Hide();
}

void Windows::Dispose() {
    Release();
    Owner().Destroy();
}

} // namespace Dusktide
