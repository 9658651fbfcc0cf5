#pragma once

#include "home/windows/BuildingWindow.h"

namespace Dusktide {

// The idea machine. After a game it rests until the next evening, or until the player has watched a film.
class DrawIdeaBuildingWindow final : public BuildingWindow {
public:
    Ref<Button> DrawideaButton, ResetCdButton;
    Ref<Text> State, TimeRemaining; // how often a film helps today

protected:
    void OnInit() override;
    void Refresh() override;

private:
    void SetBtnState(bool canStart);
    void ResetCd();
};
REFLECT_DERIVED(DrawIdeaBuildingWindow, BuildingWindow, DrawideaButton, ResetCdButton, State, TimeRemaining)

} // namespace Dusktide
