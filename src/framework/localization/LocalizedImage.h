#pragma once

#include "engine/ui/Image.h"
#include "framework/localization/ILocalizedCom.h"

namespace KorvaneFramework::Runtime {

// A picture with words in it: its key's text is the name of the picture for the player's language.
class LocalizedImage : public Engine::Image, public ILocalizedCom {
public:
    bool EnableImage = true;
    std::string LocalizationKey;

    bool EnableLocalization() const override { return EnableImage; }
    std::string GetLocalizationKey() const override { return LocalizationKey; }
    std::string GetContent() const override { return {}; }
    void DoLocalize() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
};
REFLECT_DERIVED(LocalizedImage, Engine::Image, EnableImage, LocalizationKey)

} // namespace KorvaneFramework::Runtime
