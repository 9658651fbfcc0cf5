#pragma once

#include "tables/Event.h"

namespace Dusktide {

enum class TipStyle { Placement }; // how to summon
ENUM_NAMES(TipStyle, Placement)

// A hint over the battle, which stands still until the player has read it.
struct OpenTipDialog final : Event {
    Dusktide::TipStyle TipStyle = Dusktide::TipStyle::Placement;

    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(OpenTipDialog, Event, TipStyle)

} // namespace Dusktide
