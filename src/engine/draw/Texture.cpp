#include "engine/draw/Texture.h"

#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/draw/Device.h"

#include <GLES3/gl3.h>

#include <atomic>
#include <bit>
#include <cstring>
#include <mutex>
#include <numeric>
#include <utility>

namespace Engine {
namespace {

constexpr int64_t Budget = 150'000'000;     // bytes; only what is on the screen together may take more
constexpr int64_t MostPixels = 2048 * 1024; // of the pages that come in one frame, when they may take their time
constexpr int Rest = 150;                   // pictures after which the layer of an unseen page may be taken
constexpr float SmallScreen = 0.85f; // pixels for a canvas unit, where half the size of all pictures looks the same

std::atomic<int64_t> s_Bytes = 0, s_MostBytes = 0;
int64_t s_LastPutOff = -1; // frame
int s_FullContext = 0;     // a card that has refused something gets half the size of all pictures, until it is lost

// Of the pages that have come in this frame and could have taken their time.
int64_t& PixelsOfFrame() {
    static int64_t frame = -1, pixels = 0;
    if (std::exchange(frame, Time::Frame()) != Time::Frame()) pixels = 0;
    return pixels;
}

void CountBytes(int64_t more) {
    s_Bytes += more;
    if (s_Bytes > s_MostBytes) s_MostBytes = s_Bytes.load();
}

// Those whose pages can be brought back.
struct Releasable {
    std::mutex Lock; // textures may end on any thread
    std::vector<Texture*> Textures;
};
Releasable& ReleasableTextures() {
    static Releasable& all = *new Releasable; // outlives every static texture
    return all;
}

} // namespace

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
    : m_Size(size), m_Filter(filter), m_Kind(kind), m_Layers(static_cast<size_t>(pages), -1.0f),
      m_PageLastSeen(m_Layers.size()) {}

Texture::~Texture() {
    {
        Releasable& all = ReleasableTextures();
        const std::scoped_lock lock(all.Lock);
        std::erase(all.Textures, this);
    }
    CountBytes(-Bytes());
    if (m_Handle && m_Context == Device::Context()) Device::DeleteTexture(m_Handle);
}

void Texture::SetPixels(int page, Rect area, std::span<const uint32_t> rgba) {
    std::vector<uint32_t> pixels(rgba.begin(), rgba.end());
    MultiplyByAlpha(pixels);
    std::vector<uint8_t> bytes(pixels.size() * 4);
    std::memcpy(bytes.data(), pixels.data(), bytes.size());
    // A texture that is rewritten every frame must not pile up its pictures.
    const auto old = std::find_if(m_Pixels.begin(), m_Pixels.end(),
                                  [&](const Pixels& each) { return each.Page == page && each.Area == area; });
    if (old != m_Pixels.end()) {
        if (old - m_Pixels.begin() < static_cast<std::ptrdiff_t>(m_Uploaded)) --m_Uploaded;
        m_Pixels.erase(old);
    }
    SetBytes(page, area, std::move(bytes));
}

void Texture::SetBytes(int page, Rect area, std::vector<uint8_t> bytes) {
    m_Pixels.push_back({page, area, std::move(bytes)});
}

Texture::MemoryUse Texture::Memory() { return {s_Bytes, s_MostBytes}; }

int Texture::Levels() const { return m_Kind == TextureKind::AtlasPage ? AtlasLevels - m_Skipped : 1; }

int64_t Texture::Bytes() const {
    int64_t bytes = 0;
    for (int level = m_Skipped; level < m_Skipped + Levels(); ++level)
        bytes += int64_t{m_Size.X >> level} * (m_Size.Y >> level) * (m_Kind == TextureKind::Glyphs ? 1 : 4);
    return bytes * m_Capacity;
}

// What hasn't been seen for longest goes first, what is on the screen stays.
void Texture::MakeRoom(int64_t bytes) const {
    Releasable& all = ReleasableTextures();
    const std::scoped_lock lock(all.Lock);
    while (s_Bytes + bytes > Budget) {
        const auto oldest = std::ranges::min_element(all.Textures, {}, &Texture::m_LastSeen);
        if (oldest == all.Textures.end() || (*oldest)->m_LastSeen + 1 >= Device::PictureNumber()) return;
        (*oldest)->Release();
        all.Textures.erase(oldest);
    }
}

void Texture::LeaveScene() {
    Releasable& all = ReleasableTextures();
    const std::scoped_lock lock(all.Lock);
    std::erase_if(all.Textures, [](Texture* texture) {
        const bool isSeen = texture->m_LastSeen == Device::PictureNumber();
        texture->Expect(0);
        if (isSeen && texture->Pages() == 1) return false;
        texture->Release();
        return true;
    });
}

void Texture::Create(int layers) {
    const bool glyphs = m_Kind == TextureKind::Glyphs;
    const GLint filter = m_Filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    m_Context = Device::Context();
    m_Capacity = layers;
    MakeRoom(Bytes());
    CountBytes(Bytes());
    glGenTextures(1, &m_Handle);
    glBindTexture(GL_TEXTURE_2D_ARRAY, m_Handle);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels(), glyphs ? GL_R8 : GL_RGBA8, m_Size.X >> m_Skipped,
                   m_Size.Y >> m_Skipped, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, Levels() > 1 ? GL_LINEAR_MIPMAP_NEAREST : filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (IsRefused()) Release(); // it would be black for good
}

// Some cards say so when they are asked for room, others only when something is drawn into it. What is on no screen
// makes room then. Each attempt unpacks pages anew, so the next one waits; every texture for itself, since a smaller
// one may find room.
bool Texture::IsRefused() {
    constexpr int respite = 10; // pictures
    if (glGetError() != GL_OUT_OF_MEMORY) return false;
    m_AsksAgain = Device::PictureNumber() + respite;
    s_FullContext = Device::Context();
    MakeRoom(Budget);
    return true;
}

void Texture::Release() {
    CountBytes(-Bytes());
    if (m_Handle && m_Context == Device::Context()) glDeleteTextures(1, &m_Handle);
    m_Handle = 0; // as it already is when the card was lost in the frame that asked for it
    m_Capacity = 0;
    m_Uploaded = 0;
    std::ranges::fill(m_Layers, -1.0f);
}

// Keeps the pages that are there.
void Texture::Grow(int layers) {
    const int64_t bytesBefore = Bytes();
    const int before = m_Capacity;
    const GLuint old = m_Handle;
    Create(layers);
    if (!old) return;
    if (m_Handle) {
        CopyFrom(old, before);
        if (IsRefused()) Release();
    }
    glDeleteTextures(1, &old);
    CountBytes(-bytesBefore);
}

void Texture::CopyFrom(unsigned old, int layers) const {
    GLint drawnFrom = 0;
    GLuint source = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &drawnFrom);
    glGenFramebuffers(1, &source);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    for (int layer = 0; layer < layers; ++layer)
        for (int level = 0; level < Levels(); ++level) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, level, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, m_Size.X >> (level + m_Skipped),
                                m_Size.Y >> (level + m_Skipped));
        }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(drawnFrom));
    glDeleteFramebuffers(1, &source);
}

