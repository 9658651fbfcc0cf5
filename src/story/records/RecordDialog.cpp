/*
 * Shows a single record enlarged, with a fanfare if it is known. Show opens the dialog on the
 * active phone window and does nothing without one. Init fills in the record, and OnOpen relies on
 * it, since it reads the state of Glow set there.
 */
#include "story/records/RecordDialog.h"

#include "framework/audio/AudioComponent.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/Game.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void RecordDialog::Show(const Record& record) {
    if (const auto* phone = Windows::Active<SmartPhoneWindow>()) OpenDialog<RecordDialog>(*phone->LauncherRoot, record);
}

void RecordDialog::Init(const std::any& userData) {
    const auto& record = std::any_cast<const Record&>(userData);
    CloseBackground->Clicked.Add(this, [this] { Dispose(); });
    Icon->Sprite = SpriteAtlas::Find(record.Icon);
    Icon->Color = record.Shade;
    Glow->SetActive(record.Shade == White);
    Title->Content = record.Title;
    Kind->Content = record.Kind;
    Desc->Content = record.Desc;
}

void RecordDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
    // Init lights the glow only for a white shade, so a record shown as a shadow gets neither the
    // growing icon nor the sparks.
    if (!Glow->IsActive()) return;
    Object& picture = Icon->Owner();
    picture.LocalScale = {};
    TweenScale(picture, {1, 1, 1}, 0.5f).SetEase(Ease::OutBack).OnComplete([&picture] {
        BurstSparks(picture, SpriteAtlas::Find("icon_gold_Normal"), 20, 320);
    });
}

void RecordDialog::OnDispose() { Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn); }

} // namespace Dusktide
