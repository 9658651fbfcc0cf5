#pragma once

#include "engine/ecs/World.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class ConversionMode { ConvertAndDestroy, ConvertAndKeep };
ENUM_NAMES(ConversionMode, ConvertAndDestroy, ConvertAndKeep)

// Turns its object into an entity of the current world before the object's first frame. ConvertAndDestroy takes all
// active objects below along, which become its children; ConvertAndKeep means this one object, and leaves it standing.
class ConversionMarker final : public Component {
public:
    ConversionMode Mode = ConversionMode::ConvertAndDestroy;
    Engine::Entity Entity; // what it became

protected:
    void OnEnable() override;
    void OnStart() override;
};
REFLECT_DERIVED(ConversionMarker, Component, Mode)

// The object and all below it stay what they are.
class StopConversionMarker final : public Component {};
REFLECT_DERIVED(StopConversionMarker, Component)

class Conversion;

// A scene component that gives its object's entity what it describes.
class ConvertsToEntity {
public:
    virtual ~ConvertsToEntity() = default;
    virtual void Convert(Entity entity, World& world, const Conversion& conversion) = 0;
};

// One round of conversion: an entity for every object first, then all Convert calls, then each system's OnConvert. So
// the entity of any other object can be asked for, whichever comes first.
class Conversion {
public:
    explicit Conversion(Engine::World& world) : World(world) {}
    Engine::World& World;

    Entity PrimaryEntity(const Object* object) const; // none when it never became one
    // All components of one kind among the converted objects: visit(component, entity).
    template <class T, class Visit> void ForEach(const Visit& visit) const {
        for (const Converted& converted : m_Converted)
            for (T* component : converted.Object->GetAll<T>()) visit(*component, converted.Entity);
    }

    void Add(Object& tree, ConversionMode mode);
    void Run();

    // Makes the tree a template to clone. The objects are no longer needed afterwards.
    static Entity ToTemplate(Engine::World& world, Object& tree);

private:
    struct Converted {
        Engine::Object* Object;
        Engine::Entity Entity;
    };

    void Add(Object& object, ConversionMode mode, Entity parent);

    std::vector<Converted> m_Converted;
    std::unordered_map<const Object*, Entity> m_EntityOf;
};

} // namespace Engine
