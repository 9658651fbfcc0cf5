/*
 * Decides when a lesson is due and plays its flowchart under a StoryLock. Invoke asks IsDue at the
 * moment it is called and returns either the teaching or a routine that does nothing. No general
 * mark is set here: a lesson stays due until the data that its IsDue reads has changed.
 */
#include "story/guides/Lessons.h"

#include "home/research/UpgradeResearchCenterLogic.h"
#include "playerdata/UserData.h"
#include "story/flowchart/Flowchart.h"

namespace Dusktide {
namespace {

// Both parameters are taken by value, because the coroutine runs on after Invoke has returned and
// would be left with dangling references.
Routine Teach(std::string flowchart, std::function<void()> atEnd = {}) { // also when it is skipped
    const StoryLock lock;
    const AssetHandle lesson = Flowchart::Play(std::move(flowchart));
    co_await Finished(lesson);
    // Still under the lock, which goes only when the routine ends.
    if (atEnd) atEnd();
}

Routine TeachNothing() { co_return; }

} // namespace

Routine Lesson::Invoke() const { return IsDue() ? Teach(Flowchart) : TeachNothing(); }

bool CheckGameSpeedNeedGuide::IsDue() const { return !UserData::Instance().IsFirstUseSwitchGameSpeed; }

// With one unit in the team and two zombies owned it is due, as 1 < 2 and 2 > 1. With only one
// owned nobody could join, and with two in the team it is over.
bool CheckTeamNeedGuide::IsDue() const {
    const auto& team = UserData::Instance().GetSelectTeam().UnitIds;
    const auto members = std::ranges::count_if(team, [](int unit) { return unit != -1; });
    return members < 2 && std::ssize(UserData::Instance().ZombieDetailDic) > members;
}

bool CheckFirstBuildNeedGuide::IsDue() const {
    return !UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Blood);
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

// Clearing the flag at the end makes IsDue false from then on, so the lesson doesn't come back.
Routine FirstUseBlackMarketGuide::Invoke() const {
    const auto know = [] { UserData::Instance().UserWorld.BlackMarket.IsFirstOpen = false; };
    return IsDue() ? Teach(Flowchart, know) : TeachNothing();
}

} // namespace Dusktide
