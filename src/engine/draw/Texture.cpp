#include "engine/draw/Texture.h"

#include "engine/draw/Device.h"

#include <GLES3/gl3.h>

#include <cstring>

namespace Engine {

void MultiplyByAlpha(std::span<uint32_t> rgba) {
    for (uint32_t& pixel : rgba) {
        const uint32_t alpha = pixel >> 24;
        // Two channels at a time; (x + 128 + ((x + 128) >> 8)) >> 8 is x / 255, rounded.
        uint32_t redBlue = (pixel & 0xFF00FF) * alpha + 0x800080;
        redBlue = ((redBlue + ((redBlue >> 8) & 0xFF00FF)) >> 8) & 0xFF00FF;
        uint32_t green = ((pixel >> 8) & 0xFF) * alpha + 0x80;
        green = (green + (green >> 8)) & 0xFF00;
        pixel = redBlue | green | alpha << 24;
    }
}

Texture::Texture(Int2 size, int pages, TextureFilter filter, TextureKind kind)
    : m_Size(size), m_Pages(pages), m_Filter(filter), m_Kind(kind) {}

Texture::~Texture() {
    if (m_Handle) Device::DeleteTexture(m_Handle);
}

void Texture::SetPixels(int page, Rect area, std::span<const uint32_t> rgba) {
    std::vector<uint32_t> pixels(rgba.begin(), rgba.end());
    MultiplyByAlpha(pixels);
    std::vector<uint8_t> bytes(pixels.size() * 4);
    std::memcpy(bytes.data(), pixels.data(), bytes.size());
    // A texture that is rewritten every frame but never drawn must not pile up its pictures.
    std::erase_if(m_New, [&](const Pixels& old) { return old.Page == page && old.Area == area; });
    SetBytes(page, area, std::move(bytes));
}

void Texture::SetBytes(int page, Rect area, std::vector<uint8_t> bytes) {
    m_New.push_back({page, area, std::move(bytes)});
}

void Texture::Create() {
    const bool glyphs = m_Kind == TextureKind::Glyphs;
    const int levels = m_Kind == TextureKind::AtlasPage ? AtlasLevels : 1;
    const GLint filter = m_Filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D_ARRAY, m_Handle);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, glyphs ? GL_R8 : GL_RGBA8, m_Size.X, m_Size.Y, m_Pages);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Texture::Upload(int page, int level, Rect area, std::span<const uint8_t> bytes) const {
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, static_cast<int>(area.X), static_cast<int>(area.Y), page,
                    static_cast<int>(area.Width), static_cast<int>(area.Height), 1,
                    m_Kind == TextureKind::Glyphs ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
}

unsigned Texture::Handle() {
    if (!Device::IsReady()) return 0;
    if (!m_Handle) Create();
    if (!m_Loader && m_New.empty()) return m_Handle;

    glBindTexture(GL_TEXTURE_2D_ARRAY, m_Handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const auto take = [&](int level, int firstRow, std::span<const uint8_t> rows) {
        const int width = m_Size.X >> level, height = static_cast<int>(rows.size()) / 4 / width;
        Upload(m_LoadedPages, level,
               {0, static_cast<float>(firstRow), static_cast<float>(width), static_cast<float>(height)}, rows);
    };
    while (m_Loader && m_LoadedPages < m_Pages && m_Loader(m_LoadedPages, take)) ++m_LoadedPages;
    for (const Pixels& pixels : m_New) Upload(pixels.Page, 0, pixels.Area, pixels.Bytes);
    if (m_LoadedPages == m_Pages) m_Loader = nullptr;
    m_New.clear();
    m_New.shrink_to_fit();
    return m_Handle;
}

} // namespace Engine
