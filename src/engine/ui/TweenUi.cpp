/*
 * Builds tweens that read and write a graphic, group or text through references, so the target has
 * to outlive the steps of its tween.
 */
#include "engine/ui/TweenUi.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Engine {

Tween TweenAlpha(Graphic& graphic, float to, float seconds) {
    return TweenTo(
        &graphic, [&] { return graphic.Color.W; }, to, seconds, [&](float alpha) { graphic.SetAlpha(alpha); });
}

Tween TweenAlpha(CanvasGroup& group, float to, float seconds) {
    return TweenField(group, &CanvasGroup::Alpha, to, seconds);
}

Tween TweenMaterial(Graphic& graphic, std::string value, float to, float seconds) {
    // The name is captured by copy, since the parameter is gone when the tween runs.
    return TweenTo(
        &graphic, [&graphic, value] { return graphic.OwnMaterial().Values[value].X; }, to, seconds,
        [&graphic, value](float number) { graphic.OwnMaterial().Values[value].X = number; });
}

Tween TweenText(Text& text, std::string content, float seconds) {
    text.Content = std::move(content);
    text.VisibleLetters = 0; // at once: until the first step nothing may flash up
    // Letters are counted at each step: 10 letters at 0.35 of the way show 3. The end sets -1,
    // which shows everything whatever the count.
    const auto apply = [&text](float way) {
        text.VisibleLetters = way < 1 ? static_cast<int>(way * static_cast<float>(text.Letters())) : -1;
    };
    return TweenValue(&text, 0, 1, seconds, apply).SetEase(Ease::Linear);
}

} // namespace Engine
