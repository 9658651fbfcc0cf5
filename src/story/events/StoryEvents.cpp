/*
 * Plays conversations and does small services for the story, such as messages, waits and log
 * lines. Both kinds of conversation hold a StoryLock until the talk is over; the other events take
 * none.
 */
#include "story/events/StoryEvents.h"

#include "framework/debug/Log.h"
#include "playerdata/UserData.h"
#include "story/flowchart/Flowchart.h"
#include "story/flowchart/SceneFlowchart.h"

namespace Dusktide {

Routine ShowFlowChat::Invoke() const {
    std::string flowchart = Flowchart;
    const StoryLock lock;
    const AssetHandle talk = Flowchart::Play(std::move(flowchart));
    co_await Finished(talk);
}

// With After 3 and Before 5 it is due once level 3 is won and until level 5 is. A negative After
// skips its test.
bool ShowFlowChat::IsDue() const {
    const auto isWon = [](int level) { return UserData::Instance().GetCompleteLevelDetail(level) != nullptr; };
    return (After < 0 || isWon(After)) && !isWon(Before);
}

Routine ShowSceneFlowChat::Invoke() const {
    const StoryLock lock(StoryLock::Hud);
    const Ref<Object> talk = SceneFlowchart::Find(FlowchartKey);
    if (!talk) co_return;
    talk->SetActive(true);
    // The talk counts as over when its object is destroyed, which empties the Ref; merely hiding
    // it isn't enough.
    const auto isOver = [&] { return !talk; };
    co_await Until(isOver);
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
