/*
 * Gives at most one lesson each time TeachOne runs. It waits until the home screen is free, takes
 * the first entry of Lessons that is due and not yet in TagList, and runs it to its end. The
 * lesson plays its flowchart and then puts that same string into TagList, which is how it is known
 * as given. IsDue looks only at the player's progress.
 */
#include "story/guides/HomeLessons.h"

#include "framework/utility/Coroutine.h"
#include "home/MotherBaseController.h"
#include "home/research/UpgradeResearchCenterLogic.h"
#include "playerdata/UserData.h"
#include "story/events/StoryEvents.h"
#include "tables/Game.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

Routine Lesson::Invoke() const {
    ShowFlowChat talk;
    talk.Flowchart = Flowchart;
    // The routine runs on the local talk, which therefore has to stay until it has ended.
    const RoutineHandle lesson = KorvaneFramework::Runtime::Utility::Coroutine::Run(talk.Invoke());
    co_await Ended(lesson);
    // Noted only after the end, so a lesson that was broken off by closing the game is not marked.
    UserData::Instance().TagList.insert(Flowchart);
}

Routine TeachOne::Invoke() const {
    // A phone or a window would lie over what it shows, and could not be closed any more.
    const auto isFree = [] {
        // Away from home counts as free, or the wait could outlast the visit. The check below then
        // ends it without a lesson.
        return !MotherBaseController::Current() ||
               (Windows::WindowsRoot->Children().empty() && Game::HUD->DialogRoot->Children().empty());
    };
    co_await Until(isFree);
    const auto isDue = [](const std::shared_ptr<Lesson>& lesson) {
        return lesson && lesson->IsDue() && !UserData::Instance().TagList.contains(lesson->Flowchart);
    };
    // The order of the table decides between several that are due, and empty entries are passed
    // over.
    const auto lesson = std::ranges::find_if(Lessons, isDue);
    if (lesson == Lessons.end() || !MotherBaseController::Current()) co_return;
    const RoutineHandle teaching = KorvaneFramework::Runtime::Utility::Coroutine::Run((*lesson)->Invoke());
    co_await Ended(teaching);
}

bool FirstUseBlood::IsDue() const {
    constexpr int tanks = 22;
    return UserData::Instance().GetUpgradeLevel(tanks) == 0;
}

bool FirstUseResearchCenter::IsDue() const {
    const UserData& player = UserData::Instance();
    return player.IsBuildingConstructionComplete(MotherBaseBuildingType::UpgradeZombie) &&
           player.IsBuildingConstructionComplete(MotherBaseBuildingType::DrawIdea) &&
           UpgradeResearchCenterLogic::CanBegin(DrawIdeaPerson::Girl);
}

bool FirstUseBlackMarketGuide::IsDue() const {
    const UserData& player = UserData::Instance();
    const BlackMarket& ship = player.UserWorld.BlackMarket;
    return ship.IsFirstOpen && ship.IsShow &&
           player.IsBuildingConstructionComplete(MotherBaseBuildingType::BlackMarket);
}

} // namespace Dusktide
