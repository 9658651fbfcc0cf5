#include "story/events/StoryEvents.h"

#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "story/flowchart/Flowchart.h"
#include "story/flowchart/SceneFlowchart.h"

namespace Dusktide {

namespace {

Routine Lead(std::string flowchart) {
    const StoryLock lock;
    const AssetHandle talk = Flowchart::Play(std::move(flowchart));
    co_await Finished(talk);
}

} // namespace

Routine ShowFlowChat::Invoke() const { return Lead(Flowchart); }

Routine ShowSceneFlowChat::Invoke() const {
    const StoryLock lock(StoryLock::Hud);
    const Ref<Object> talk = SceneFlowchart::Find(FlowchartKey);
    if (!talk) co_return;
    talk->SetActive(true);
    const auto isOver = [&] { return !talk; };
    co_await Until(isOver);
}

Routine CheckFirstBuildNeedGuide::Invoke() const {
    if (UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Blood)) co_return;
    const RoutineHandle guide = KorvaneFramework::Runtime::Utility::Coroutine::Run(Lead(Flowchart));
    co_await Ended(guide);
}

Routine CheckTeamNeedGuide::Invoke() const {
    constexpr size_t second = 1;
    if (UserData::Instance().GetSelectTeam().UnitIds.at(second) != -1) co_return;
    const RoutineHandle guide = KorvaneFramework::Runtime::Utility::Coroutine::Run(Lead(Flowchart));
    co_await Ended(guide);
}

Routine ShowTipDialog::Invoke() const {
    TipDialog::Show(TipType, Content);
    co_return;
}

Routine WaitFrame::Invoke() const {
    for (int i = 0; i < FrameCount; ++i) co_await EndOfFrame();
}

Routine DebugLog::Invoke() const {
    KorvaneFramework::Log::Debug("{0}", Content);
    co_return;
}

} // namespace Dusktide
