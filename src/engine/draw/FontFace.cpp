/*
 * Opens one font file with two libraries: HarfBuzz turns text into glyph indices and advances,
 * FreeType draws a glyph by its index. An index holds for the face that gave it, so characters
 * must first be led to the right face with PartOf. That looks beyond the main file into smaller
 * ones, which are opened on demand and kept. Shape measures in font sizes, Draw in pixels.
 */
#include "engine/draw/FontFace.h"

#include "engine/assets/Arrival.h"
#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include <hb.h>

#include <cmath>
#include <cstring>

namespace Engine {
namespace {

constexpr char32_t CharactersInPart = 512; // tools/web/pack.py

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// FreeType counts in 64ths of a pixel: 1.5 becomes 96.
FT_Pos Fixed26(float pixels) { return std::lround(pixels * 64); }

FT_Glyph AddRim(FT_Glyph glyph, float width) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(Library(), &stroker);
    FT_Stroker_Set(stroker, Fixed26(width), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border, which is filled when rendered, so the result is the whole letter
    // grown by width and not a hollow ring. The last argument frees the glyph that it replaces.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
    return glyph;
}

// Adds an empty pixel on each side and turns the rows over, as FreeType's first row is the top
// one. A bitmap of 10 by 12 becomes 12 by 14, and its top row lands in row 12, below the empty row
// 13. The offset moves by one pixel to match.
GlyphPicture Copy(const FT_BitmapGlyph drawn) {
    const FT_Bitmap& bitmap = drawn->bitmap;
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (width == 0 || height == 0) return {};
    GlyphPicture picture{{width + 2, height + 2}, {drawn->left - 1, drawn->top - height - 1}, {}};
    picture.Coverage.resize(static_cast<size_t>(width + 2) * (height + 2));
    for (int y = 0; y < height; ++y)
        std::memcpy(&picture.Coverage[static_cast<size_t>(height - y) * (width + 2) + 1],
                    bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch, static_cast<size_t>(width));
    return picture;
}

} // namespace

struct FontFace::Handles {
    FT_Face Face = nullptr;
    hb_font_t* Font = nullptr;
    hb_buffer_t* Buffer = hb_buffer_create();
    float Unit = 0.001f; // in font sizes

    ~Handles() {
        hb_buffer_destroy(Buffer);
        hb_font_destroy(Font);
        if (Face) FT_Done_Face(Face);
    }
};

FontFace::FontFace(const std::string& file, int index, bool embolden)
    : m_Handles(std::make_unique<Handles>()), m_File(file), m_Embolden(embolden) {
    // On failure both handles stay null; Has then answers false, Shape adds nothing and Draw
    // returns an empty picture.
    if (FT_New_Face(Library(), file.c_str(), index, &m_Handles->Face) != 0) {
        EngineLog::Error("can't read the font " + file);
        return;
    }
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(index));
    m_Handles->Font = hb_font_create(face);
    m_Handles->Unit = 1.0f / static_cast<float>(hb_face_get_upem(face));
    // The font holds its own references to face and blob, so these can be released here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(m_Handles->Face, FT_SFNT_OS2));
    // Fonts may lack this table or the height in it; the member then keeps its initial value.
    if (table && table->sCapHeight > 0) m_CapitalHeight = static_cast<float>(table->sCapHeight) * m_Handles->Unit;
}

// Stands here because the unique_ptr can delete Handles only where that type is complete.
FontFace::~FontFace() = default;

bool FontFace::Has(char32_t character) const {
    return m_Handles->Face && FT_Get_Char_Index(m_Handles->Face, character) != 0;
}

const FontFace* FontFace::PartOf(char32_t character) const {
    if (Has(character)) return this;
    // The number is that of a block of 512 characters: U+4E2D is 20013, and 20013 / 512 gives part
    // 39.
    for (const std::string& name : {std::string("signs"), std::to_string(character / CharactersInPart)}) {
        const auto [part, isNew] = m_Parts.try_emplace(name);
        if (isNew) {
            const std::string address = "fonts/" + name + "-" + std::filesystem::path(m_File).filename().string();
            if (Arrival::Awaits(address)) {
                // The entry is removed so that a later call asks again; null tells the caller that
                // the part is still on its way. A file that isn't found keeps its empty entry and
                // is not looked for twice.
                m_Parts.erase(part);
                return nullptr;
            }
            if (const auto file = Files::FindContent(address))
                part->second = std::make_unique<FontFace>(file->string(), 0, m_Embolden);
        }
        if (part->second && part->second->Has(character)) return part->second.get();
    }
    // No part has the character, so this face stands in with its sign for missing glyphs.
    return this;
}

// Appends to glyphs without clearing them. The buffer is shared by all calls on this face, so two
// threads must not shape with it at once, although the method is const.
void FontFace::Shape(std::string_view text, std::vector<Glyph>& glyphs) const {
    if (!m_Handles->Font) return;
    hb_buffer_t* buffer = m_Handles->Buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(m_Handles->Font, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float unit = m_Handles->Unit;
    // Positions come in the font's own units: with 1000 to the em, an advance of 500 becomes 0.5.
    // The cluster is the byte in text at which the glyph's character begins.
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back(
            {infos[i].codepoint,
             static_cast<float>(places[i].x_advance) * unit,
             {static_cast<float>(places[i].x_offset) * unit, static_cast<float>(places[i].y_offset) * unit},
             infos[i].cluster});
}

GlyphPicture FontFace::Draw(uint32_t index, const GlyphStyle& style) const {
    const FT_Face face = m_Handles->Face;
    FT_Glyph glyph = nullptr;
    // At 72 dots per inch a point is a pixel, so Size counts pixels. Embedded bitmaps are refused
    // because the steps below need outlines.
    if (!face || FT_Set_Char_Size(face, 0, Fixed26(style.Size), 72, 72) != 0 ||
        FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0)
        return {};
    if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        FT_Outline& outline = face->glyph->outline;
        if (m_Embolden) FT_Outline_Embolden(&outline, Fixed26(style.Size / 20));
        // Fractions of 0x10000: 0x3800 is about 0.22, so a point 100 above the baseline moves 22
        // to the right.
        constexpr FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        if (style.Slanted) FT_Outline_Transform(&outline, &slant);
        FT_Outline_Translate(&outline, Fixed26(style.Shift), 0);
    }
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
    if (style.Outline > 0) glyph = AddRim(glyph, style.Outline);
    GlyphPicture picture;
    // On success the bitmap replaces the outline and frees it; on failure glyph is still the
    // outline. Either way one glyph is left to release.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0)
        picture = Copy(reinterpret_cast<FT_BitmapGlyph>(glyph));
    FT_Done_Glyph(glyph);
    return picture;
}

} // namespace Engine
