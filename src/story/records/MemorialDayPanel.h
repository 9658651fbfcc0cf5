#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/Achievement.h"

namespace Dusktide {

using namespace Engine;

// How much is complete, in per cent and in numbers.
std::string ProgressText(const Achievement::Counts& counts);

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
