#pragma once

#include "workshop/Render.h"

#include <array>
#include <filesystem>
#include <string>
#include <vector>

namespace Workshop {

constexpr int MostPage = 2048; // pixels along the side of the largest page

struct AtlasSprite {
    std::string Name;
    Engine::Picture Picture;
    Engine::Float2 Size;           // canvas units or art pixels
    std::array<float, 4> Border{}; // left, bottom, right, top; in the units of Size
    float Shift = 0;               // as Sprite::Shift
};

// Packs the pictures into pages and writes Atlas/<name>.atlas.json with its pages beside it.
void WriteAtlas(const std::filesystem::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites,
                float pixelsPerUnit = 0);

// Where each picture goes: a page and its lower left corner. Highest first in shelves, the rest of a shelf filled by
// what fits in.
struct Slot {
    int Page = 0;
    Int2 At;
};
std::vector<Slot> Pack(const std::vector<Int2>& sizes, Int2 page);

} // namespace Workshop
