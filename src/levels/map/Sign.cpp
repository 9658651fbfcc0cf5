/*
 * Takes a tap on a sign of the map through to the dialog of its level. OnTap stores the view and
 * turns down offers that can't be played, then sends the camera off; when it arrives,
 * ShowLevelDialog opens the dialog and hangs the offer's callbacks on it. All signs share
 * s_Clicked and s_Dialog, so one sign at most counts as clicked.
 */
#include "levels/map/Sign.h"

#include "framework/audio/AudioComponent.h"
#include "levels/dialogs/LevelDialog.h"
#include "levels/map/LevelScene.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "ui/MaySpeak.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

namespace {

// The player's record of an offer. Offers come and go, so it is looked for each time.
LevelInfo* Find(const LevelInfo& offer) {
    // Id and Position must both match, so one level offered in two places has two records.
    for (ChapterInfo& chapter : UserData::Instance().UserWorld.ChapterInfos)
        for (LevelInfo& info : chapter.LimitLevelInfos)
            if (info.Id == offer.Id && info.Position == offer.Position) return &info;
    return nullptr;
}

// Must run before the camera moves, or the view on the sign would be stored in place of the one
// the player had chosen.
void SaveCamera() {
    UserData& player = UserData::Instance();
    player.LevelMapCameraOrthographicSize = SpawnQuad::Instance().VirtualCamera->OrthographicSize;
    player.LevelMapCameraPos = SpawnQuad::Instance().CameraTarget->WorldPosition();
}

// The camera and the dialog take their time. Meanwhile the player may have gone home, or opened something else.
bool IsPlayerElsewhere() {
    // One dialog is the level's own, so only a second one counts as another.
    const bool hasOtherDialog = Game::HUD->DialogRoot->GetAllInChildren<Dialog>().size() > 1;
    return !LevelScene::IsLevelMapVisible() || hasOtherDialog || !MaySpeak(Despite::Dialog | Despite::Story);
}

} // namespace

void Sign::OnTap() {
    SaveCamera();
    const Dusktide::LevelInfo* offer = LevelInfo ? Find(*LevelInfo) : nullptr;
    // A sign without an offer passes. An offer must still be in the player's record and have no
    // status yet.
    if (LevelInfo && (!offer || offer->LevelStatus != LevelStatus::None)) return;
    if (HasClick()) return;
    s_Clicked = this;
    // Forgets the earlier dialog, so that HasClick holds while the camera is still on its way and
    // a second tap on this sign does nothing.
    s_Dialog = {};
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_ClickMapPoint);

    SpawnQuad& touch = SpawnQuad::Instance();
    KillTweens(&touch);
    touch.MoveTargetTo(Owner().WorldPosition()).OnComplete(Bind(this, [this] { ShowLevelDialog(); }));
}

void Sign::ShowLevelDialog() {
    const auto attach = [offer = LevelInfo](LevelDialog& dialog) {
        if (IsPlayerElsewhere()) return dialog.Dispose();
        if (!offer) return;
        const auto note = [&offer](LevelStatus status) {
            // Copies the offer, as these callbacks run after attach has returned and its own copy
            // may be gone.
            return [offer, status] {
                if (Dusktide::LevelInfo* info = Find(*offer)) info->LevelStatus = status;
            };
        };
        dialog.LevelLoadAction.push_back(note(LevelStatus::Playing));
        dialog.LevelCompleteAction.push_back(note(LevelStatus::Complete));
        dialog.LevelFailedAction.push_back(note(LevelStatus::Failed));
    };
    s_Dialog = Dialog::OpenDialog<LevelDialog>(LevelDataConfig, attach);
}

} // namespace Dusktide
