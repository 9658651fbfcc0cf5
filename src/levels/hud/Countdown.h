#pragma once

#include "engine/ui/Text.h"
#include "levels/RunTimeGoal.h"

namespace Dusktide {

// The last seconds of a goal that has an end, too large to be missed.
class Countdown final : public Component {
public:
    Ref<Text> Label, Time;

    void Refresh(const std::vector<RunTimeGoalPtr>& goals);

private:
    int m_Shown = -1;
};
REFLECT_DERIVED(Countdown, Component, Label, Time)

} // namespace Dusktide
