#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Asks for the player's name and identity number, as some channels must. Both are forgotten at once: only that the
// number was right is remembered.
class AuthenticationDialog final : public Dialog {
public:
    Ref<InputField> NameInput, IdCardInput;
    Ref<Button> EnterBtn, CancelBtn;

    // GB 11643-1999: where and when one was born, and in numbers of 18 characters a check character.
    static bool CheckIDCard(std::string_view idNumber);
    static bool CheckAge(std::string_view idNumber); // grown up, by the year of birth

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }

private:
    void Submit();
};
REFLECT_DERIVED(AuthenticationDialog, Dialog, NameInput, IdCardInput, EnterBtn, CancelBtn)

} // namespace Dusktide
