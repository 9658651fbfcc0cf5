#pragma once

#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

// How alarmed the humans are, as a row of warning signs.
class AlertIndicator final : public Component {
public:
    std::vector<Ref<Image>> Indicator;

    void Refresh(float alert);
};
REFLECT_DERIVED(AlertIndicator, Component, Indicator)

} // namespace Dusktide
