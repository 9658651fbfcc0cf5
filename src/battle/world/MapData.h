#pragma once

#include "battle/world/NativeGrid.h"
#include "engine/reflect/Reflect.h"

#include <string_view>

namespace Dusktide {

// The cells of a battlefield, drawn in a .map file as one sees them from above. The first line says where its lower
// left corner lies; all cells are one world unit wide.
//
//     -8,-12
//     ..####..    .  free ground
//     ..#  #..    #  wall
//     ..#+##..    +  door: to be broken open
//     ...oo...    o  low thing, such as a car: blocks the way, but not the view
//                    a blank is free ground too: the inside of a house
struct MapData {
    NativeGrid<GridNode> Grid;     // who can walk where
    NativeGrid<GridNode> WallGrid; // what can be seen through

    static MapData Read(std::string_view text); // throws what is wrong, by line
};
REFLECT(MapData)

} // namespace Dusktide
