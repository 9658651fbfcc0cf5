#pragma once

#include "engine/ecs/Conversion.h"

namespace Dusktide {

// Gives a scene object's entity one component. Its fields are written in the scene as they stand in the component:
//
//     class TerrainDataAuthoring final : public ComponentAuthoring<TerrainData> {};
//     REFLECT_DERIVED(TerrainDataAuthoring, Component, Radius)
//
//     <Object name="Fire"><Component type="TerrainDataAuthoring" radius="1.5"/></Object>
template <class T> class ComponentAuthoring : public Engine::Component, public Engine::ConvertsToEntity, public T {
protected:
    ComponentAuthoring() : T{} {} // what the scene doesn't say is 0
    void Convert(Engine::Entity entity, Engine::World& world, const Engine::Conversion&) override {
        world.Add(entity, static_cast<const T&>(*this));
    }
};

} // namespace Dusktide
