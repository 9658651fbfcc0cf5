#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

namespace Engine {

// Pixels in memory: 8-bit RGBA, red in the lowest byte, straight alpha, the bottom row first.
struct Picture {
    Int2 Size;
    std::vector<uint32_t> Pixels;

    Picture() = default;
    explicit Picture(Int2 size) : Size(size), Pixels(static_cast<size_t>(size.X) * size.Y) {}
    uint32_t& At(int x, int y) { return Pixels[static_cast<size_t>(y) * Size.X + x]; }
    uint32_t At(int x, int y) const { return Pixels[static_cast<size_t>(y) * Size.X + x]; }
};

// From outside: PNG or JPEG, and no side longer than that. Nothing for anything else.
std::optional<Picture> ReadPicture(std::string_view bytes, int longestSide);
bool SavePng(const Picture& picture, const std::filesystem::path& file);

} // namespace Engine
