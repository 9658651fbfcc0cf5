#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/Currency.h"

namespace Dusktide {

using namespace Engine;

// A counter that appears while something is gained.
class CurrencyTip final : public Component {
public:
    Ref<Image> Icon;
    Ref<Text> Count;
    double LastValue = 0; // shown before the last refresh

    void Init(CurrencyType type);
    void Refresh();

private:
    CurrencyType m_Type = CurrencyType::Energy;
};
REFLECT_DERIVED(CurrencyTip, Component, Icon, Count)

} // namespace Dusktide
