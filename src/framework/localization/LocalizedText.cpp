/*
 * Registers the text with the localization service and, whenever that calls DoLocalize, sets the
 * content from the key and the font size from the entry for the current language.
 */
#include "framework/localization/LocalizedText.h"

#include "framework/core/Game.h"
#include "framework/localization/LocalizationComponent.h"

#include <algorithm>

namespace KorvaneFramework::Runtime {

void LocalizedText::OnCreate() {
    Text::OnCreate();
    // Noted before registering, which may localize at once and change Size. The fraction is
    // dropped: 23.5 becomes 23.
    m_OriginalTextData.FontSize = static_cast<int>(Size);
    // Content such as "[Menu.Start]" serves as the key if none is set; a key that was set wins.
    if (LocalizationKey.empty() && Content.starts_with('[') && Content.ends_with(']')) LocalizationKey = Content;
    if (auto* service = Game::GetFrameworkComponent<LocalizationComponent>()) service->RegisterLocalizedCom(this);
}

void LocalizedText::OnDestroy() {
    if (auto* service = Game::GetFrameworkComponent<LocalizationComponent>()) service->RemoveLocalizedCom(this);
    Text::OnDestroy();
}

void LocalizedText::DoLocalize() {
    const auto& service = *Game::GetFrameworkComponent<LocalizationComponent>();
    if (EnableText && !LocalizationKey.empty()) Content = service.GetString(LocalizationKey);

    const auto own = std::ranges::find(LocalizationData, service.Language(), &TextData::Language);
    // A language without an entry of its own takes the size noted at creation, not the one left by
    // the language before, provided that EnableFontSize is on there.
    const TextData& data = own == LocalizationData.end() ? m_OriginalTextData : *own;
    if (data.EnableFontSize) Size = static_cast<float>(data.FontSize);
}

} // namespace KorvaneFramework::Runtime
