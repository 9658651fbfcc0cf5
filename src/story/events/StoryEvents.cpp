#include "story/events/StoryEvents.h"

#include "framework/debug/Log.h"
#include "playerdata/UserData.h"
#include "story/flowchart/Flowchart.h"
#include "story/flowchart/SceneFlowchart.h"

namespace Dusktide {

namespace {

Routine Lead(std::string flowchart, bool isKnown = false) {
    if (isKnown) co_return;
    const StoryLock lock;
    const AssetHandle guide = Flowchart::Play(std::move(flowchart));
    co_await Finished(guide);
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
    return Lead(Flowchart, UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Blood));
}

Routine CheckTeamNeedGuide::Invoke() const {
    constexpr size_t second = 1;
    return Lead(Flowchart, UserData::Instance().GetSelectTeam().UnitIds.at(second) != -1);
}

Routine CheckGameSpeedNeedGuide::Invoke() const {
    return Lead(Flowchart, UserData::Instance().IsFirstUseSwitchGameSpeed);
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
