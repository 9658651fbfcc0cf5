#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A list of which one is chosen. What is chosen changes the whole game, behind the curtain.
class ChoiceDialog : public Dialog {
public:
    Ref<Object> ToggleGroup, LanguageButtonPrefab;
    Ref<Button> Confirm;

protected:
    using Change = std::function<void(std::function<void()> onFinish)>; // outlives the dialog

    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }
    void Offer(const std::string& label, bool isCurrent, Change change);

private:
    void Apply();
    Change m_Chosen;
};
REFLECT_DERIVED(ChoiceDialog, Dialog, ToggleGroup, LanguageButtonPrefab, Confirm)

class LanguageDialog final : public ChoiceDialog {
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(LanguageDialog, ChoiceDialog)

class GameFontDialog final : public ChoiceDialog {
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(GameFontDialog, ChoiceDialog)

} // namespace Dusktide
