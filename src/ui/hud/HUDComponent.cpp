/*
 * Loads the main screen, fades an image over everything and steers the hole in the guide's mask.
 * Fades end in SetScreenAlpha, which switches the image off at 0. The mask methods pass their
 * target or point to the Guide on CommonMask; they do not activate that object, which
 * ResetMaskMaterial switches off.
 */
#include "ui/hud/HUDComponent.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Tween.h"
#include "ui/hud/Guide.h"

namespace Dusktide {

void HUDComponent::OnStart() { SetScreenAlpha(0); }

void HUDComponent::InstantiateMainHud(std::function<void()> complete) {
    Assets::Instantiate("UI/Main.prefab", *MainRoot)
        .OnComplete(this, [complete = std::move(complete)](const AssetHandle&) { complete(); });
}

// A new fade takes the place of a running one, whose action is forgotten.
void HUDComponent::FadeScreen(float targetAlpha, float fadeDuration, std::function<void()> fadeAction, Ease ease) {
    KillTweens(Screen.Get());
    const auto finish = [this, targetAlpha, fadeAction = std::move(fadeAction)] {
        SetScreenAlpha(targetAlpha);
        if (fadeAction) fadeAction();
    };
    // Without a duration the alpha is set and the action runs before this call returns.
    if (fadeDuration <= 0) return finish();
    // SetScreenAlpha disables the image at 0 without writing that alpha, so the colour of a
    // disabled image is out of date and counts as 0.
    const float from = Screen->IsEnabled() ? Screen->Color.W : 0;
    TweenValue(Screen.Get(), from, targetAlpha, fadeDuration, [this](float alpha) { SetScreenAlpha(alpha); })
        .SetEase(ease)
        .OnComplete(finish);
}

void HUDComponent::SetScreenAlpha(float value) {
    Screen->SetEnabled(value > 0);
    if (value > 0) Screen->SetAlpha(value);
}

void HUDComponent::SetMaskVacancy(RectTransform& rectangle, bool isPlayAnim) {
    auto* guide = CommonMask->Get<Guide>();
    // Both fields must be set before UseMask, which measures the target and chooses the starting
    // radius at once.
    guide->Target = &rectangle;
    guide->IsPlayAnim = isPlayAnim;
    guide->UseMask();
}

void HUDComponent::SetMaskVacancy(Float3 center, float radius, bool isPlayAnim) {
    auto* guide = CommonMask->Get<Guide>();
    guide->IsPlayAnim = isPlayAnim;
    guide->UseMask(center, radius);
}

void HUDComponent::ResetMaskMaterial() {
    CommonMask->Get<Guide>()->ResetMaterial();
    for (Object* child : CommonMask->Children()) child->Destroy();
    CommonMask->SetActive(false);
}

} // namespace Dusktide
