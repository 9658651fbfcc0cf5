#pragma once

#include "engine/ui/RectTransform.h"

namespace Dusktide {

using namespace Engine;

// Widens its object as much as the parent is wider than in the template.
class WidthScaleAdapter final : public Component {
public:
    float OriginalWidth = 0; // of the parent; 0: the width stays

protected:
    void OnStart() override;
};
REFLECT_DERIVED(WidthScaleAdapter, Component, OriginalWidth)

} // namespace Dusktide
