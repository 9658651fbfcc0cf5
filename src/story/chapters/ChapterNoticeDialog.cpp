/*
 * Fades in with the sound of paper and stays until the player presses the button, which disposes
 * of it.
 */
#include "story/chapters/ChapterNoticeDialog.h"

#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void ChapterNoticeDialog::Init(const std::any&) {
    Continue->Clicked.Add(this, [this] { Dispose(); });
}

void ChapterNoticeDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
