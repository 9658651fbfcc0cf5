/*
 * Collects shapes and masks between Begin and End, then sends them to OpenGL in few calls. Draw
 * packs the vertices and looks for an earlier call that the shape can join without passing
 * anything it overlaps. PushMask and PopMask become calls of their own, which count the stencil up
 * and down and which no shape may pass. End closes the masks left open, joins the index lists into
 * one buffer and runs the calls in order. Begin must come first, since it sets up the default
 * material that calls refer to by index 0.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Device.h"
#include "engine/draw/Shader.h"
#include "engine/draw/VertexStore.h"

#include <GLES3/gl3.h>

#include <cmath>
#include <cstddef>
#include <vector>

namespace Engine {
namespace {

// The attributes set in Upload follow this layout, so a change here needs one there.
struct PackedVertex {
    Float2 Position, Uv;
    uint32_t Color;
    uint16_t Place[2]; // 0 to 65535 over the whole shape
};

// Starts inside out, so that the first point sets both corners; an area without points touches
// nothing.
struct Area {
    Float2 Min{INFINITY, INFINITY}, Max{-INFINITY, -INFINITY};

    void Add(Float2 point) {
        Min = {std::min(Min.X, point.X), std::min(Min.Y, point.Y)};
        Max = {std::max(Max.X, point.X), std::max(Max.Y, point.Y)};
    }
    bool Touches(const Area& other) const {
        // Shared edges don't count: 0 to 10 and 10 to 20 don't touch, so neighbours can still
        // change places.
        return Min.X < other.Max.X && other.Min.X < Max.X && Min.Y < other.Max.Y && other.Min.Y < Max.Y;
    }
};

enum class Action { Draw, PushMask, PopMask };

struct Call {
    Engine::Action Action;
    std::shared_ptr<Engine::Texture> Texture;
    PageSet Pages;
    int Material;
    int Masks; // pushed when it is drawn
    std::vector<uint32_t> Triangles;
    std::vector<Area> Areas;
    Area Bounds;

    bool Touches(const Area& area) const {
        // The bounds rule out most calls cheaply; they may cover gaps, so the single areas decide.
        return Bounds.Touches(area) &&
               std::any_of(Areas.begin(), Areas.end(), [&](const Area& one) { return one.Touches(area); });
    }
};

constexpr size_t LookBack = 12; // calls that a shape may pass to join an earlier one

uint16_t Fraction(float value, float min, float max) {
    // A shape without extent would divide by zero and gets 0 instead.
    return static_cast<uint16_t>(max > min ? (value - min) / (max - min) * 65535 : 0);
}

// A pixel's stencil value is the number of pushed masks that cover it. With one mask open, a
// second push passes only where the value is 1 and raises it to 2; its pop passes where it is 2
// and lowers it to 1. Triangles of a mask that overlap count once, as the value no longer matches
// after the first. Masks leave the colours alone.
void SetStencil(const Call& call, Material::Stencil side) {
    const bool drawing = call.Action == Action::Draw;
    const bool isOutside = drawing && side == Material::Stencil::Outside;
    const bool isAnywhere = drawing && (call.Masks == 0 || side == Material::Stencil::Anywhere);
    const GLenum onPass = drawing ? GL_KEEP : call.Action == Action::PushMask ? GL_INCR : GL_DECR;
    glColorMask(drawing, drawing, drawing, drawing);
    glStencilFunc(isAnywhere ? GL_ALWAYS : isOutside ? GL_NOTEQUAL : GL_EQUAL, call.Masks, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, onPass);
}

} // namespace

uint32_t PackColor(Color color) {
    const auto byte = [](float v) { return static_cast<uint32_t>(Clamp01(v) * 255 + 0.5f); };
    return byte(color.X) | byte(color.Y) << 8 | byte(color.Z) << 16 | byte(color.W) << 24;
}

PageSet PagesOf(std::span<const Vertex> vertices) {
    PageSet pages = 0;
    for (const Vertex& vertex : vertices)
        if (vertex.Uv.X >= 0) pages |= PageSet{1} << static_cast<int>(vertex.Uv.X);
    return pages;
}

struct Painter::Batch {
    Float4x4 ViewProjection;
    std::vector<PackedVertex> Vertices;
    std::vector<uint32_t> Triangles;
    std::vector<Call> Calls; // the first Used of them; kept from frame to frame with their memory
    size_t Used = 0;
    std::vector<Material> Materials;
    std::vector<size_t> Masks; // the calls that pushed them
    VertexStore Store;

    // Equal materials share an index, so calls can be compared by number. The material is copied,
    // and the caller may change its own afterwards.
    int IndexOf(const Material* material) {
        if (!material) return 0;
        for (size_t i = Materials.size(); i-- > 0;)
            if (Materials[i] == *material) return static_cast<int>(i);
        Materials.push_back(*material);
        return static_cast<int>(Materials.size()) - 1;
    }

    Call& NewCall(Action action, const std::shared_ptr<Texture>& texture, int material) {
        // Growing may move the calls, so a reference to one doesn't outlast the next NewCall.
        if (Used == Calls.size()) Calls.emplace_back();
        Call& call = Calls[Used++];
        call.Action = action;
        call.Texture = texture;
        call.Pages = 0;
        call.Material = material;
        call.Masks = static_cast<int>(Masks.size());
        call.Triangles.clear();
        call.Areas.clear();
        call.Bounds = {};
        return call;
    }

    // An earlier call that can take the shape, when nothing drawn since lies under it.
    Call& CallFor(const Area& area, const std::shared_ptr<Texture>& texture, int material) {
        for (size_t i = Used; i-- > 0 && i + LookBack >= Used;) {
            Call& call = Calls[i];
            // Across a mask the shape would be tested against another stencil value.
            if (call.Action != Action::Draw) break;
            // Overlapping this call itself does no harm, since the shape's triangles go behind
            // those already in it.
            if (call.Material == material && (!texture || !call.Texture || call.Texture == texture)) {
                // Plain shapes take any texture, because their vertices carry NoPicture. A call
                // begun without a texture gets that of the first textured shape to join.
                if (texture) call.Texture = texture;
                return call;
            }
            // Going further back would put the shape under something it should cover.
            if (call.Touches(area)) break;
        }
        return NewCall(Action::Draw, texture, material);
    }

    Area Add(std::span<const Vertex> vertices, bool hasTexture) {
        Area area;
        // The whole area must be known before a vertex can be given its place in it: x 20 in a
        // shape from 10 to 30 becomes 32767.
        for (const Vertex& vertex : vertices) area.Add(vertex.Position.Xy());
        for (const Vertex& vertex : vertices)
            Vertices.push_back({vertex.Position.Xy(),
                                hasTexture ? vertex.Uv : Vertex::NoPicture,
                                vertex.Color,
                                {Fraction(vertex.Position.X, area.Min.X, area.Max.X),
                                 Fraction(vertex.Position.Y, area.Min.Y, area.Max.Y)}});
        return area;
    }

    void Upload() {
        // The uploads and attributes below go to whatever is bound, so this comes first.
        Store.Bind();
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(Vertices.size() * sizeof(PackedVertex)), Vertices.data(),
                     GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(Triangles.size() * 4), Triangles.data(),
                     GL_STREAM_DRAW);
        const auto attribute = [](GLuint place, int count, GLenum type, bool normalized, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, count, type, normalized, sizeof(PackedVertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 2, GL_FLOAT, false, offsetof(PackedVertex, Position));
        attribute(1, 2, GL_FLOAT, false, offsetof(PackedVertex, Uv));
        // Normalized integers reach the shader as 0 to 1, here the colour and below it the place.
        attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(PackedVertex, Color));
        attribute(3, 2, GL_UNSIGNED_SHORT, true, offsetof(PackedVertex, Place));
    }

    void Run(const Call& call, size_t firstTriangle) {
        const Material& material = Materials[static_cast<size_t>(call.Material)];
        Shader& shader = Shader::Get("picture", call.Action == Action::Draw ? material.Shader : "mask");
        shader.Use(ViewProjection);
        shader.Apply(material);
        shader.SetTexture(call.Texture, call.Pages);
        SetStencil(call, material.Mask);
        // The offset is in bytes and firstTriangle counts indices, not triangles: after 6 indices
        // a call starts at byte 24.
        glDrawElements(GL_TRIANGLES, static_cast<int>(call.Triangles.size()), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(firstTriangle * 4));
    }
};

Painter::Painter() : m_Batch(std::make_unique<Batch>()) {}
Painter::~Painter() = default;

void Painter::Begin(const Float4x4& viewProjection, Int2 pixels) {
    m_Pixels = pixels;
    m_Batch->ViewProjection = viewProjection;
    m_Batch->Vertices.clear();
    m_Batch->Triangles.clear();
    m_Batch->Used = 0;
    // Index 0 is the default material, for shapes that name none and for the masks.
    m_Batch->Materials.assign(1, {});
    m_Batch->Masks.clear();
}

void Painter::Draw(std::span<const Vertex> vertices, std::span<const uint16_t> triangles,
                   const std::shared_ptr<Texture>& texture, const Material* material) {
    if (triangles.empty()) return;
    // Taken before the vertices are added: corner 2 of a shape that follows 100 vertices is number
    // 102.
    const auto first = static_cast<uint32_t>(m_Batch->Vertices.size());
    const Area area = m_Batch->Add(vertices, texture != nullptr);
    Call& call = m_Batch->CallFor(area, texture, m_Batch->IndexOf(material));
    // Gathered over all shapes of the call, as one texture binding serves them together.
    if (texture) call.Pages |= PagesOf(vertices);
    call.Areas.push_back(area);
    call.Bounds.Add(area.Min);
    call.Bounds.Add(area.Max);
    for (const uint16_t corner : triangles) call.Triangles.push_back(first + corner);
}

void Painter::PushMask(std::span<const Vertex> vertices, std::span<const uint16_t> triangles,
                       const std::shared_ptr<Texture>& texture) {
    const auto first = static_cast<uint32_t>(m_Batch->Vertices.size());
    m_Batch->Add(vertices, texture != nullptr);
    // Made before the mask is noted below, so it carries the number of masks around it, not
    // counting itself.
    Call& call = m_Batch->NewCall(Action::PushMask, texture, 0);
    if (texture) call.Pages = PagesOf(vertices);
    for (const uint16_t corner : triangles) call.Triangles.push_back(first + corner);
    // An index, because the calls may move as more are added.
    m_Batch->Masks.push_back(m_Batch->Used - 1);
}

// The same shape once more, counting down where it counted up.
void Painter::PopMask() {
    if (m_Batch->Masks.empty()) return;
    const size_t pushed = m_Batch->Masks.back();
    // A copy of the pointer, since NewCall may move the calls. The call made here still counts
    // this mask, which is removed only at the end.
    const auto texture = m_Batch->Calls[pushed].Texture;
    Call& call = m_Batch->NewCall(Action::PopMask, texture, 0);
    call.Pages = m_Batch->Calls[pushed].Pages;
    call.Triangles = m_Batch->Calls[pushed].Triangles;
    m_Batch->Masks.pop_back();
}

// Masks left open are popped first, so that each count up has its count down.
void Painter::End() {
    while (!m_Batch->Masks.empty()) PopMask();
    const std::span calls(m_Batch->Calls.data(), m_Batch->Used);
    m_Calls = static_cast<int>(calls.size());
    if (calls.empty() || !Device::IsReady()) return;

    // In the order of the calls, which the running offset below relies on.
    for (const Call& call : calls)
        m_Batch->Triangles.insert(m_Batch->Triangles.end(), call.Triangles.begin(), call.Triangles.end());
    m_Batch->Upload();

    glViewport(0, 0, m_Pixels.X, m_Pixels.Y);
    glEnable(GL_STENCIL_TEST);
    size_t firstTriangle = 0;
    for (Call& call : calls) {
        m_Batch->Run(call, firstTriangle);
        firstTriangle += call.Triangles.size();
        // The calls are kept for the next frame and would otherwise hold on to their textures.
        call.Texture = nullptr;
    }
    // The last call may have been a mask, which turns the colours off for whatever draws next.
    glColorMask(true, true, true, true);
    glDisable(GL_STENCIL_TEST);
    glBindVertexArray(0);
}

} // namespace Engine
