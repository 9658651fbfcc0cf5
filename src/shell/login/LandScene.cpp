/*
 * Runs the title screen: its button pulses gently, and a tap on it plays a sound and opens the
 * notice, which grows into view and can be closed again.
 */
#include "shell/login/LandScene.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "shell/control/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

void LandScene::OnStart() {
    auto* enter = Owner().Find<Button>("Canvas/Enter");
    enter->Clicked.Add(this, [this] { Enter(); });
    TweenScale(enter->Owner(), {1.05f, 1.05f, 1}, 0.9f).SetEase(Ease::InOutSine).SetLoops(-1, true);
}

void LandScene::Enter() {
    KorvaneGame::Game::Audio->PlayUISound(AudioEnum::UISound_DialogShow);
    Assets::Instantiate("UI/Notice.prefab", *Owner().Find("Canvas")).OnComplete(this, [](const AssetHandle& notice) {
        // The prefab may have failed to load, and then there is no dialog to set up.
        if (!notice.Instance()) return;
        Object* dialog = notice.Instance()->Find("Dialog");
        dialog->LocalScale = {0.7f, 0.7f, 1};
        TweenScale(*dialog, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
        // The handler keeps a copy of the handle, through which the notice is released when Close
        // is tapped.
        dialog->Find<Button>("Close")->Clicked.Add(dialog, [notice] { notice.Release(); });
    });
}

} // namespace Dusktide
