#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

// "Chapter 2, The Valley", typed over the whole screen. It goes by itself.
class ChapterTitle final : public Dialog {
public:
    static constexpr bool WaitsItsTurn = true;

    Ref<Text> Label;

    void Show(int index, const std::string& name);
};
REFLECT_DERIVED(ChapterTitle, Dialog, Label)

} // namespace Dusktide
