/*
 * Declares a dialog that asks for an age with one input field and one button, and fades in when
 * opened.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "ui/Dialog.h"

namespace Dusktide {

class InputAgeDialog final : public Dialog {
public:
    Ref<InputField> AgeInputField;
    Ref<Button> Confirm;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }
};
REFLECT_DERIVED(InputAgeDialog, Dialog, AgeInputField, Confirm)

} // namespace Dusktide
