/*
 * Shows what a given day of the attendance calendar brings. Init fills in the picture and texts
 * and lets a tap dispose of the dialog, while opening and closing each play a sound.
 */
#include "shops/AttendanceDayDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* DayKey = "[AttendanceDayDialog.d08542d5aebbccb409e2b367ca40ddd2]";

void AttendanceDayDialog::Init(const std::any& userData) {
    // The data must be exactly a Data, otherwise any_cast throws. Both names refer into userData,
    // so nothing that outlives Init may capture them.
    const auto& [config, day] = std::any_cast<const Data&>(userData);
    Get<Button>()->Clicked.Add(this, [this] { Dispose(); });
    Icon->Sprite = SpriteAtlas::Find(config.Icon);
    Title->Content = config.Name;
    TipInfo->Content = Format(Words(DayKey), day);
    Desc->Content = config.Desc;
}

void AttendanceDayDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
}
void AttendanceDayDialog::OnDispose() { Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn); }

} // namespace Dusktide
