/*
 * Simulates drops of blood and draws them and their stains as textured quads. Spawn throws drops
 * into m_Flying, Update moves them until each has fallen to its own floor height, and Land then
 * copies them into m_Stains, a ring that overwrites its oldest entry once it is full. Stains lie
 * still, so they are split into patches, and a patch gets a new mesh only after a landing has
 * marked it. Flying drops move, so their single mesh is rebuilt at each drawing.
 */
#include "battle/effects/BloodHandler.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "framework/build/BuildConfiguration.h"
#include "tables/Constant.h"

namespace EcsParticleSystem {
namespace {

using namespace Dusktide;
using KorvaneFramework::Runtime::BuildConfiguration;

Color BloodColor() {
    return BuildConfiguration::Instance().R18 ? Constant::Bytes(197, 90, 80) : Constant::Bytes(85, 109, 133);
}

// From the middle of a picture to its right and upper edge. Drops are drawn out along their way; what lies on the
// ground is seen from the side.
std::pair<Float2, Float2> AxesOf(const BloodHandler::Blood& drop, bool isFlying) {
    if (!isFlying) return {{drop.Size * 2, 0}, {0, drop.Size}};
    const Float2 way = NormalizeSafe(drop.Force) * drop.Size;
    // Faster drops look longer: with Size 0.1 and a speed of 5 the picture reaches 0.1 * 1.5 =
    // 0.15 from its middle along the way, but only 0.08 across it.
    return {way * (1 + 0.1f * Length(drop.Force)), Float2{-way.Y, way.X} * 0.8f};
}

void Show(DynamicMesh& mesh, std::span<const BloodHandler::Blood> drops, bool areFlying) {
    // Stains and flying drops share these buffers, so they are emptied first, and two threads must
    // not be in here at once.
    static std::vector<Vertex> vertices; // these two are kept for their memory
    static std::vector<uint32_t> triangles;
    vertices.clear();
    triangles.clear();
    const Float4 uv = ReadOnlySpriteData::Find(areFlying ? "blood" : "blood_stain").Value;
    // Large stains are darker, so that a pool isn't one flat patch.
    constexpr Color dried{0.5f, 0.36f, 0.46f, 1}, fresh{0.68f, 0.52f, 0.6f, 1};
    // Spawn gives sizes from 0.05 to 0.1, so about three stains in five count as large.
    constexpr float large = 0.07f;
    const uint32_t colorOfLarge = PackColor(areFlying ? BloodColor() : BloodColor() * dried);
    const uint32_t colorOfSmall = PackColor(areFlying ? BloodColor() : BloodColor() * fresh);
    for (const BloodHandler::Blood& drop : drops) {
        const uint32_t color = drop.Size > large ? colorOfLarge : colorOfSmall;
        const auto first = static_cast<uint32_t>(vertices.size());
        const auto [right, up] = AxesOf(drop, areFlying);
        for (const Float2 corner : {Float2{0, 0}, Float2{1, 0}, Float2{1, 1}, Float2{0, 1}}) {
            const Float2 at = drop.Pos + right * (corner.X * 2 - 1) + up * (corner.Y * 2 - 1);
            vertices.push_back({{at.X, at.Y, 0}, {uv.Z + uv.X * corner.X, uv.W + uv.Y * corner.Y}, color});
        }
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    mesh.Set(vertices, triangles);
}

} // namespace

void BloodHandler::Spawn(Float2 at, int count, Random& random) {
    for (; count > 0 && m_Flying.size() < MaxParticle; --count) {
        Blood drop;
        drop.Pos = {at.X, at.Y + 0.5f};
        const float aside = 2 * random.Float() - 1;
        drop.Force.X = 1.3f * aside * std::abs(aside); // most fall near him
        drop.Force.Y = 2 * random.Float() + 3;
        drop.Size = 0.05f + 0.05f * random.Float();
        const float spread = std::pow(0.5f, Pi * random.Float());
        // The factor spread runs from 1 down to about 0.11, which crowds the floors around at.Y.
        // None is more than half a unit away, so no drop starts below its floor.
        drop.FloorY = at.Y + (random.Float() - 0.5f) * spread;
        m_Flying.push_back(drop);
    }
}

void BloodHandler::Update(float dt) {
    for (Blood& drop : m_Flying) {
        if (drop.Pos.Y > drop.FloorY) {
            drop.Force.Y += Constant::Gravity.Y * dt;
            drop.Pos += drop.Force * dt;
        } else {
            Land(drop);
            // Land has copied the drop by now, so the stain keeps its size. Zero only marks the
            // flying one for removal below.
            drop.Size = 0;
        }
    }
    std::erase_if(m_Flying, [](const Blood& drop) { return drop.Size == 0; });
}

void BloodHandler::Land(const Blood& drop) {
    // While the ring fills, m_NextStain equals the number of stains, so a push lands at that very
    // index. Afterwards it names the oldest stain.
    if (m_Stains.size() < MaxParticle)
        m_Stains.push_back(drop);
    else
        m_Stains[m_NextStain] = drop;
    // Marked before the index moves on: stain 1234 lies in patch 1234 / 500 = 2.
    m_Patches[m_NextStain / StainsPerMesh].IsChanged = true;
    m_NextStain = (m_NextStain + 1) % MaxParticle;
}

void BloodHandler::DrawStains(const Float4x4& viewProjection) {
    for (size_t first = 0; first < m_Stains.size(); first += StainsPerMesh) {
        auto& [mesh, isChanged] = m_Patches[first / StainsPerMesh];
        if (isChanged)
            Show(mesh, std::span(m_Stains).subspan(first, std::min<size_t>(StainsPerMesh, m_Stains.size() - first)),
                 false);
        isChanged = false;
        mesh.Draw(viewProjection, ReadOnlySpriteData::AtlasTexture());
    }
}

void BloodHandler::DrawFlying(const Float4x4& viewProjection) {
    if (m_Flying.empty()) return;
    Show(m_FlyingMesh, m_Flying, true);
    m_FlyingMesh.Draw(viewProjection, ReadOnlySpriteData::AtlasTexture());
}

} // namespace EcsParticleSystem
