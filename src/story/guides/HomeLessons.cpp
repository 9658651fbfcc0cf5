#include "story/guides/HomeLessons.h"

#include "framework/utility/Coroutine.h"
#include "home/MotherBaseController.h"
#include "home/research/UpgradeResearchCenterLogic.h"
#include "playerdata/UserData.h"
#include "story/events/StoryEvents.h"

namespace Dusktide {

Routine Lesson::Invoke() const {
    ShowFlowChat talk;
    talk.Flowchart = Flowchart;
    const RoutineHandle lesson = KorvaneFramework::Runtime::Utility::Coroutine::Run(talk.Invoke());
    co_await Ended(lesson);
    UserData::Instance().TagList.insert(Flowchart);
}

Routine TeachOne::Invoke() const {
    const auto nothing = []() -> Routine { co_return; };
    const auto isDue = [](const std::shared_ptr<Lesson>& lesson) {
        return lesson && lesson->IsDue() && !UserData::Instance().TagList.contains(lesson->Flowchart);
    };
    const auto lesson = std::ranges::find_if(Lessons, isDue);
    return lesson == Lessons.end() || !MotherBaseController::Current() ? nothing() : (*lesson)->Invoke();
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
