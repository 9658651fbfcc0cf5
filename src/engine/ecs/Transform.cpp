/*
 * Computes LocalToWorld matrices from translation, rotation, scale and parents. Each frame the
 * system does the entities without parents first and then those with one, which build on the
 * finished roots. FillLocalToWorld does the same for a single entity between updates, when no
 * other matrix can be relied on unless it was simply given.
 */
#include "engine/ecs/Transform.h"

#include "engine/ecs/Step.h"
namespace Engine {
namespace {

constexpr int MaxDepth = 16; // entities that are each other's parents must not hang the game

Float4x4 LocalMatrix(const Translation* at, const Rotation* rotation, const Scale* scale) {
    return Float4x4::Trs(at ? at->Value : Float3{}, rotation ? rotation->Value : Quaternion{},
                         scale ? scale->Value : Float3{1, 1, 1});
}

bool IsPlaced(const EntityStore& store, Entity entity) {
    return store.TryGet<Translation>(entity) || store.TryGet<Rotation>(entity) || store.TryGet<Scale>(entity) ||
           store.TryGet<Parent>(entity);
}

// Of what has this matrix as seen from the entity: up the line of parents, from what they are made of, for their own
// matrices may not be due yet.
Float4x4 ToWorld(const EntityStore& store, Entity entity, Float4x4 matrix, bool areRootsDone) {
    for (int depth = 0; depth < MaxDepth && store.Exists(entity); ++depth) {
        const Parent* parent = store.TryGet<Parent>(entity);
        const auto* given = store.TryGet<LocalToWorld>(entity);
        // With the roots done, the climb ends at the first parentless entity that has a matrix.
        // Otherwise it ends only at a matrix that no placement component would recompute. A child
        // at x = 1 under a root at x = 5 thus lands at 6.
        if (given && (areRootsDone ? !parent : !IsPlaced(store, entity))) return given->Value * matrix;
        matrix = LocalMatrix(store.TryGet<Translation>(entity), store.TryGet<Rotation>(entity),
                             store.TryGet<Scale>(entity)) *
                 matrix;
        entity = parent ? parent->Value : Entity{};
    }
    return matrix;
}

} // namespace

bool IsPlacement(ComponentId type) {
    return type == IdOf<Translation>() || type == IdOf<Rotation>() || type == IdOf<Scale>() || type == IdOf<Parent>();
}

void FillLocalToWorld(EntityStore& store, Entity entity) {
    // An entity with no placement keeps the matrix it was given.
    if (!store.TryGet<LocalToWorld>(entity) || !IsPlaced(store, entity)) return;
    const Float4x4 matrix = ToWorld(store, entity, {}, false);
    static_cast<LocalToWorld*>(store.Find(entity, IdOf<LocalToWorld>()))->Value = matrix;
}

void TransformSystem::OnUpdate() {
    ForEach(WithAny<Translation, Rotation, Scale>, Without<Parent>,
            [](LocalToWorld& world, const Translation* at, const Rotation* rotation, const Scale* scale) {
                world.Value = LocalMatrix(at, rotation, scale);
            });
    const EntityStore& store = World().Store();
    ForEach([&store](LocalToWorld& world, LocalToParent* toParent, const Parent& parent, const Translation* at,
                     const Rotation* rotation, const Scale* scale) {
        // If the parent is gone, the entity stays where it last was.
        if (parent.Value && !store.Exists(parent.Value)) return;
        const Float4x4 local = LocalMatrix(at, rotation, scale);
        if (toParent) toParent->Value = local;
        // Reads no matrix of another entity that has a parent, as this same loop may be writing
        // it; only roots are read, so the order of entities doesn't matter.
        world.Value = ToWorld(store, parent.Value, local, true);
    });
}

} // namespace Engine

SYSTEM(Engine::TransformSystem)
