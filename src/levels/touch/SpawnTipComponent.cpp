/*
 * Puts a short text at the touched point and lets it fade. Show and Hint differ in time and colour
 * and both go through Say, which compares with m_Last to drop repeats, then fills in the new tip
 * once its prefab has loaded.
 */
#include "levels/touch/SpawnTipComponent.h"

#include "engine/app/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"

#include <algorithm>

namespace Dusktide {

namespace {

// Over the finger, but never beyond the edge of the screen.
void KeepOnScreen(RectTransform& word, Float2 finger) {
    constexpr float margin = 20;
    const Float2 screen = Screen::CanvasSize();
    const Rect rect = word.LocalRect();
    const Float2 at = finger + word.LocalPosition().Xy();
    // The word's edges count from its own position. On a canvas 540 wide, a word from -150 to 150
    // may stand between 170 and 370.
    const Float2 inside{std::clamp(at.X, margin - rect.X, screen.X - margin - rect.Max().X),
                        std::min(at.Y, screen.Y - margin - rect.Max().Y)};
    word.AnchoredPosition += inside - at;
}

} // namespace

void SpawnTipComponent::Show(Float2 screen, const std::string& text, Color color) {
    constexpr float glance = 0.8f;
    Say(screen, text, color, glance);
}

void SpawnTipComponent::Hint(Float2 screen, const std::string& text) {
    constexpr float reading = 3;
    Say(screen, text, {0.227f, 0.184f, 0.165f, 1}, reading);
}

void SpawnTipComponent::Say(Float2 screen, const std::string& text, Color color, float seconds) {
    // A finger that stays there asks in every frame.
    constexpr float near = 60;
    // Told by the time alone: 0.8 is a refusal, 3 a hint. A glance raised above 1 would lose its
    // cross and no longer repeat at another place.
    const bool isHint = seconds > 1;
    const bool isSaid = m_Last.Tip.IsValid() && m_Last.Text == text;
    if (isSaid && (isHint || Distance(m_Last.At, screen) < near)) return;
    // One word at a time; its cross stays.
    if (const Object* former = isSaid ? m_Last.Tip.Instance() : nullptr) former->Find("Word")->SetActive(false);
    m_Last = {Assets::Instantiate(TipTemplate, Owner()), text, screen};
    m_Last.Tip.OnComplete(this, [=](const AssetHandle& tip) {
        Text* label = tip.Instance() ? tip.Instance()->Find<Text>("Word/Text") : nullptr;
        if (!label) return;
        label->Content = text;
        label->Color = color;
        Object& object = *tip.Instance();
        object.Rectangle->AnchoredPosition = screen;
        KeepOnScreen(*object.Find("Word")->Rectangle, screen);
        object.Find("Cross")->SetActive(!isHint);
        PunchScale(object, {0.1f, 0.1f, 0}, 0.2f, 0, 0);
        // The captured handle keeps the tip at hand until it has faded, then releases it.
        TweenAlpha(*object.Get<CanvasGroup>(), 0, 0.2f).SetDelay(seconds).OnComplete([tip] { tip.Release(); });
    });
}

} // namespace Dusktide
