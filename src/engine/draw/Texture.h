#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Engine {

enum class TextureFilter { Smooth, Point };

// What a page holds. An atlas page comes with smaller copies of itself, so that far-off pictures don't shimmer; glyph
// pages hold one byte a pixel, how much of it is covered.
enum class TextureKind { Picture, AtlasPage, Glyphs };

// Pictures on the graphics card, one page or several of the same size. Row 0 is the bottom row, so v grows with y.
// Colours go in with straight alpha and are kept multiplied by it: filtering then leaves no dark seams. Pixels may be
// set on any thread while nobody draws the texture; they are uploaded when it is first drawn.
class Texture {
public:
    Texture(Int2 size, int pages, TextureFilter filter = TextureFilter::Smooth,
            TextureKind kind = TextureKind::Picture);
    ~Texture();
    Texture(const Texture&) = delete;

    Int2 Size() const { return m_Size; }
    int Pages() const { return m_Pages; }
    void SetPixels(int page, Rect area, std::span<const uint32_t> rgba); // area in whole pixels
    unsigned Handle(); // uploads what is new; 0 without a graphics card

    static constexpr int AtlasLevels = 3;                                      // full size, half, quarter
    void SetBytes(int page, int level, Rect area, std::vector<uint8_t> bytes); // as the card wants them

private:
    void Create();

    Int2 m_Size;
    int m_Pages;
    TextureFilter m_Filter;
    TextureKind m_Kind;
    unsigned m_Handle = 0;
    struct Upload {
        int Page, Level;
        Rect Area;
        std::vector<uint8_t> Bytes;
    };
    std::vector<Upload> m_Uploads;
};

void MultiplyByAlpha(std::span<uint32_t> rgba);

} // namespace Engine
