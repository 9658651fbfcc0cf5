#pragma once

#include "tables/Event.h"

namespace Dusktide {

struct NewsConfig {
    std::string Title; // on the studio's desk
    std::string Type, Content;
    std::string Ticker;       // below the desk
    std::string ConfirmLabel; // unless the usual one will do
};
REFLECT(NewsConfig, Title, Type, Content, Ticker, ConfirmLabel)

// A broadcast, until the player has seen enough.
struct ShowNews final : Event {
    Dusktide::NewsConfig NewsConfig;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(ShowNews, Event, NewsConfig)

} // namespace Dusktide
