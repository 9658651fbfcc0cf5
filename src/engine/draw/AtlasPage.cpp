/*
 * Writes and reads the pixel files of atlas pages: a plain header, then one zstd stream of levels
 * from the largest down, each half as wide and high as the one before, four bytes a pixel.
 * SaveAtlasPage builds the levels with Halve and packs them in one go. LoadAtlasPage unpacks them
 * in strips and hands each to take. A file may also hold just the largest level; the smaller ones
 * are then made from its strips.
 */
#include "engine/draw/AtlasPage.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <zstd.h>

#include <cstring>
#include <fstream>

namespace Engine {
namespace {

// 64 halves evenly six times, so the smaller levels of neighbouring strips meet without a gap.
constexpr int RowsAtOnce = 64;

// Written and compared as 16 raw bytes, so changing a field changes the file format.
struct Header {
    char Magic[4] = {'P', 'A', 'G', '1'};
    int32_t Width = 0, Height = 0, Levels = 0;
};

// The average of each two by two pixels; right for colours that are multiplied by their alpha.
std::vector<uint8_t> Halve(const std::vector<uint8_t>& pixels, int width, int height) {
    std::vector<uint8_t> half(static_cast<size_t>(width / 2) * (height / 2) * 4);
    const auto at = [&](size_t pixel) {
        uint32_t color;
        std::memcpy(&color, &pixels[pixel * 4], sizeof color);
        return color;
    };
    // Each channel gets 16 bits: four times 255 plus 2 is 1022, so nothing spills into its
    // neighbour. The 2 rounds: 10, 10, 11 and 11 make 42, and 44 >> 2 is 11.
    constexpr uint32_t mask = 0x00FF00FF, rounding = 0x00020002; // two channels at once
    size_t to = 0;
    // An odd last row or column is dropped, matching width / 2 and height / 2.
    for (int y = 0; y + 1 < height; y += 2)
        for (int x = 0; x + 1 < width; x += 2, to += 4) {
            const size_t above = static_cast<size_t>(y) * width + x, below = above + width;
            uint32_t even = rounding, odd = rounding;
            for (const uint32_t color : {at(above), at(above + 1), at(below), at(below + 1)}) {
                even += color & mask;
                odd += color >> 8 & mask;
            }
            const uint32_t mean = (even >> 2 & mask) | (odd >> 2 & mask) << 8;
            std::memcpy(&half[to], &mean, sizeof mean);
        }
    return half;
}

// Fills into completely or fails. The reader and packed.pos keep their place, so successive calls
// read on in the same stream.
bool Unpack(ZSTD_DCtx* reader, ZSTD_inBuffer& packed, std::span<uint8_t> into) {
    ZSTD_outBuffer unpacked{into.data(), into.size(), 0};
    while (unpacked.pos < unpacked.size) {
        const size_t before = unpacked.pos + packed.pos;
        if (ZSTD_isError(ZSTD_decompressStream(reader, &unpacked, &packed))) return false;
        if (unpacked.pos + packed.pos == before) return false; // the file ends early
    }
    return true;
}

} // namespace

bool SaveAtlasPage(const Picture& page, const std::filesystem::path& file) {
    const Header header{.Width = page.Size.X, .Height = page.Size.Y, .Levels = Texture::AtlasLevels};
    std::vector<uint32_t> pixels = page.Pixels;
    MultiplyByAlpha(pixels);
    std::vector<uint8_t> level(pixels.size() * 4), all;
    std::memcpy(level.data(), pixels.data(), level.size());
    for (int i = 0; i < header.Levels; ++i) {
        if (i > 0) level = Halve(level, header.Width >> (i - 1), header.Height >> (i - 1));
        all.insert(all.end(), level.begin(), level.end());
    }

    std::vector<char> packed(ZSTD_compressBound(all.size()));
    packed.resize(ZSTD_compress(packed.data(), packed.size(), all.data(), all.size(), 3));
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof header);
    out.write(packed.data(), static_cast<std::streamsize>(packed.size()));
    // Also false when the file couldn't be opened or an earlier write failed, as the stream keeps
    // its error.
    if (out.flush()) return true;
    EngineLog::Error("can't write the atlas page " + file.string());
    return false;
}

void LoadAtlasPage(const std::filesystem::path& file, Int2 size, const Texture::TakeRows& take) {
    const std::string bytes = Files::Read(file).value_or("");
    Header header;
    if (bytes.size() > sizeof header) std::memcpy(&header, bytes.data(), sizeof header);
    // A page holds one level or all of them. Other counts fail the comparison below, as does a
    // file too short for a header, whose sizes stay 0.
    const int levels = header.Levels == 1 ? 1 : Texture::AtlasLevels;
    const Header expected{.Width = size.X, .Height = size.Y, .Levels = levels};
    if (std::memcmp(&header, &expected, sizeof header) != 0) {
        EngineLog::Error("no atlas page of the atlas's size: " + file.string());
        return;
    }

    static ZSTD_DCtx* const reader = ZSTD_createDCtx(); // kept for its memory, as are the rows
    static std::vector<uint8_t> rows;
    // A damaged page may have left the reader in the middle of a stream.
    ZSTD_DCtx_reset(reader, ZSTD_reset_session_only);
    ZSTD_inBuffer packed{bytes.data() + sizeof header, bytes.size() - sizeof header, 0};
    for (int level = 0; level < header.Levels; ++level) {
        const int width = size.X >> level, height = size.Y >> level;
        for (int row = 0; row < height; row += RowsAtOnce) {
            // The last strip may be shorter: of 1360 rows, 21 strips take 1344 and 16 are left.
            rows.resize(static_cast<size_t>(width) * std::min(RowsAtOnce, height - row) * 4);
            if (!Unpack(reader, packed, rows)) {
                EngineLog::Error("damaged atlas page: " + file.string());
                return;
            }
            // The buffer is refilled for the next strip, so take must be done with it when it
            // returns.
            take(level, row, rows);
            // Runs only when the file holds one level. A full strip at row 64 becomes 32 rows at
            // row 32 of level 1, and each further level is halved from the one just made.
            for (int smaller = header.Levels; smaller < Texture::AtlasLevels; ++smaller) {
                const int from = smaller - 1;
                rows = Halve(rows, size.X >> from, std::min(RowsAtOnce, height - row) >> from);
                take(smaller, row >> smaller, rows);
            }
        }
    }
}

} // namespace Engine
