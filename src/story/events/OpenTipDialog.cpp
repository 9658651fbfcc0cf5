#include "story/events/OpenTipDialog.h"

#include "battle/world/TimeSystem.h"
#include "ui/PlacementTipDialog.h"

namespace Dusktide {

Routine OpenTipDialog::Invoke() const {
    TimeSystem::Pause();
    const auto record = std::make_shared<IsTipReadOver>();
    Dialog::OpenDialog<PlacementTipDialog>(record);
    const auto isRead = [record] { return record->IsOver; };
    co_await Until(isRead);
    TimeSystem::Resume();
}

} // namespace Dusktide
