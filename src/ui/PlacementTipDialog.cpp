#include "ui/PlacementTipDialog.h"

#include "engine/ui/TweenUi.h"

namespace Dusktide {

void PlacementTipDialog::Init(const std::any& userData) {
    Dialog::Init(userData);
    const auto* data = std::any_cast<IsTipReadOverPtr>(&userData);
    if (!data) return;
    m_Record = *data;
    ExitBtn->Interactable = false;
    ExitBtn->Clicked.Add(this, [this] { Dispose(); });
    TweenAlpha(*Tip, 0.58f, 1);
    TweenAlpha(*Mask, 0, 1).OnComplete([this] { ExitBtn->Interactable = true; });
}

// However it ends: a story waits for it.
void PlacementTipDialog::OnDestroy() {
    if (m_Record) m_Record->IsOver = true;
    Dialog::OnDestroy();
}

} // namespace Dusktide
