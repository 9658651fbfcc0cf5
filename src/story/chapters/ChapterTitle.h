#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// "Chapter 2, The Valley", typed over the whole screen. It goes by itself.
class ChapterTitle final : public Component {
public:
    Ref<Text> Label;

    void Show(int index, const std::string& name);
};
REFLECT_DERIVED(ChapterTitle, Component, Label)

} // namespace Dusktide
