#pragma once

#include "engine/draw/Texture.h"
#include "engine/draw/VertexStore.h"

namespace Engine {

// One sprite of the battlefield. The matrix places a square that reaches from x -0.5 to 0.5 and from y 0 to 1.
struct SpriteInstance {
    Float4x4 Matrix;
    Float4 Uv; // as Sprite::Uv
    Engine::Color Color{1, 1, 1, 1};
    float White = 0; // 1: a white silhouette
    float Z = 0;     // of the thing that it shows: larger is farther away
};

// Of the atlas, where the picture lies. Its middle tells, since it may be mirrored.
inline PageSet PageOf(const Float4& uv) { return PageSet{1} << static_cast<int>(uv.Z + uv.X / 2); }

// Farthest first; those equally far keep their order, so that a picture is the same each time.
void SortBackToFront(std::vector<SpriteInstance>& sprites);

// Draws sprites by the thousand, in the order given.
class SpriteBatch {
public:
    static constexpr int MostPerCall = 1022;

    // Without instances every sprite takes a call of its own, for cards that can't do better; the picture is the same.
    void Draw(std::span<const SpriteInstance> sprites, const std::shared_ptr<Texture>& atlas,
              const Float4x4& viewProjection, bool instanced = true);
    int Calls() const { return m_Calls; } // of the last Draw

private:
    VertexStore m_Store;
    int m_Calls = 0;
};

} // namespace Engine
