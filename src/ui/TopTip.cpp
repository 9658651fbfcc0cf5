#include "ui/TopTip.h"

#include "battle/world/LevelAttempt.h"
#include "tables/Game.h"
#include "ui/StoryLock.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

bool TopTip::HasRoomForNotice() {
    const HUDComponent* hud = Game::HUD;
    const bool isWindowOpen = Windows::WindowsRoot && !Windows::WindowsRoot->Children().empty();
    return !isWindowOpen && !LevelAttempt::Current().IsInLevel && !StoryLock::Holds(StoryLock::Hud) &&
           (!hud || (hud->Loading->IsOpen() && hud->DialogRoot->Children().empty() && !hud->CommonMask->IsActive()));
}

void TopTip::AddUIObjectBase(UIObjectBase& notice) { WaitList.push_back(&notice); }

void TopTip::OnUpdate() {
    if (Current && m_Life.IsRunning()) return;
    if (Current) Current->Dispose(); // cut short, or it forgot; the others mustn't wait for ever
    if (WaitList.empty() || !HasRoomForNotice()) return;
    Current = WaitList.front();
    WaitList.pop_front();
    if (Current) m_Life = Start(Current->RunFlowchart());
}

} // namespace Dusktide
