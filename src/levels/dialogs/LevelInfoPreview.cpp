/*
 * Fades a level's name and its hard mode sign in over 1.5 seconds, and later out again.
 */
#include "levels/dialogs/LevelInfoPreview.h"

#include "engine/ui/TweenUi.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

void LevelInfoPreview::ShowLevelInfo(const LevelDataConfig& level, Difficulty difficulty) {
    Label->Content = level.Name;
    HardMode->SetActive(difficulty == Difficulty::Hard);
    KillTweens(CanvasGroup.Get());
    TweenAlpha(*CanvasGroup, 1, 1.5f);
}

void LevelInfoPreview::Hide() {
    // Also stops a fade-in still under way, which would pull the same alpha the other way.
    KillTweens(CanvasGroup.Get());
    TweenAlpha(*CanvasGroup, 0, 0.5f).SetDelay(0.5f);
}

} // namespace Dusktide
