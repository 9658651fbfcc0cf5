#pragma once

#include "workshop/Render.h"

#include <array>
#include <filesystem>
#include <string>
#include <vector>

namespace Workshop {

struct AtlasSprite {
    std::string Name;
    Engine::Picture Picture;
    Engine::Float2 Size;           // canvas units or art pixels
    std::array<float, 4> Border{}; // left, bottom, right, top; in the units of Size
    float Shift = 0;               // as Sprite::Shift
    std::string Group;             // what is seen together
};

// Packs the pictures into pages and writes Atlas/<name>.atlas.json with its pages beside it. Each group lies on as few
// pages as can be, since the game loads those that it shows.
void WriteAtlas(const std::filesystem::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites);

// Battle art is drawn in one call, so its pages are the layers of one texture.
void WriteBattleAtlas(const std::filesystem::path& folder, const std::string& name,
                      const std::vector<AtlasSprite>& sprites, float pixelsPerUnit);

// Where each picture goes: a page and its lower left corner. Highest first in shelves, the rest of a shelf filled by
// what fits in.
struct Slot {
    int Page = 0;
    Int2 At;
};
std::vector<Slot> Pack(const std::vector<Int2>& sizes, Int2 page);

// Group by group; neighbours share a page where all of both fits into the shared size. When that is a whole page, any
// groups do.
std::vector<Slot> PackGroups(const std::vector<Int2>& sizes, const std::vector<std::string>& groups, Int2 page,
                             Int2 shared);

} // namespace Workshop
