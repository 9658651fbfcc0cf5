/*
 * Opens the tip dialog for ZombieId and suspends the event until that dialog has closed.
 */
#include "levels/dialogs/ZombieExpFull.h"

#include "ui/ZombieExpFullTipDialog.h"

namespace Dusktide {

Routine ZombieExpFull::Invoke() const {
    const DialogHandle dialog = Dialog::OpenDialog<ZombieExpFullTipDialog>(ZombieId);
    co_await Closed(dialog);
}

} // namespace Dusktide
