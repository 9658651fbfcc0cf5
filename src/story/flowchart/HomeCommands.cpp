/*
 * Shows and hides parts of the home base for a guide. Opening waits until there is something to
 * see, because the next step may point at it; closing acts at once. Both commands end with a short
 * pause before the flowchart goes on.
 */
#include "story/flowchart/HomeCommands.h"

#include "engine/core/Time.h"
#include "home/BulidingDataDialog.h"
#include "home/MotherBaseController.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "home/windows/BuildingWindow.h"
#include "story/flowchart/Flowchart.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

// The camera goes there before the price is shown.
Routine TapSite(MotherBaseAreaSwitchType type) {
    const MotherBaseController* home = MotherBaseController::Current();
    if (!home) co_return;
    // An area counts only if something stands in its Enable list, and only the first object there
    // is asked for an empty site.
    for (const AreaSwitch* area : home->Owner().GetAllInChildren<AreaSwitch>())
        if (area->Area == type && !area->Enable.empty())
            if (auto* site = area->Enable.front()->Get<MotherBaseEmptyBuilding>()) site->Tap();
    // The wait needs a limit: if no site was tapped or no dialog comes, the guide goes on after
    // three seconds.
    const double latest = Time::Now() + 3;
    const auto isShown = [latest] {
        return Time::Now() > latest || Game::HUD->DialogRoot->GetInChildren<BulidingDataDialog>();
    };
    co_await Until(isShown);
}

} // namespace

Routine ControlMotherBaseMaterialShow::Enter(Flowchart& flow) const {
    if (IsShow) {
        const RoutineHandle offer = flow.Start(TapSite(BuildingType));
        co_await Ended(offer);
    } else {
        // Closes whatever dialogs are open, not just the one with the price.
        for (Dialog* dialog : Game::HUD->DialogRoot->GetAllInChildren<Dialog>()) dialog->Dispose();
    }
    co_await Seconds(0.5f);
}

Routine ControlMotherBaseShow::Enter(Flowchart&) const {
    if (IsShow) {
        const AssetHandle window = BuildingWindow::Open(BuildingType);
        if (window.IsValid()) co_await Completed(window); // what follows may point at something in it
    } else {
        BuildingWindow::Close(BuildingType);
    }
    co_await Seconds(0.3f);
}

} // namespace Dusktide
