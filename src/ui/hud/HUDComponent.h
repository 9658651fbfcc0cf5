#pragma once

#include "engine/ui/Image.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "ui/hud/Loading.h"

namespace Dusktide {

// The root of the game's interface: the main screen, above it dialogs, the guide's mask, the flash and the curtain.
class HUDComponent final : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    Ref<Object> DialogRoot;
    Ref<Object> MainRoot;
    Ref<Dusktide::Loading> Loading;
    Ref<Image> Screen;      // flashes in front of everything
    Ref<Object> CommonMask; // of novice guides; what they say lies in it
    Ref<Object> StoryRoot;  // conversations, in front of all these

    void InstantiateMainHud(std::function<void()> complete); // once, when the player is in
    void FadeScreen(float targetAlpha, float fadeDuration, std::function<void()> fadeAction = {},
                    Ease ease = Ease::Linear);
    void SetScreenAlpha(float value);

    // The hole through which the player sees what to touch.
    void SetMaskVacancy(RectTransform& rectangle, bool isPlayAnim);
    void SetMaskVacancy(Float3 center, float radius, bool isPlayAnim);
    void ResetMaskMaterial(); // takes the mask away with all that lies in it

protected:
    void OnStart() override;
};
REFLECT_DERIVED(HUDComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent, DialogRoot, MainRoot, Loading,
                Screen, CommonMask, StoryRoot)

} // namespace Dusktide
