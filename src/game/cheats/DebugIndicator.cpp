/*
 * Converts between world positions and cells of the path-finding grid. SetPos puts the object at
 * the centre of the cell, with z at 0.
 */
#include "game/cheats/DebugIndicator.h"

#include "battle/map/MapSystem.h"
#include "framework/debug/Log.h"

namespace Dusktide {

void DebugIndicator::PrintPos() const {
    const Int2 cell = MapSystem::PathFindingGrid.GetXY(Owner().WorldPosition().Xy());
    KorvaneFramework::Log::Info("({0}, {1})", cell.X, cell.Y);
}

void DebugIndicator::SetPos(Int2 cell) {
    const Float2 at = MapSystem::PathFindingGrid.GetCenter(cell);
    Owner().SetWorldPosition({at.X, at.Y, 0});
}

} // namespace Dusktide
