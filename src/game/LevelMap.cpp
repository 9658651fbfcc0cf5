/*
 * Shows or hides the level map, and does nothing while there is none.
 */
#include "game/CenterControlComponent.h"
#include "levels/map/LevelScene.h"

namespace Dusktide {

void CenterControlComponent::SetLevelMapVisible(bool visible) {
    if (LevelScene) LevelScene->SetVisible(visible);
}

} // namespace Dusktide
