#pragma once

#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// What a phone shows at the top of its screen.
class BatteryText final : public Text {
protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(BatteryText, Text)

class TimeText final : public Text {
protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(TimeText, Text)

} // namespace Dusktide
