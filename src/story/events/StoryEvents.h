#pragma once

#include "tables/Event.h"
#include "ui/TipDialog.h"

// What leads on the story: conversations, hints and the news.

namespace Dusktide {

// A conversation from its first to its last word. Nothing else can be touched meanwhile.
struct ShowFlowChat final : Event {
    std::string Flowchart;       // address of a .talk file
    bool CanWait = true;         // for another evening; not when the player needs it to go on
    int After = -1, Before = -1; // levels: only once the one is won, and while the other isn't
    Routine Invoke() const override;
    bool IsDue() const override;
    EventKind Kind() const override { return CanWait ? EventKind::Talk : EventKind::Notice; }
};
REFLECT_DERIVED(ShowFlowChat, Event, Flowchart, CanWait, After, Before)

// One that waits in the level's scene, in its SceneFlowchart. The field can be touched meanwhile.
struct ShowSceneFlowChat final : Event {
    std::string FlowchartKey;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(ShowSceneFlowChat, Event, FlowchartKey)

// A message. The story goes on behind it.
struct ShowTipDialog final : Event {
    Dusktide::TipType TipType = Dusktide::TipType::Tip;
    std::string Content;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(ShowTipDialog, Event, TipType, Content)

struct WaitFrame final : Event {
    int FrameCount = 0;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(WaitFrame, Event, FrameCount)

struct DebugLog final : Event {
    std::string Content;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(DebugLog, Event, Content)

} // namespace Dusktide
