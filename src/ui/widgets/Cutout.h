#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// They show only outside of the masks above them.
class CutoutMaskImage final : public Image {
protected:
    void OnCreate() override;
};
REFLECT_DERIVED(CutoutMaskImage, Image)

class CutoutMaskText final : public Text {
protected:
    void OnCreate() override;
};
REFLECT_DERIVED(CutoutMaskText, Text)

} // namespace Dusktide
