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

using PageSet = uint64_t; // one bit for each page

// Pictures, one page or several of the same size. Row 0 is the bottom row, so v grows with y. Colours go in with
// straight alpha and are kept multiplied by it: filtering then leaves no dark seams.
//
// A page is on the graphics card from when it is first drawn. One with a loader leaves it again with its scene, or when
// the memory is wanted for others and it hasn't been seen for longest, so nobody has to know what a scene needs.
class Texture {
public:
    static constexpr int MostPages = 64; // as content/shaders/*.vert count them

    Texture(Int2 size, int pages, TextureFilter filter = TextureFilter::Smooth,
            TextureKind kind = TextureKind::Picture);
    ~Texture();
    Texture(const Texture&) = delete;

    Int2 Size() const { return m_Size; }
    int Pages() const { return static_cast<int>(m_Layers.size()); }
    TextureKind Kind() const { return m_Kind; }
    void SetPixels(int page, Rect area, std::span<const uint32_t> rgba); // area in whole pixels
    void SetBytes(int page, Rect area, std::vector<uint8_t> bytes);      // as the card wants them

    // Where the pages come from: a few rows at a time, since memory for whole pages takes longer to get than the pages
    // take to unpack. Smaller copies of each page, half and a quarter as wide, come with it. False: the page isn't
    // there yet; nothing of it is shown, and it is asked for again when it is next drawn.
    static constexpr int AtlasLevels = 3;
    using TakeRows = std::function<void(int level, int firstRow, std::span<const uint8_t> rows)>;
    using Loader = std::function<bool(int page, const TakeRows& take)>;
    void SetLoader(Loader loader) { m_Loader = std::move(loader); }

    // Until the scene is left, these pages stay, seen or not. They come one a draw, while nothing else does: one that
    // comes when it is first seen, in the middle of a battle, costs a frame there. Later ones only get their room now:
    // making more means to copy all that is there.
    void Expect(PageSet pages, PageSet later = 0) {
        m_Expected = pages;
        m_Later = later;
    }
    bool Has(PageSet pages); // all of these; brings what is expected, as a draw does. True without a graphics card.

    // Brings these pages to the graphics card and returns the texture's name there; 0 without a graphics card.
    unsigned Handle(PageSet pages = ~PageSet{0}, bool isUrgent = true);
    std::span<const float> Layers() const { return m_Layers; } // where each page is in it; below 0: nowhere

    // Takes all pages that can be loaded again off the graphics card, but for those of pictures that were seen to the
    // last. When another scene begins, behind the waiting.
    static void LeaveScene();

    // For what nobody sees yet: brings only so many of the pages as leave the frame short. False when others wait.
    bool Prepare(PageSet pages);
    static inline bool IsHidden = false; // all that is drawn: it comes in the same way, and shows when it is there
    static bool IsComplete();            // whether the last frame had time for all that it drew

    // Bytes on the graphics card, of all textures together.
    struct MemoryUse {
        int64_t Now, Most;
    };
    static MemoryUse Memory();

private:
    void Create(int layers); // has no handle after that when the card's memory is full
    void Release();
    bool IsRefused(); // by a full card, what it was just asked for; what is on no screen makes room then
    void Bring(PageSet seen, bool isUrgent);
    int FindLayer() const;
    void Grow(int layers);
    void CopyFrom(unsigned old, int layers) const;
    int Levels() const;
    int64_t Bytes() const;
    void MakeRoom(int64_t bytes) const;
    void Upload(int layer, int level, Rect area, std::span<const uint8_t> bytes) const;

    Int2 m_Size;
    TextureFilter m_Filter;
    TextureKind m_Kind;
    unsigned m_Handle = 0;
    int m_Context = 0, m_Capacity = 0; // in layers
    int m_Skipped = 0;                 // of the larger copies, since the screen is small or the card full
    int m_LastSeen = 0;                // as Device counts pictures
    int m_AsksAgain = 0;               // from this picture on, after a refusal
    std::vector<float> m_Layers;       // of each page
    std::vector<int> m_PageLastSeen;
    PageSet m_Expected = 0, m_Later = 0;
    size_t m_Turn = 0;       // of them
    bool m_IsPutOff = false; // some of the pages last asked for

    struct Pixels {
        int Page;
        Rect Area;
        std::vector<uint8_t> Bytes;
    };
    std::vector<Pixels> m_Pixels; // kept, for a new context
    size_t m_Uploaded = 0;        // of them
    Loader m_Loader;
};

void MultiplyByAlpha(std::span<uint32_t> rgba);

} // namespace Engine
