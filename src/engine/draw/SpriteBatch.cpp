/*
 * Draws sprites as four-vertex strips whose matrix, picture area, colour and whiteness all travel
 * as vertex attributes. Draw gathers the atlas pages in use, sets up shader and texture, then
 * either fills a buffer for instanced calls or sets constant attributes and makes one call for
 * each sprite. It keeps the order given, so whoever needs far sprites behind near ones calls
 * SortBackToFront first.
 */
#include "engine/draw/SpriteBatch.h"

#include "engine/draw/Device.h"
#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include <bit>
#include <cstddef>

namespace Engine {
namespace {

// As content/shaders/sprite.vert numbers them; a matrix takes four.
struct Attribute {
    GLuint Place;
    int Count;
    size_t Offset;
};
constexpr size_t ColumnBytes = sizeof(Float4);
constexpr Attribute Attributes[] = {
    {0, 4, 0},
    {1, 4, ColumnBytes},
    {2, 4, 2 * ColumnBytes},
    {3, 4, 3 * ColumnBytes},
    {4, 4, offsetof(SpriteInstance, Uv)},
    {5, 4, offsetof(SpriteInstance, Color)},
    {6, 1, offsetof(SpriteInstance, White)},
};

// The instanced call has no parameter for a first instance, so the attribute pointers are moved
// forward by whole sprites instead.
void DrawInstances(size_t first, size_t count) {
    for (const Attribute& attribute : Attributes)
        glVertexAttribPointer(attribute.Place, attribute.Count, GL_FLOAT, false, sizeof(SpriteInstance),
                              reinterpret_cast<const void*>(first * sizeof(SpriteInstance) + attribute.Offset));
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<int>(count));
}

// A constant attribute counts only while its array is disabled, which Draw sees to beforehand.
void DrawOne(const SpriteInstance& sprite) {
    const auto* values = reinterpret_cast<const std::byte*>(&sprite);
    for (const Attribute& attribute : Attributes) {
        const auto* value = reinterpret_cast<const float*>(values + attribute.Offset);
        if (attribute.Count == 4)
            glVertexAttrib4fv(attribute.Place, value);
        else
            glVertexAttrib1f(attribute.Place, *value);
    }
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

// Larger floats give smaller numbers.
uint32_t Descending(float value) {
    const auto bits = std::bit_cast<uint32_t>(value + 0.0f); // -0 is 0
    // Positive floats grow with their bits, so these are inverted; negative ones already have
    // larger bits the lower they are. 2 gives 0x3FFFFFFF, 1 gives 0x407FFFFF and -1 gives
    // 0xBF800000.
    return bits & 0x80000000 ? bits : ~bits & 0x7FFFFFFF;
}

} // namespace

void SortBackToFront(std::vector<SpriteInstance>& sprites) {
    static std::vector<uint64_t> order; // these two are kept for their memory
    static std::vector<SpriteInstance> sorted;
    order.resize(sprites.size());
    // The index in the low half breaks ties, so an unstable sort still keeps equals in order.
    for (size_t i = 0; i < sprites.size(); ++i) order[i] = uint64_t{Descending(sprites[i].Z)} << 32 | i;
    std::sort(order.begin(), order.end());
    sorted.resize(sprites.size());
    for (size_t i = 0; i < sprites.size(); ++i) sorted[i] = sprites[order[i] & 0xFFFFFFFF];
    sprites.swap(sorted);
}

void SpriteBatch::Draw(std::span<const SpriteInstance> sprites, const std::shared_ptr<Texture>& atlas,
                       const Float4x4& viewProjection, bool instanced) {
    m_Calls = 0;
    if (sprites.empty() || !Device::IsReady()) return;
    PageSet pages = 0;
    for (const SpriteInstance& sprite : sprites) pages |= PageOf(sprite.Uv);
    Shader& shader = Shader::Get("sprite", "sprite");
    shader.Use(viewProjection);
    shader.SetTexture(atlas, pages);
    m_Store.Bind();
    for (const Attribute& attribute : Attributes) {
        if (instanced)
            glEnableVertexAttribArray(attribute.Place);
        else
            glDisableVertexAttribArray(attribute.Place);
        glVertexAttribDivisor(attribute.Place, 1);
    }

    if (!instanced) {
        for (const SpriteInstance& sprite : sprites) DrawOne(sprite);
        m_Calls = static_cast<int>(sprites.size());
    } else {
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(sprites.size_bytes()), sprites.data(), GL_STREAM_DRAW);
        // 2500 sprites take three calls, of 1022, 1022 and 456.
        for (size_t first = 0; first < sprites.size(); first += MostPerCall, ++m_Calls)
            DrawInstances(first, std::min<size_t>(MostPerCall, sprites.size() - first));
    }
    glBindVertexArray(0);
}

} // namespace Engine
