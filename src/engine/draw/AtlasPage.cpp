#include "engine/draw/AtlasPage.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <zstd.h>

#include <cstring>
#include <fstream>

namespace Engine {
namespace {

constexpr int RowsAtOnce = 64;

struct Header {
    char Magic[4] = {'P', 'A', 'G', '1'};
    int32_t Width = 0, Height = 0, Levels = 0;
};

// The average of each two by two pixels; right for colours that are multiplied by their alpha.
std::vector<uint8_t> Halve(const std::vector<uint8_t>& pixels, int width, int height) {
    std::vector<uint8_t> half(static_cast<size_t>(width / 2) * (height / 2) * 4);
    size_t to = 0;
    for (int y = 0; y + 1 < height; y += 2) {
        const uint8_t* row = &pixels[static_cast<size_t>(y) * width * 4];
        for (int x = 0; x + 1 < width; x += 2, row += 8)
            for (int channel = 0; channel < 4; ++channel) {
                const uint8_t* at = row + channel;
                half[to++] = static_cast<uint8_t>((at[0] + at[4] + at[width * 4] + at[width * 4 + 4] + 2) / 4);
            }
    }
    return half;
}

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
    if (out.flush()) return true;
    EngineLog::Error("can't write the atlas page " + file.string());
    return false;
}

void LoadAtlasPage(const std::filesystem::path& file, Int2 size, const Texture::TakeRows& take) {
    const std::string bytes = Files::Read(file).value_or("");
    Header header;
    const Header expected{.Width = size.X, .Height = size.Y, .Levels = Texture::AtlasLevels};
    if (bytes.size() > sizeof header) std::memcpy(&header, bytes.data(), sizeof header);
    if (std::memcmp(&header, &expected, sizeof header) != 0) {
        EngineLog::Error("no atlas page of the atlas's size: " + file.string());
        return;
    }

    static ZSTD_DCtx* const reader = ZSTD_createDCtx(); // kept for its memory, as are the rows
    static std::vector<uint8_t> rows;
    ZSTD_DCtx_reset(reader, ZSTD_reset_session_only);
    ZSTD_inBuffer packed{bytes.data() + sizeof header, bytes.size() - sizeof header, 0};
    for (int level = 0; level < header.Levels; ++level) {
        const int width = size.X >> level, height = size.Y >> level;
        for (int row = 0; row < height; row += RowsAtOnce) {
            rows.resize(static_cast<size_t>(width) * std::min(RowsAtOnce, height - row) * 4);
            if (!Unpack(reader, packed, rows)) {
                EngineLog::Error("damaged atlas page: " + file.string());
                return;
            }
            take(level, row, rows);
        }
    }
}

} // namespace Engine
