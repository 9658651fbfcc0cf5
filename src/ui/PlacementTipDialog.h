#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A hint over the whole battle, which can't be tapped away before it was seen.
class PlacementTipDialog final : public Dialog {
public:
    Ref<Button> ExitBtn;
    Ref<Image> Mask;

protected:
    void Init(const std::any& userData) override;
};
REFLECT_DERIVED(PlacementTipDialog, Dialog, ExitBtn, Mask)

} // namespace Dusktide
