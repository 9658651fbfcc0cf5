#pragma once

#include "engine/draw/Texture.h"

#include <map>
#include <memory>
#include <span>
#include <string>

namespace Engine {

struct Vertex {
    static constexpr Float2 NoPicture{-1, 0};

    Float3 Position;             // z changes nothing: the order of drawing does
    Float2 Uv;                   // the whole part of x is the texture's page; NoPicture leaves only the colour
    uint32_t Color = 0xFFFFFFFF; // red in the lowest byte
};
uint32_t PackColor(Color color);
PageSet PagesOf(std::span<const Vertex> vertices);

// How triangles are painted, beyond their texture and colour. A shader is a file content/shaders/<name>.frag:
// "ui" as it is; "grey"; "hole" with "_Center" and "_Silder", its radius, both in the units of the vertices; "wave", a
// gleam that passes while "_WaveSlider" runs from 0 to 1; "glitch" with "_Intensity" and the texture "_NoiseTex".
struct Material {
    std::string Shader = "ui";
    std::map<std::string, Float4> Values;
    std::map<std::string, std::shared_ptr<Texture>> Textures;
    enum class Stencil { Inside, Outside, Anywhere } Mask = Stencil::Inside; // of the masks that are pushed

    friend bool operator==(const Material&, const Material&) = default;
};

// Collects flat-coloured and textured triangles and draws them in few calls. The result is that of painting strictly in
// the order given; what doesn't touch may change places to join a call.
class Painter {
public:
    void Begin(const Float4x4& viewProjection, Int2 pixels);
    void Draw(std::span<const Vertex> vertices, std::span<const uint16_t> triangles,
              const std::shared_ptr<Texture>& texture, const Material* material = nullptr); // no texture: plain colour
    void PushMask(std::span<const Vertex> vertices, std::span<const uint16_t> triangles,
                  const std::shared_ptr<Texture>& texture); // where the shape is opaque
    void PopMask();
    void End();

    int Calls() const { return m_Calls; } // of the last Begin … End

    Painter();
    ~Painter();

private:
    struct Batch;
    std::unique_ptr<Batch> m_Batch;
    Int2 m_Pixels;
    int m_Calls = 0;
};

} // namespace Engine
