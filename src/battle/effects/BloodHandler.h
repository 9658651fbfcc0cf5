#pragma once

#include "engine/core/Random.h"
#include "engine/draw/DynamicMesh.h"

#include <array>
#include <vector>

namespace EcsParticleSystem {

using namespace Engine;

// The blood of a level: drops that fly from a wound, and the stains they leave. The oldest stains give way to new ones.
class BloodHandler {
public:
    static constexpr int MaxParticle = 15000;

    void Spawn(Float2 at, int count, Random& random);
    void Update(float dt);

    struct Blood {
        Float2 Pos, Force; // Force: units a second
        float Size;        // half its width
        float FloorY;      // where it lands
    };
    const std::vector<Blood>& Flying() const { return m_Flying; }
    const std::vector<Blood>& Stains() const { return m_Stains; }

    void DrawStains(const Float4x4& viewProjection);
    void DrawFlying(const Float4x4& viewProjection);

private:
    // Only the few stains beside a new one are sent to the graphics card again.
    static constexpr int StainsPerMesh = 500;
    struct Patch {
        DynamicMesh Mesh;
        bool IsChanged = false;
    };

    void Land(const Blood& drop);

    std::vector<Blood> m_Flying, m_Stains;
    size_t m_NextStain = 0;
    std::array<Patch, MaxParticle / StainsPerMesh> m_Patches;
    DynamicMesh m_FlyingMesh;
};

} // namespace EcsParticleSystem
