#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Tells that a zombie, whose id is the dialog's data, has all the experience that its next level asks for.
class ZombieExpFullTipDialog final : public Dialog {
public:
    Ref<Image> Icon;
    Ref<Text> Label, ExpLabel, Tip;
    Ref<RectTransform> ExpProgress;
    Ref<Button> Continue;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void ShowFull(const std::string& name);
};
REFLECT_DERIVED(ZombieExpFullTipDialog, Dialog, Icon, Label, ExpLabel, Tip, ExpProgress, Continue)

} // namespace Dusktide
