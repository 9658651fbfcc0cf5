#pragma once

#include "engine/ui/Image.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "shell/hud/Loading.h"

namespace Dusktide {

// The root of the game's interface: the main screen, above it dialogs, the guide's mask, the flash and the curtain.
class HUDComponent final : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    Ref<Object> DialogRoot;
    Ref<Object> MainRoot;
    Ref<Dusktide::Loading> Loading;
    Ref<Image> Screen; // flashes in front of everything

    void FadeScreen(float targetAlpha, float fadeDuration, std::function<void()> fadeAction = {},
                    Ease ease = Ease::Linear);
    void SetScreenAlpha(float value);

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(HUDComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent, DialogRoot, MainRoot, Loading,
                Screen)

} // namespace Dusktide
