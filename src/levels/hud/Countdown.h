#pragma once

#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

class GoalComponent;

// The last seconds of the night, or of a goal that has an end, too large to be missed.
class Countdown final : public Component {
public:
    Ref<Text> Label, Time;

    void Refresh(const GoalComponent& goals);

private:
    int m_Shown = -1;
};
REFLECT_DERIVED(Countdown, Component, Label, Time)

} // namespace Dusktide
