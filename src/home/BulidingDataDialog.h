#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "tables/player/MotherBaseBuildingDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct BuildingOffer {
    MotherBaseBuildingType Building;
    std::function<void()> TryConstruct;
};

// What a building costs. Its data is the offer.
class BulidingDataDialog final : public Dialog {
public:
    Ref<Image> Icon;
    Ref<Text> BuildingName, Desc;
    Ref<Object> ProgressContent; // the costs
    Ref<Object> Tip;             // something is missing
    Ref<Button> ConstructBtn, Close;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
};
REFLECT_DERIVED(BulidingDataDialog, Dialog, Icon, BuildingName, Desc, ProgressContent, Tip, ConstructBtn, Close)

} // namespace Dusktide
