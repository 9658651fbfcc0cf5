#pragma once

#include "battle/map/MapData.h"
#include "engine/draw/Ground.h"

namespace Dusktide {

// Paints the ground of a map: streets, pavements and grass with soft corners, and what lies about on them.
class GroundPainter {
public:
    GroundPainter(const MapData& map, Ground& ground) : m_Map(map), m_Ground(ground) {}
    void Paint();
    void AddLight(Float2 at, float radius, Color color);
    void Place(const char* picture, Float2 at, float size = 1, float turn = 0, Color color = White);

private:
    struct Field;
    MapData::GroundLook LookOf(char ground, Color fill, Color rim) const; // as everywhere, unless the map says more
    void Cover(std::string_view signs, Color color, Color rim);
    void Fill(const Field& field, float level, Color color);
    void PaintGrass();
    void PaintHouse(Int2 cell);
    void PaintTiles(Int2 cell);
    void Scatter(Int2 cell);
    void Litter(Int2 cell, const std::vector<std::string>& pictures);
    void FillRect(Float2 min, Float2 max, std::span<const Color> colors);

    const MapData& m_Map;
    Ground& m_Ground;
};

} // namespace Dusktide
