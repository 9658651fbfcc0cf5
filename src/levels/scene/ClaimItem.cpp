/*
 * Makes one event for each of the props in the scene; an event claims its props and ends only when
 * they are gone.
 */
#include "levels/scene/ClaimItem.h"

#include "levels/scene/Props.h"

namespace Dusktide {

Routine ClaimItem::Invoke() const {
    if (!Props) co_return;
    Props->Claim();
    // Holds its own Ref, which turns false once the props are destroyed.
    const auto isGone = [props = Props] { return !props; };
    co_await Until(isGone);
}

EventList ClaimItem::ForAllProps() {
    EventList events;
    for (Dusktide::Props* props : Object::Root().GetAllInChildren<Dusktide::Props>()) {
        const auto claim = std::make_shared<ClaimItem>();
        claim->Props = props;
        events.push_back(claim);
    }
    return events;
}

} // namespace Dusktide
