#pragma once

#include "tables/player/MotherBaseBuildingDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

// The buildings that can still grow, of which the player raises one by an item.
class SelectUpgradeBuildingDialog final : public Dialog {
protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }

private:
    void Confirm(MotherBaseBuildingType building);
    void Use(MotherBaseBuildingType building);
};
REFLECT_DERIVED(SelectUpgradeBuildingDialog, Dialog)

} // namespace Dusktide
