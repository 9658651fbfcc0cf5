#include "ui/TopTip.h"

namespace Dusktide {

void TopTip::AddUIObjectBase(UIObjectBase& notice) { WaitList.push_back(&notice); }

void TopTip::OnUpdate() {
    if (Current && m_Life.IsRunning()) return;
    if (Current) Current->Dispose(); // cut short, or it forgot; the others mustn't wait for ever
    if (WaitList.empty()) return;
    Current = WaitList.front();
    WaitList.pop_front();
    if (Current) m_Life = Start(Current->RunFlowchart());
}

} // namespace Dusktide
