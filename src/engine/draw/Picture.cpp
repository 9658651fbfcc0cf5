/*
 * Reads PNG and JPEG bytes into pixels and writes pixels out as PNG. The size is taken from the
 * file's own header and checked before SDL_image decodes anything. Both directions turn the rows
 * over, because SDL has the top row first and a Picture the bottom one.
 */
#include "engine/draw/Picture.h"

#include "engine/core/Log.h"

#include <SDL2/SDL_image.h>

#include <cstring>
#include <memory>

namespace Engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// What the file says of itself, before anybody makes room for it; nothing unless it is a PNG or a JPEG.
Int2 SizeOf(std::string_view bytes) {
    // Two bytes, the high one first; past the end it gives 0.
    const auto word = [&](size_t at) {
        return at + 1 < bytes.size() ? static_cast<uint8_t>(bytes[at]) << 8 | static_cast<uint8_t>(bytes[at + 1]) : 0;
    };
    // A PNG has its width at byte 16 and its height at 20, four bytes each. The upper halves must
    // be 0, so a side of 65536 or more gives no size.
    if (bytes.starts_with("\x89PNG") && !word(16) && !word(20)) return {word(18), word(22)};
    if (!bytes.starts_with("\xFF\xD8")) return {};
    // A segment's length counts its own two bytes but not the two of the marker: one at 2 with
    // length 16 is followed by one at 20.
    for (size_t at = 2; at + 9 < bytes.size(); at += 2 + static_cast<size_t>(word(at + 2))) {
        const int marker = word(at);
        // These markers begin a frame, except for the three left out, which lie in the same range.
        // The height stands before the width.
        const bool hasSize =
            marker >= 0xFFC0 && marker <= 0xFFCF && marker != 0xFFC4 && marker != 0xFFC8 && marker != 0xFFCC;
        if (hasSize) return {word(at + 7), word(at + 5)};
    }
    return {};
}

} // namespace

std::optional<Picture> ReadPicture(std::string_view bytes, int longestSide) {
    const Int2 size = SizeOf(bytes);
    // Also turns away what SizeOf couldn't read, as its sides are 0.
    if (size.X < 1 || size.Y < 1 || size.X > longestSide || size.Y > longestSide) return {};
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 1 hands the source over to be closed, even when loading fails.
    Surface loaded{IMG_Load_RW(source, 1), SDL_FreeSurface};
    if (loaded && loaded->format->format != SDL_PIXELFORMAT_ABGR8888)
        loaded = {SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_ABGR8888, 0), SDL_FreeSurface};
    if (!loaded) {
        EngineLog::Error(std::string("can't read a picture from outside: ") + SDL_GetError());
        return {};
    }
    Picture picture({loaded->w, loaded->h});
    for (int y = 0; y < loaded->h; ++y) {
        // A row in SDL may be longer than its pixels, so the pitch leads to the next one.
        const auto* row = static_cast<const char*>(loaded->pixels) + static_cast<size_t>(y) * loaded->pitch;
        std::memcpy(&picture.At(0, loaded->h - 1 - y), row, static_cast<size_t>(loaded->w) * 4);
    }
    return picture;
}

bool SavePng(const Picture& picture, const std::filesystem::path& file) {
    Picture flipped(picture.Size);
    const auto width = static_cast<size_t>(picture.Size.X);
    for (int y = 0; y < picture.Size.Y; ++y)
        std::memcpy(&flipped.At(0, picture.Size.Y - 1 - y), &picture.Pixels[y * width], width * 4);
    // The surface uses the memory of the flipped picture, which therefore has to outlive it.
    const Surface surface{SDL_CreateRGBSurfaceWithFormatFrom(flipped.Pixels.data(), picture.Size.X, picture.Size.Y, 32,
                                                             picture.Size.X * 4, SDL_PIXELFORMAT_ABGR8888),
                          SDL_FreeSurface};
    if (surface && IMG_SavePNG(surface.get(), file.c_str()) == 0) return true;
    EngineLog::Error("can't write the picture " + file.string() + ": " + SDL_GetError());
    return false;
}

} // namespace Engine
