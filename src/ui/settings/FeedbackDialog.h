#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Where players may vent. Nobody reads it yet, and they are told so.
class FeedbackDialog final : public Dialog {
public:
    Ref<Text> Version;
    Ref<Engine::InputField> InputField;
    Ref<Button> Submit;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnDispose() override;
};
REFLECT_DERIVED(FeedbackDialog, Dialog, Version, InputField, Submit)

} // namespace Dusktide
