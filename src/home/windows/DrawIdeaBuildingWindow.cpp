/*
 * Adds to the building's window a button that opens the idea game and one that ends the machine's
 * rest in return for a film. SetBtnState draws both; it is called by Refresh, by the game's dialog
 * and after a film.
 */
#include "home/windows/DrawIdeaBuildingWindow.h"

#include "engine/core/Format.h"
#include "home/ideas/DrawIdeaFragmentBlanketDialog.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

void DrawIdeaBuildingWindow::OnInit() {
    // The base connects the exit, the upgrade button and the change of language, which would be
    // dead without this call.
    BuildingWindow::OnInit();
    DrawideaButton->Clicked.Add(this, [this] {
        // The type is written out because data reaches a dialog as std::any, from which only the
        // exact type can be taken.
        const std::function<void(bool)> action = Bind(this, [this](bool canStart) { SetBtnState(canStart); });
        Dialog::OpenDialog<DrawIdeaFragmentBlanketDialog>(action);
    });
    ResetCdButton->Clicked.Add(this, [this] { ResetCd(); });
}

void DrawIdeaBuildingWindow::Refresh() {
    BuildingWindow::Refresh();
    SetBtnState(UserData::Instance().UserWorld.IsDrawIdeaCDEnd);
}

void DrawIdeaBuildingWindow::SetBtnState(bool canStart) {
    const int left = UserData::Instance().UserWorld.DailyReset.GetDrawIdeaResetCdRemainingTime();
    DrawideaButton->Interactable = canStart;
    const char* state = canStart ? "[DrawIdeaBuildingWindow.Start]" : "[DrawIdeaBuildingWindow.Rests]";
    State->Content = Words(state);
    // A film is offered only while the machine rests, with some left for today and films to be had
    // at all. The start button then gives up 250 of its width for the second one.
    const bool canReset = !canStart && left > 0 && AreFilmsShown();
    ResetCdButton->Owner().SetActive(canReset);
    DrawideaButton->Owner().Rectangle->SetSize({canReset ? 650.0f : 900.0f, 140});
    TimeRemaining->Content = Format("({0})", left);
}

void DrawIdeaBuildingWindow::ResetCd() {
    constexpr int offer = 13;
    ShowRewardVideo(this, offer, [this] {
        UserWorld& world = UserData::Instance().UserWorld;
        // Nothing changes until the film calls back. The end of the rest and the film used up go
        // into one save, and the buttons come last because they read the new count.
        world.IsDrawIdeaCDEnd = true;
        world.DailyReset.CostDrawIdeaResetCdCount();
        PlayerSave::SaveGame();
        SetBtnState(true);
    });
}

} // namespace Dusktide
