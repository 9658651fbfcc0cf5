#pragma once

#include "tables/Event.h"
#include "ui/TipDialog.h"

// What leads on the story: conversations, guides, hints and the news.

namespace Dusktide {

// A conversation from its first to its last word. Nothing else can be touched meanwhile.
struct ShowFlowChat final : Event {
    std::string Flowchart; // address of a .talk file
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(ShowFlowChat, Event, Flowchart)

// One that waits in the level's scene, in its SceneFlowchart. The field can be touched meanwhile.
struct ShowSceneFlowChat final : Event {
    std::string FlowchartKey;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(ShowSceneFlowChat, Event, FlowchartKey)

// The lesson on building, unless the player has a blood building.
struct CheckFirstBuildNeedGuide final : Event {
    std::string Flowchart;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(CheckFirstBuildNeedGuide, Event, Flowchart)

// The lesson on teams, unless somebody stands in the second place.
struct CheckTeamNeedGuide final : Event {
    std::string Flowchart;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(CheckTeamNeedGuide, Event, Flowchart)

// The lesson on double speed, until the player has taken what is free of it.
struct CheckGameSpeedNeedGuide final : Event {
    std::string Flowchart;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(CheckGameSpeedNeedGuide, Event, Flowchart)

// A message. The story goes on behind it.
struct ShowTipDialog final : Event {
    Dusktide::TipType TipType = Dusktide::TipType::Tip;
    std::string Content;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(ShowTipDialog, Event, TipType, Content)

struct WaitFrame final : Event {
    int FrameCount = 0;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(WaitFrame, Event, FrameCount)

struct DebugLog final : Event {
    std::string Content;
    Routine Invoke() const override;
    bool IsPassing() const override { return true; }
};
REFLECT_DERIVED(DebugLog, Event, Content)

} // namespace Dusktide
