#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/AchievementBase.h"

namespace Dusktide {

using namespace Engine;

// The achievements of one type: first those that can be claimed, last those that are.
class MemorialDayPanel final : public Component {
public:
    AchievementType Kind = AchievementType::MemorialDay;
    Ref<Button> Return;
    Ref<Text> Progress;
    Ref<Object> Cell; // prefab
    Ref<ScrollRect> ScrollView;

    void UpdateData();
};
REFLECT_DERIVED(MemorialDayPanel, Component, Kind, Return, Progress, Cell, ScrollView)

} // namespace Dusktide
