#pragma once

#include "engine/core/Math.h"
#include "tables/Constant.h"

#include <algorithm>
#include <vector>

namespace Dusktide {

using namespace Engine;

// A cell of the battlefield. In the walkable grid a unit may stand on it or not; in the wall grid it lets sight and
// shots pass or not.
struct GridNode {
    bool IsWalkable = false;
    int Cost = 0; // below Constant::BlockCost paths lead through, walkable or not: a door is to be broken open

    bool IsPassable() const { return IsWalkable || Cost < Constant::BlockCost; }
    friend constexpr bool operator==(GridNode, GridNode) = default;
};

// Square cells over a part of the world. Outside of it every cell is a default one, and writing does nothing.
template <class T> class NativeGrid {
public:
    int Width = 0, Height = 0;
    float CellSize = 1;
    Float3 OriginalPos;       // the lower left corner of cell (0, 0)
    std::vector<T> GridArray; // row after row, from the lowest
    int Changes = 0;          // since it was made

    NativeGrid() = default;
    NativeGrid(int width, int height, float cellSize, Float3 originalPos, T cell = {})
        : Width(width), Height(height), CellSize(cellSize), OriginalPos(originalPos),
          GridArray(static_cast<size_t>(width) * height, cell) {}

    bool IsInGrid(Int2 cell) const { return cell.X >= 0 && cell.Y >= 0 && cell.X < Width && cell.Y < Height; }
    int GetIndex(int x, int y) const { return x + y * Width; }
    Int2 GetXYByIndex(int index) const { return {index % Width, index / Width}; }

    T GetGridObject(int x, int y) const { return IsInGrid({x, y}) ? GridArray[GetIndex(x, y)] : T{}; }
    T GetGridObject(Int2 cell) const { return GetGridObject(cell.X, cell.Y); }
    void SetGridObject(int x, int y, T value) {
        if (!IsInGrid({x, y})) return;
        GridArray[GetIndex(x, y)] = value;
        ++Changes;
    }

    Float3 GetWorldPosition(int x, int y) const { // the cell's lower left corner
        return OriginalPos + Float3{static_cast<float>(x), static_cast<float>(y), 0} * CellSize;
    }
    Float2 GetCenter(Int2 cell) const {
        return GetWorldPosition(cell.X, cell.Y).Xy() + Float2{CellSize * 0.5f, CellSize * 0.5f};
    }
    Int2 GetXY(Float2 position) const { // may lie outside
        const Float2 at = (position - OriginalPos.Xy()) / CellSize;
        return {FloorToInt(at.X), FloorToInt(at.Y)};
    }
    Int2 GetXY(Float3 position) const { return GetXY(position.Xy()); }
    bool IsValidate(Float3 position) const { return IsInGrid(GetXY(position)); }

    void ValidateGridPosition(int& x, int& y) const { // moves it into the grid
        x = std::clamp(x, 0, std::max(Width - 1, 0));
        y = std::clamp(y, 0, std::max(Height - 1, 0));
    }
    Float3 MakePosInCell(Float3 position, Int2 cell) const { // moves it just inside the cell
        constexpr float edge = 0.01f;
        const Float3 corner = GetWorldPosition(cell.X, cell.Y);
        return {std::clamp(position.X, corner.X + edge, corner.X + CellSize - edge),
                std::clamp(position.Y, corner.Y + edge, corner.Y + CellSize - edge), position.Z};
    }
    Rect GetArea() const { return {OriginalPos.X, OriginalPos.Y, Width * CellSize, Height * CellSize}; }
};

} // namespace Dusktide
