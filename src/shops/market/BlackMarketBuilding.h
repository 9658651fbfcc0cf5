#pragma once

#include "engine/ui/Button.h"
#include "home/MotherBaseBuilding.h"

namespace Dusktide {

// The pier. It can be visited while a ship lies there; when none has come, one can sometimes be called for a film.
class BlackMarketBuilding final : public MotherBaseBuilding {
public:
    Ref<Object> HaveShip;
    Ref<Button> BlackMarketRewardVideo;
    Ref<Text> Sign; // whether a ship is there, or due

    void Refresh();
    void RefreshUpgradeSign() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnTap() override;

private:
    void ShowSign();
    Routine BlowHorn();
};
REFLECT_DERIVED(BlackMarketBuilding, MotherBaseBuilding, HaveShip, BlackMarketRewardVideo, Sign)

} // namespace Dusktide
