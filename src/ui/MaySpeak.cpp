/*
 * Collects what lies over the main screen as bits and allows speech if the caller has excused them
 * all. Loading and a taken turn can't be excused.
 */
#include "ui/MaySpeak.h"

#include "tables/Game.h"
#include "ui/Dialog.h"
#include "ui/StoryLock.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

bool MaySpeak(unsigned despite) {
    const HUDComponent* hud = Game::HUD;
    if (!hud) return true;
    if (!hud->Loading->IsOpen() || Dialog::IsTurnTaken()) return false;
    if (Dialog::IsOneLoading() || Windows::IsOneLoading()) return false;
    unsigned open = 0;
    if (Windows::WindowsRoot && !Windows::WindowsRoot->Children().empty()) open |= Despite::Window;
    if (!hud->DialogRoot->Children().empty()) open |= Despite::Dialog;
    if (StoryLock::Holds(StoryLock::Hud) || hud->CommonMask->IsActive()) open |= Despite::Story;
    // Window and Dialog open make 3; with despite = Window, 2 remains and the answer is no.
    return !(open & ~despite);
}

} // namespace Dusktide
