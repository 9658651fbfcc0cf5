/*
 * Keeps the tree of scene objects: parents own their children and components, and children point
 * back with a plain pointer. Changes to the tree are made first and then reported to SceneLoop if
 * they concern the scene, so that hooks see the finished state. Destroying only marks objects as
 * gone and leaves the freeing to SceneLoop. World places are not stored but computed from the
 * chain of parents on each call.
 */
#include "engine/scene/Object.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneLoop.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

namespace Engine {
namespace {

// Depth first, a parent before its children. An inactive object hides everything below it.
const Object* FindActive(const Object& tree, std::string_view name) {
    if (!tree.IsActive()) return nullptr;
    if (tree.Name == name) return &tree;
    for (const Object* child : tree.Children())
        if (const Object* found = FindActive(*child, name)) return found;
    return nullptr;
}

// Expects three perpendicular axes of length 1 that are not mirrored. Here w is four times the
// square of the quaternion's W; for no turn at all w and s are 4 and the result is 0, 0, 0, 1.
Quaternion FromAxes(Float3 x, Float3 y, Float3 z) {
    const float w = 1 + x.X + y.Y + z.Z;
    if (w > 0.01f) {
        const float s = std::sqrt(w) * 2;
        return {(y.Z - z.Y) / s, (z.X - x.Z) / s, (x.Y - y.X) / s, s / 4};
    }
    // Near a half turn W approaches 0 and can't be divided by, so the largest of the other parts
    // is computed first. A half turn about x has the diagonal 1, -1, -1, which gives s = 4 and the
    // result 1, 0, 0, 0.
    if (x.X > y.Y && x.X > z.Z) {
        const float s = std::sqrt(1 + x.X - y.Y - z.Z) * 2;
        return {s / 4, (x.Y + y.X) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
    }
    if (y.Y > z.Z) {
        const float s = std::sqrt(1 + y.Y - x.X - z.Z) * 2;
        return {(x.Y + y.X) / s, s / 4, (y.Z + z.Y) / s, (z.X - x.Z) / s};
    }
    const float s = std::sqrt(1 + z.Z - x.X - y.Y) * 2;
    return {(z.X + x.Z) / s, (y.Z + z.Y) / s, s / 4, (x.Y - y.X) / s};
}

// A mirrored matrix gives a negative x scale, as things here are mirrored. A flat one tells nothing and changes
// nothing.
void TakeTurnAndScale(Object& object, const Float4x4& local) {
    const auto axis = [](Float4 column) { return Float3{column.X, column.Y, column.Z}; };
    const Float3 x = axis(local.C0), y = axis(local.C1), z = axis(local.C2);
    // The determinant: negative for a mirrored matrix, 0 for a flat one.
    const float volume = Dot(Float3{x.Y * y.Z - x.Z * y.Y, x.Z * y.X - x.X * y.Z, x.X * y.Y - x.Y * y.X}, z);
    if (volume == 0) return;
    // Set before the rotation, which divides by it. An x axis of -2, 0, 0 beside unit y and z axes
    // gives the scale -2, 1, 1, and the division leaves no turn.
    object.LocalScale = {std::copysign(Length(x), volume), Length(y), Length(z)};
    object.LocalRotation = FromAxes(x / object.LocalScale.X, y / object.LocalScale.Y, z / object.LocalScale.Z);
}

} // namespace

Object::~Object() = default;

Object& Object::Root() {
    static Object* root = nullptr; // outlives every static object that may still look for something in the scene
    if (!root) {
        root = Prepare("Root").release();
        // Whatever is adopted below the root enters the scene because of this flag.
        root->m_InScene = true;
    }
    return *root;
}

std::unique_ptr<Object> Object::Prepare(std::string name) {
    std::unique_ptr<Object> object(new Object);
    object->Name = std::move(name);
    return object;
}

Object& Object::AddChild(std::string name) { return Adopt(Prepare(std::move(name))); }

// Takes ownership; `tree` must not be null. The reference stays valid since only the pointer
// moves. A tree adopted outside the scene is merely linked, and enters together with the tree
// around it.
Object& Object::Adopt(std::unique_ptr<Object> tree) {
    Object& child = *tree;
    child.m_Parent = this;
    m_Children.push_back(std::move(tree));
    if (IsGone())
        child.MarkTreeGone(); // freed with its parent
    else if (m_InScene)
        SceneLoop::Enter(child);
    return child;
}

// Does nothing for an object without a parent, since there is no list to take it from. Moves below
// itself or out of the scene are refused, as the first would make a loop.
void Object::SetParent(Object& parent, bool keepWorldPlace) {
    if (m_Parent == &parent || !m_Parent || IsGone()) return;
    if (parent.IsWithin(*this) || (m_InScene && !parent.m_InScene)) {
        EngineLog::Error(Path() + " can't move below " + parent.Path() + ".");
        return;
    }
    // Measured before the move, while the old parents still count.
    const Float4x4 place = WorldMatrix();

    const auto old = std::find_if(m_Parent->m_Children.begin(), m_Parent->m_Children.end(),
                                  [this](const auto& child) { return child.get() == this; });
    // Taken out of its slot first, or erase would delete this very object.
    std::unique_ptr<Object> self = std::move(*old);
    m_Parent->m_Children.erase(old);
    m_Parent = &parent;
    parent.m_Children.push_back(std::move(self));

    if (keepWorldPlace) {
        TakeTurnAndScale(*this, InverseAffine(parent.WorldMatrix()) * place);
        // Position goes through SetWorldPosition, which also handles objects with a Rectangle. It
        // is kept even when a flat matrix leaves turn and scale as they were.
        SetWorldPosition(place.Position());
    }
    if (parent.IsGone()) MarkTreeGone();
    if (!m_InScene && parent.m_InScene)
        SceneLoop::Enter(*this);
    else
        SceneLoop::Refresh(*this);
}

// Gives 0 without a parent or when the object isn't among the parent's Children().
int Object::SiblingIndex() const {
    int index = 0;
    if (m_Parent)
        for (const Object* sibling : m_Parent->Children()) {
            if (sibling == this) return index;
            ++index;
        }
    return 0;
}

// The index counts among the other siblings, as this one is taken out first. With A, B, C, moving
// C to 0 finds A as `next` and gives C, A, B. A negative index counts as 0; past the end `next` is
// null, nothing matches and the object goes last.
void Object::SetSiblingIndex(int index) {
    if (!m_Parent || IsGone()) return;
    auto& siblings = m_Parent->m_Children;
    const auto from =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
    std::unique_ptr<Object> self = std::move(*from);
    siblings.erase(from);
    const Object* next = m_Parent->Children()[std::max(index, 0)];
    siblings.insert(
        std::find_if(siblings.begin(), siblings.end(), [=](const auto& child) { return child.get() == next; }),
        std::move(self));
}

// An object counts as within itself.
bool Object::IsWithin(const Object& tree) const {
    const Object* object = this;
    while (object && object != &tree) object = object->m_Parent;
    return object;
}

bool Object::IsActiveInHierarchy() const {
    for (const Object* object = this; object; object = object->m_Parent)
        if (!object->m_Active) return false;
    // A tree outside the scene is never active, whatever its flags say.
    return m_InScene;
}

void Object::SetActive(bool active) {
    if (m_Active == active || IsGone()) return;
    m_Active = active;
    if (m_InScene) SceneLoop::Refresh(*this);
}

void Object::Destroy() {
    if (IsGone()) return;
    if (!m_Parent) return DestroyChildren(); // the scene itself stays
    m_Active = false;
    // Runs before anything is marked, so disable hooks still see a live tree; one of them may call
    // Destroy on this object again.
    SceneLoop::Refresh(*this);
    if (IsGone()) return; // a disable hook was faster
    MarkTreeGone();
    // The parent is passed because its list owns the object.
    if (m_InScene) SceneLoop::FreeFrom(*m_Parent);
}

// Only sets marks, runs no hooks and frees nothing.
void Object::MarkTreeGone() {
    MarkGone();
    for (const auto& component : m_Components) component->MarkGone();
    for (const auto& child : m_Children) child->MarkTreeGone();
}

void Object::DestroyChildren() {
    for (Object* child : Children()) child->Destroy();
}

// Owner and list are set before SceneLoop hears of the component, as its hooks may use both.
void Object::Add(std::unique_ptr<Component> component) {
    Component& added = *component;
    added.m_Owner = this;
    m_Components.push_back(std::move(component));
    RectTransform::Notice(added);
    if (IsGone())
        added.MarkGone();
    else if (m_InScene)
        SceneLoop::Enter(added);
}

Component* Object::Add(const Type& type) {
    // Null for abstract types and for those that don't derive from Component.
    std::unique_ptr<Component> component = type.Create<Component>();
    if (!component) {
        EngineLog::Error(type.Name + " is no component that " + Path() + " could get.");
        return nullptr;
    }
    Component& added = *component;
    Add(std::move(component));
    return &added;
}

// An empty path gives the object itself. "../Icon" first goes to the parent, then to its child
// Icon; going above the top gives null. Of several children with one name only the first is
// followed, even if the rest of the path exists only below another. Inactive objects are found
// too.
Object* Object::Find(std::string_view path) const {
    const Object* found = this;
    while (found && !path.empty()) {
        const std::size_t end = std::min(path.find('/'), path.size());
        const std::string_view name = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        if (name == "..") {
            found = found->m_Parent;
            continue;
        }
        const Object* next = nullptr;
        for (const Object* child : found->Children())
            if (child->Name == name) {
                next = child;
                break;
            }
        found = next;
    }
    return const_cast<Object*>(found);
}

// Leaves out the topmost object, so in the scene the path is one that Root().Find understands,
// such as "Panel/Icon".
std::string Object::Path() const {
    if (!m_Parent || !m_Parent->m_Parent) return Name;
    return m_Parent->Path() + "/" + Name;
}

Float4x4 Object::LocalMatrix() const {
    return Rectangle ? Rectangle->LocalMatrix() : Float4x4::Trs(LocalPosition, LocalRotation, LocalScale);
}

Float4x4 Object::WorldMatrix() const { return m_Parent ? m_Parent->WorldMatrix() * LocalMatrix() : LocalMatrix(); }

void Object::SetWorldPosition(Float3 position) {
    // A local position is measured in the parent's space, so the world position is taken back
    // through the inverse of the parent's matrix.
    const Float3 local = m_Parent ? TransformPoint(InverseAffine(m_Parent->WorldMatrix()), position) : position;
    if (Rectangle)
        Rectangle->SetLocalPosition(local);
    else
        LocalPosition = local;
}

// Starts with the children of the root, so the root itself is never the result.
Object* FindInScene(std::string_view name) {
    for (const Object* child : Object::Root().Children())
        if (const Object* found = FindActive(*child, name)) return const_cast<Object*>(found);
    return nullptr;
}

} // namespace Engine
