/*
 * Lists choices as toggles and applies the last one switched on when Confirm is tapped. The
 * subclasses fill the list through Offer, each entry with a change to run, which has to call
 * onFinish when it is done. Apply hands that change to the loading curtain and closes the dialog.
 */
#include "ui/settings/ChoiceDialog.h"

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/localization/FontComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
void ChoiceDialog::Init(const std::any& userData) {
    Dialog::Init(userData);
    Owner().Find<Button>("CloseBackground")->Clicked.Add(this, [this] { Dispose(); });
    Confirm->Clicked.Add(this, [this] { Apply(); });
}

void ChoiceDialog::Offer(const std::string& label, bool isCurrent, Change change) {
    Object& choice = LanguageButtonPrefab->Clone(*ToggleGroup);
    choice.SetActive(true);
    choice.Find<Text>("Label")->Content = label;
    auto* toggle = choice.Get<Toggle>();
    // Only switching on counts, so a toggle that goes off can't overwrite the new choice.
    toggle->Changed.Add(this, [this, change = std::move(change)](bool isOn) {
        if (isOn) m_Chosen = change;
    });
    // Comes after the listener is added, so that the current choice gets into m_Chosen too and
    // Confirm has something to run without a tap.
    if (isCurrent) toggle->SetOn(true);
}

void ChoiceDialog::Apply() {
    Loading* curtain = Game::HUD->Loading.Get();
    const auto open = [curtain] { curtain->DelayHide(LoadingStageType::Game, 0.5f); };
    // The change is copied and the curtain caught as a plain pointer, because the dialog is
    // disposed right below. The curtain goes 0.5 seconds after the change has called open.
    curtain->Show(LoadingStageType::Game, [change = m_Chosen, open] { change(open); });
    Dispose();
}

void LanguageDialog::Init(const std::any& userData) {
    ChoiceDialog::Init(userData);
    for (const Language language : Game::Localization->SupportLanguages)
        Offer(LocalizationComponent::GetLanguageLabel(language), language == Game::Localization->Language(),
              [language](const auto& onFinish) { Game::Localization->ChangeLanguage(language, nullptr, onFinish); });
}

void GameFontDialog::Init(const std::any& userData) {
    ChoiceDialog::Init(userData);
    for (const GameFontStyle font : {GameFontStyle::Normal, GameFontStyle::Pixel})
        Offer(FontComponent::GetFontLabel(font), font == Game::GameFont->GameFont(),
              [font](const auto& onFinish) { Game::GameFont->ChangeGameFont(font, onFinish); });
}

} // namespace Dusktide
