/*
 * Copies a tree of objects in two passes. CopyShape builds the objects and empty components and
 * notes each original beside its copy; FillIn then copies the component fields and redirects
 * references within the tree. The second pass can start only when the whole shape exists, because
 * a field may refer to an object that comes later.
 */
#include "engine/core/Log.h"
#include "engine/reflect/Copy.h"
#include "engine/scene/Component.h"

namespace Engine {
namespace {

// The objects and components of a tree, each beside its copy.
struct Copies {
    std::vector<std::pair<const Object*, Object*>> Objects;
    struct Part {
        const Component* Original;
        Component* Copy;
        const Engine::Type* Type;
    };
    // Type is the component's real class, found by CopyShape, so FillIn needn't look it up again.
    std::vector<Part> Parts;

    // References inside the tree follow the copy; what lies outside stays what it is.
    Tracked* Follow(Tracked* target) const {
        for (const auto& [original, copy] : Objects)
            if (original == target) return copy;
        for (const Part& part : Parts)
            if (part.Original == target) return part.Copy;
        return target;
    }
    void FillIn() const {
        const Relink relink = [this](Tracked* target) { return Follow(target); };
        // dynamic_cast to void* gives the start of the whole object, from which the offsets of its
        // fields count. The Component part may lie elsewhere in it.
        for (const Part& part : Parts)
            CopyValue(*part.Type, dynamic_cast<void*>(part.Copy), dynamic_cast<const void*>(part.Original), relink);
    }
};

std::unique_ptr<Object> CopyShape(const Object& original, Copies& copies) {
    auto copy = Object::Prepare(original.Name);
    // The plain pointer stays valid while the unique_ptr moves up into its parent.
    copies.Objects.emplace_back(&original, copy.get());
    copy->Tag = original.Tag;
    copy->LocalPosition = original.LocalPosition;
    copy->LocalRotation = original.LocalRotation;
    copy->LocalScale = original.LocalScale;
    // The copy is not in the scene yet, so this sets the flag without telling SceneLoop.
    copy->SetActive(original.IsActive());
    for (const Component* component : original.Components()) {
        const Type* type = FindType(typeid(*component));
        Component* made = type ? copy->Add(*type) : nullptr;
        if (!made) {
            EngineLog::Error("A copy of " + original.Path() + " lacks a component whose type has no REFLECT line.");
            continue;
        }
        copies.Parts.push_back({component, made, type});
        made->SetEnabled(component->IsEnabled());
    }
    for (const Object* child : original.Children()) copy->Adopt(CopyShape(*child, copies));
    return copy;
}

} // namespace

// The result belongs to the caller and is in no scene. Clone adopts it only after its fields are
// filled in, so they are ready when it enters the scene.
std::unique_ptr<Object> Object::Copy() const {
    Copies copies;
    auto copy = CopyShape(*this, copies);
    copies.FillIn();
    return copy;
}

Object& Object::Clone(Object& parent) const { return parent.Adopt(Copy()); }

} // namespace Engine
