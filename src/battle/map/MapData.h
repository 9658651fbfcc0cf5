#pragma once

#include "battle/map/NativeGrid.h"
#include "engine/reflect/Reflect.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Dusktide {

// A battlefield, drawn in a .map file as one sees it from above. The first line says where its lower left corner lies;
// all cells are one world unit wide. Then come the things that stand there, by letters, and an empty line.
//
//     -8,-12
//     T tree pine        one or the other
//     A house_red
//     : #5b6068 #252a3a ground/slab    a ground's own colour, that of its edge, and what lies on it; see GroundPainter
//
//     ,,AAAA,T:..|...    .  street     |  with a line in its middle, or - across
//     ,,AAAA,,:..|...    ,  grass      :  pavement      _  earth
//                                                                ;  more earth, in another colour
//     ,,####,,:..|oo.    #  wall       o  low thing: blocks the way, but not the view
//     ,,#  #,,:..|...       a blank is the floor inside a house; = tiles, in hospitals and the like
//     ,,#+##,,:..|~~~    +  door: to be broken open   ~  water
struct MapData {
    NativeGrid<GridNode> Grid;     // who can walk where, before anything stands there
    NativeGrid<GridNode> WallGrid; // what can be seen through
    std::map<char, std::vector<std::string>> Things;

    struct GroundLook {
        std::optional<Color> Fill, Rim;
        std::vector<std::string> Litter; // pictures
    };
    std::map<char, GroundLook> Looks; // of grounds that look different here

    char SignAt(Int2 cell) const { return Grid.IsInGrid(cell) ? Rows[static_cast<size_t>(cell.Y)][cell.X] : 0; }
    char GroundAt(Int2 cell) const; // under whatever stands there

    static MapData Read(std::string_view text); // throws what is wrong, by line

private:
    std::vector<std::string> Rows; // from the lowest
};
REFLECT(MapData)

} // namespace Dusktide
