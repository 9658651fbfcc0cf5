#pragma once

#include "ui/UIObject.h"

#include <deque>

namespace Dusktide {

// Notices at the top of the screen, one after the other, once nothing is in their way.
class TopTip final : public Component {
public:
    void AddUIObjectBase(UIObjectBase& notice); // there already, and hidden

    // They cover neither a battle nor a window, and don't hide behind a dialog.
    static bool HasRoomForNotice();

protected:
    void OnUpdate() override;

private:
    std::deque<Ref<UIObjectBase>> WaitList;
    Ref<UIObjectBase> Current;
    RoutineHandle m_Life;
    float m_Calm = 0; // seconds without anything in the way
};
REFLECT_DERIVED(TopTip, Component)

} // namespace Dusktide
