#pragma once

#include "battle/map/QuadrantSystem.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

struct TerrainData {
    float Radius;
};
REFLECT(TerrainData, Radius)

// A patch of burning or oily ground, as it lay when the frame began.
template <class T> struct TerrainPatch {
    Float3 Position;
    Engine::Entity Entity;
    T Value;
    float Radius;
};

// Keeps an index of all patches of one kind. Patches have no picture of their own; particles show them.
template <class T> class TerrainSystem : public System {
public:
    // By the cell of 1 × 1 that a patch's centre lies in, however large it is.
    MultiMap<int, TerrainPatch<T>> TerrainDataNativeMultiHashMap;

    static Entity CreateTerrain(Float3 position, float radius, const T& data) { // at the end of the frame
        return Commands().Create(Translation{position}, LocalToWorld{}, TerrainData{radius}, data);
    }

protected:
    void OnUpdate() override {
        TerrainDataNativeMultiHashMap.Clear();
        ForEach([this](Entity entity, const T& data, const TerrainData& terrain, const Translation& at) {
            TerrainDataNativeMultiHashMap.Add(QuadrantSystem::GetStandardPosHashMapKey(at.Value),
                                              {at.Value, entity, data, terrain.Radius});
        });
    }
};

} // namespace Dusktide