// One that is free, or that of the page unseen for longest; below 0 when all are needed.
int Texture::FindLayer() const {
    for (int layer = 0; layer < m_Capacity; ++layer)
        if (std::ranges::find(m_Layers, static_cast<float>(layer)) == m_Layers.end()) return layer;
    int found = -1, oldest = m_LastSeen - Rest;
    for (size_t page = 0; page < m_Layers.size(); ++page)
        if (m_Layers[page] >= 0 && m_PageLastSeen[page] < oldest) {
            found = static_cast<int>(m_Layers[page]);
            oldest = m_PageLastSeen[page];
        }
    return found;
}

bool Texture::IsComplete() { return s_LastPutOff < Time::Frame() - 1; }

bool Texture::Prepare(PageSet pages) {
    Handle(pages, false);
    return !m_IsPutOff;
}

void Texture::Bring(PageSet seen, bool isUrgent) {
    const PageSet wanted = seen | m_Expected;
    std::vector<size_t> missing, expected;
    for (size_t page = 0; page < m_Layers.size(); ++page) {
        if (!(wanted >> page & 1)) continue;
        m_PageLastSeen[page] = m_LastSeen;
        if (m_Layers[page] < 0) (seen >> page & 1 ? missing : expected).push_back(page);
    }
    // In turn, since some may not have arrived yet.
    if (missing.empty() && !expected.empty()) missing.push_back(expected[m_Turn++ % expected.size()]);
    m_IsPutOff = false;
    if (missing.empty()) return;

    int needed = m_Capacity;
    for (const size_t page : missing) {
        const int layer = FindLayer();
        if (layer >= 0) std::ranges::replace(m_Layers, static_cast<float>(layer), -1.0f);
        m_Layers[page] = static_cast<float>(layer >= 0 ? layer : needed++);
    }
    // Growing takes time, and room for both until all is copied: so there is always some to spare.
    constexpr int step = 2;
    const int room = std::max(needed, std::popcount(wanted | m_Later));
    if (needed > m_Capacity) Grow(std::min((room / step + 1) * step, Pages()));
    if (!m_Handle) return;

    glBindTexture(GL_TEXTURE_2D_ARRAY, m_Handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const int64_t pixels = int64_t{m_Size.X} * m_Size.Y;
    bool hasCome = false;
    for (const size_t page : missing) {
        const auto layer = static_cast<int>(m_Layers[page]);
        int64_t& before = PixelsOfFrame();
        const bool isPutOff = !isUrgent && before > 0 && before + pixels > MostPixels;
        m_IsPutOff |= isPutOff;
        const bool isThere = !isPutOff && m_Loader(static_cast<int>(page), [&](int level, int firstRow, auto rows) {
            if (level < m_Skipped) return;
            const int width = m_Size.X >> level, height = static_cast<int>(rows.size()) / 4 / width;
            Upload(layer, level - m_Skipped,
                   {0, static_cast<float>(firstRow), static_cast<float>(width), static_cast<float>(height)}, rows);
        });
        hasCome |= isThere;
        if (!isThere)
            m_Layers[page] = -1;
        else if (!isUrgent) // one that a browser still fetches takes no time from the others
            before += pixels;
    }
    if (m_IsPutOff) s_LastPutOff = Time::Frame();
    if (!hasCome || !IsRefused()) return;
    for (const size_t page : missing) m_Layers[page] = -1;
    // What is still empty asks for its room anew: a card may never fill what it has refused to.
    if (std::ranges::max(m_Layers) < 0) Release();
}

void Texture::Upload(int layer, int level, Rect area, std::span<const uint8_t> bytes) const {
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, static_cast<int>(area.X), static_cast<int>(area.Y), layer,
                    static_cast<int>(area.Width), static_cast<int>(area.Height), 1,
                    m_Kind == TextureKind::Glyphs ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
}

bool Texture::Has(PageSet pages) {
    Handle(0);
    if (!Device::IsReady()) return true;
    for (size_t page = 0; page < m_Layers.size(); ++page)
        if (pages >> page & 1 && m_Layers[page] < 0) return false;
    return true;
}

unsigned Texture::Handle(PageSet pages, bool isUrgent) {
    if (!Device::IsReady()) return 0;
    const bool isSmall = Screen::PixelsPerUnit() <= SmallScreen || s_FullContext == Device::Context();
    const int skipped = m_Loader && m_Kind == TextureKind::AtlasPage && isSmall ? 1 : 0;
    if (m_Context != Device::Context() || m_Skipped != skipped) {
        Release();
        m_AsksAgain = 0;
    }
    m_Skipped = skipped;
    m_LastSeen = Device::PictureNumber();
    if (m_LastSeen < m_AsksAgain) return m_Handle; // with what is there

    if (m_Loader) {
        const bool isNew = !m_Handle;
        Bring(pages, isUrgent);
        if (isNew && m_Handle) {
            Releasable& all = ReleasableTextures();
            const std::scoped_lock lock(all.Lock);
            if (std::ranges::find(all.Textures, this) == all.Textures.end()) all.Textures.push_back(this);
        }
        return m_Handle;
    }

    if (!m_Handle) {
        Create(Pages());
        if (!m_Handle) return 0;
        std::iota(m_Layers.begin(), m_Layers.end(), 0.0f);
    }
    if (m_Uploaded == m_Pixels.size()) return m_Handle;
    glBindTexture(GL_TEXTURE_2D_ARRAY, m_Handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const size_t before = m_Uploaded;
    for (; m_Uploaded < m_Pixels.size(); ++m_Uploaded) {
        const Pixels& pixels = m_Pixels[m_Uploaded];
        Upload(pixels.Page, 0, pixels.Area, pixels.Bytes);
    }
    if (IsRefused()) {
        m_Uploaded = before;
        if (before == 0) Release();
    }
    return m_Handle;
}

} // namespace Engine
