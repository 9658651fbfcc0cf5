#pragma once

#include "engine/ui/Text.h"
#include "framework/localization/ILocalizedCom.h"
#include "framework/localization/Language.h"

namespace KorvaneFramework::Runtime {

// A text of the scene in the player's language. Templates write the key in place of the words:
//
//     <LocalizedText anchor="top" size="$title">[SettingDialog.Title]</LocalizedText>
//
// Other content stays as it is, so that code may fill it.
class LocalizedText : public Engine::Text, public ILocalizedCom {
public:
    struct TextData {
        Runtime::Language Language = Runtime::Language::Unspecified;
        bool EnableFontSize = true;
        int FontSize = 0;
    };

    bool EnableText = true;
    std::string LocalizationKey;            // the content, when that is a key
    std::vector<TextData> LocalizationData; // sizes for languages that need another one

    bool EnableLocalization() const override { return EnableText; }
    std::string GetLocalizationKey() const override { return LocalizationKey; }
    std::string GetContent() const override { return Content; }
    void DoLocalize() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    TextData m_OriginalTextData;
};
REFLECT(LocalizedText::TextData, Language, EnableFontSize, FontSize)
REFLECT_DERIVED(LocalizedText, Engine::Text, EnableText, LocalizationKey, LocalizationData)

} // namespace KorvaneFramework::Runtime
