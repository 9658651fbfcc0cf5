#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// The story so far has been told; more is on its way.
class ChapterNoticeDialog final : public Dialog {
public:
    Ref<Button> Continue;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
};
REFLECT_DERIVED(ChapterNoticeDialog, Dialog, Continue)

} // namespace Dusktide
