#pragma once

#include "levels/LevelResult.h"
#include "levels/dialogs/RatingData.h"
#include "ui/Dialog.h"

namespace Dusktide {

// The end of an endless level. Opened with LevelEndLessFinishDialogData.
class LevelEndLessFinishDialog final : public Dialog {
public:
    Ref<Dusktide::RatingEndLessData> RatingEndLessData;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void Leave();

    LevelEndLessFinishDialogData m_Data;
};
REFLECT_DERIVED(LevelEndLessFinishDialog, Dialog, RatingEndLessData)

} // namespace Dusktide
