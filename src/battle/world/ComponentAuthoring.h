#pragma once

#include "engine/ecs/Conversion.h"

namespace Dusktide {

using namespace Engine;

// Gives a scene object's entity one component. Its fields are written in the scene as they stand in the component:
//
//     class TerrainDataAuthoring final : public ComponentAuthoring<TerrainData> {};
//     REFLECT_DERIVED(TerrainDataAuthoring, Component, Radius)
//
//     <Object name="Fire"><Component type="TerrainDataAuthoring" radius="1.5"/></Object>
template <class T> class ComponentAuthoring : public Component, public ConvertsToEntity, public T {
protected:
    ComponentAuthoring() : T{} {} // what the scene doesn't say is 0
    void Convert(Entity entity, World& world, const Conversion&) override {
        world.Add(entity, static_cast<const T&>(*this));
    }
};

} // namespace Dusktide
