/*
 * Turns trees of scene objects into entities. Markers queue up when enabled, and the first OnStart
 * converts the whole queue in one round. Add creates and places the entities, parents before
 * children, then Run lets components and systems fill them and finally destroys the objects that
 * are no longer needed. ToTemplate runs such a round on one tree and ties the results together as
 * a group.
 */
#include "engine/ecs/Conversion.h"

#include "engine/core/Log.h"
#include "engine/ecs/Linked.h"
#include "engine/ecs/Transform.h"

namespace Engine {
namespace {

std::vector<Ref<ConversionMarker>> s_Waiting; // for their first frame, parents before their children

bool IsStopped(const Object& object) { return object.GetInParents<StopConversionMarker>() != nullptr; }

// Is there something at or below that outlives the conversion, or is still to be converted when it is activated?
bool IsNeeded(const Object& object) {
    if (object.Get<StopConversionMarker>()) return true;
    const auto* marker = object.Get<ConversionMarker>();
    if (marker && (marker->Mode == ConversionMode::ConvertAndKeep || !marker->Entity)) return true;
    for (const Object* child : object.Children())
        if (IsNeeded(*child)) return true;
    return false;
}

// An object with something needed below it has to stay as its ancestor, so only its children are
// tried, one by one.
void DestroyConverted(Object& object) {
    if (!IsNeeded(object)) return object.Destroy();
    for (Object* child : object.Children()) DestroyConverted(*child);
}

// Below a converted parent the local placement is kept. A root entity has no parent to add
// anything, so it gets the rotations and scales of all objects above it multiplied in, from the
// nearest outwards, and the world position.
void Place(World& world, Entity entity, const Object& object, Entity parent) {
    Float3 at = object.LocalPosition, scale = object.LocalScale;
    Quaternion rotation = object.LocalRotation;
    if (!parent) {
        at = object.WorldPosition();
        for (const Object* above = object.Parent(); above; above = above->Parent()) {
            rotation = above->LocalRotation * rotation;
            scale = above->LocalScale * scale;
        }
    }
    world.Add(entity, Translation{at});
    world.Add(entity, Rotation{rotation});
    if (scale != Float3{1, 1, 1}) world.Add(entity, Scale{scale});
    if (parent) {
        world.Add(entity, Parent{parent});
        world.Add(entity, LocalToParent{});
        if (!world.Has<Buffer<Child>>(parent)) world.Add<Buffer<Child>>(parent);
        world.Append(parent, Child{entity});
    }
    world.Add(entity, LocalToWorld{});
}

} // namespace

void ConversionMarker::OnEnable() {
    if (!Entity) s_Waiting.emplace_back(this);
}

// The first of them converts all: by now everything that came with the scene is there, and has had its say.
void ConversionMarker::OnStart() {
    if (s_Waiting.empty()) return;
    Conversion conversion(World::Current());
    // The queue is emptied first, so the OnStart of the other markers finds nothing to do. A
    // marker that isn't running now is forgotten here, but queues again when it is next enabled,
    // as it still has no entity.
    for (const auto& marker : std::exchange(s_Waiting, {}))
        if (marker && marker->IsRunning() && !marker->Entity) conversion.Add(marker->Owner(), marker->Mode);
    conversion.Run();
}

Entity Conversion::PrimaryEntity(const Object* object) const {
    if (!object) return {};
    const auto found = m_EntityOf.find(object);
    if (found != m_EntityOf.end()) return found->second;
    const auto* marker = object->Get<ConversionMarker>(); // converted earlier, and kept
    return marker ? marker->Entity : Entity{};
}

void Conversion::Add(Object& tree, ConversionMode mode) {
    // Looks at everything above once. On the way down each object then needs to check only itself.
    if (!IsStopped(tree)) Add(tree, mode, Entity{});
}

void Conversion::Add(Object& object, ConversionMode mode, Entity parent) {
    // An object with a marker of its own may have been taken along already by a marker above it.
    if (m_EntityOf.contains(&object) || object.Get<StopConversionMarker>()) return;
    const Entity entity = World.Create();
    m_Converted.push_back({&object, entity});
    m_EntityOf[&object] = entity;
    Place(World, entity, object, parent);
    if (auto* marker = object.Get<ConversionMarker>()) {
        marker->Entity = entity;
        // The object's own mode wins over the one handed down and goes on to its children. A child
        // set to ConvertAndKeep thus ends the descent there.
        mode = marker->Mode;
    }
    if (mode == ConversionMode::ConvertAndKeep) return;
    for (Object* child : object.Children())
        if (child->IsActive()) Add(*child, mode, entity);
}

void Conversion::Run() {
    for (const auto& [object, entity] : m_Converted)
        for (ConvertsToEntity* component : object->GetAll<ConvertsToEntity>())
            Guard("converting " + object->Path(), [&] { component->Convert(entity, World, *this); });
    World.Convert(*this);
    // Only now, since systems may still visit the objects through ForEach. An object can be gone
    // already, along with a parent destroyed earlier in this loop.
    for (const auto& [object, entity] : m_Converted) {
        const auto* marker = object->Get<ConversionMarker>();
        if (!object->IsGone() && marker && marker->Mode == ConversionMode::ConvertAndDestroy) DestroyConverted(*object);
    }
}

// Returns the entity of the tree's root, or none if a StopConversionMarker rules the tree out. The
// root's group lists all entities made, itself included, so cloning or destroying the root takes
// the whole tree.
Entity Conversion::ToTemplate(Engine::World& world, Object& tree) {
    Conversion conversion(world);
    conversion.Add(tree, ConversionMode::ConvertAndDestroy);
    if (conversion.m_Converted.empty()) return {};
    conversion.Run();
    Buffer<LinkedEntity> group;
    for (const Converted& converted : conversion.m_Converted) {
        world.Add<TemplateEntity>(converted.Entity);
        group.Add({converted.Entity});
    }
    const Entity model = conversion.m_Converted.front().Entity;
    world.Add(model, std::move(group));
    return model;
}

} // namespace Engine
