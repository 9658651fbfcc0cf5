/*
 * Shows or hides the level scene, and does nothing while there is none.
 */
#include "levels/map/LevelScene.h"
#include "shell/control/CenterControlComponent.h"

namespace Dusktide {

void CenterControlComponent::SetLevelMapVisible(bool visible) {
    if (LevelScene) LevelScene->SetVisible(visible);
}

} // namespace Dusktide
