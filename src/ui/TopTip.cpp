#include "ui/TopTip.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Time.h"
#include "ui/MaySpeak.h"

namespace Dusktide {

bool TopTip::HasRoomForNotice() { return !LevelAttempt::Current().IsInLevel && MaySpeak(); }

void TopTip::AddUIObjectBase(UIObjectBase& notice) { WaitList.push_back(&notice); }

void TopTip::OnUpdate() {
    constexpr float calm = 0.5f; // one dialog may follow the other
    m_Calm = HasRoomForNotice() ? m_Calm + Time::Delta() : 0;
    if (Current && m_Life.IsRunning()) return;
    if (Current) Current->Dispose(); // cut short, or it forgot; the others mustn't wait for ever
    if (WaitList.empty() || m_Calm < calm) return;
    Current = WaitList.front();
    WaitList.pop_front();
    if (Current) m_Life = Start(Current->RunFlowchart());
}

} // namespace Dusktide
