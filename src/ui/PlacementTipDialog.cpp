/*
 * Keeps the exit button dead until the mask has faded to alpha 0; after that a click disposes the
 * dialog.
 */
#include "ui/PlacementTipDialog.h"

#include "engine/ui/TweenUi.h"

namespace Dusktide {

void PlacementTipDialog::Init(const std::any& userData) {
    Dialog::Init(userData);
    ExitBtn->Interactable = false;
    ExitBtn->Clicked.Add(this, [this] { Dispose(); });
    TweenAlpha(*Mask, 0, 1).OnComplete([this] { ExitBtn->Interactable = true; });
}

} // namespace Dusktide
