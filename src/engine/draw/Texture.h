#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace Engine {

enum class TextureFilter { Smooth, Point };

// What a page holds. An atlas page comes with smaller copies of itself, so that far-off pictures don't shimmer; glyph
// pages hold one byte a pixel, how much of it is covered, which shaders read as white.
enum class TextureKind { Picture, AtlasPage, Glyphs };

// Pictures on the graphics card, one page or several of the same size. Row 0 is the bottom row, so v grows with y.
// Colours go in with straight alpha and are kept multiplied by it: filtering then leaves no dark seams. Pixels are
// uploaded when the texture is next drawn.
class Texture {
public:
    Texture(Int2 size, int pages, TextureFilter filter = TextureFilter::Smooth,
            TextureKind kind = TextureKind::Picture);
    ~Texture();
    Texture(const Texture&) = delete;

    Int2 Size() const { return m_Size; }
    int Pages() const { return m_Pages; }
    TextureKind Kind() const { return m_Kind; }
    void SetPixels(int page, Rect area, std::span<const uint32_t> rgba); // area in whole pixels
    unsigned Handle(); // uploads what is new; 0 without a graphics card

    void SetBytes(int page, Rect area, std::vector<uint8_t> bytes); // as the card wants them

    // Where the pages come from when the texture is first drawn: a few rows at a time, since memory for whole pages
    // takes longer to get than the pages take to unpack. Smaller copies of each page, half and a quarter as wide, come
    // with it.
    static constexpr int AtlasLevels = 3;
    using TakeRows = std::function<void(int level, int firstRow, std::span<const uint8_t> rows)>;
    // False: the page isn't there yet, and is asked for again when the texture is next drawn.
    using Loader = std::function<bool(int page, const TakeRows& take)>;
    void SetLoader(Loader loader) { m_Loader = std::move(loader); }

private:
    void Create();
    void Upload(int page, int level, Rect area, std::span<const uint8_t> bytes) const;

    Int2 m_Size;
    int m_Pages;
    TextureFilter m_Filter;
    TextureKind m_Kind;
    unsigned m_Handle = 0;
    struct Pixels {
        int Page;
        Rect Area;
        std::vector<uint8_t> Bytes;
    };
    std::vector<Pixels> m_New;
    Loader m_Loader;
    int m_LoadedPages = 0;
};

void MultiplyByAlpha(std::span<uint32_t> rgba);

} // namespace Engine
