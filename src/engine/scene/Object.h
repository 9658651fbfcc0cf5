#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/Living.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Component;
class RectTransform;
struct Type;

// A thing in the scene: a name, a place in the hierarchy and the components that give it behaviour. Parents own their
// children, objects own their components.
class Object final : public Tracked {
public:
    std::string Name;
    std::string Tag;
    Float3 LocalPosition; // interface elements: read it through LocalMatrix, which asks their layout first
    Quaternion LocalRotation;
    Float3 LocalScale{1, 1, 1};

    static Object& Root(); // holds the open scenes and what survives them
    Object& AddChild(std::string name);

    // A tree that is built first and joins the scene as a whole: no hook runs before Adopt.
    static std::unique_ptr<Object> Prepare(std::string name);
    Object& Adopt(std::unique_ptr<Object> tree);

    int Id() const { return m_Id; } // no other object has had it; 0 before it joins the scene

    Object* Parent() const { return m_Parent; }
    Living<Object> Children() const { return Living(m_Children); }
    void SetParent(Object& parent, bool keepWorldPlace = true);
    int SiblingIndex() const; // later siblings are drawn above and touched first
    void SetSiblingIndex(int index);
    bool IsWithin(const Object& tree) const; // in it at any depth, or the same

    bool IsActive() const { return m_Active; }
    bool IsActiveInHierarchy() const;
    void SetActive(bool active);

    // Deactivates the object at once, makes all references to its tree empty, and frees it at the end of the frame.
    void Destroy();
    void DestroyChildren();
    Object& Clone(Object& parent) const;  // with its whole tree; references inside the tree follow the copy
    std::unique_ptr<Object> Copy() const; // the same, for Adopt: it can be changed before its hooks run

    // The first component that is a T.
    template <class T> T* Get() const;
    template <class T> T& Add();
    template <class T> T& GetOrAdd();
    template <class T> std::vector<T*> GetAll() const;
    template <class T> T* GetInChildren(bool includeInactive = false) const; // this object first, then depth first
    template <class T> std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    template <class T> T* GetInParents() const; // this object first
    Component* Add(const Type& type);           // nothing when no component can be made of it
    Living<Component> Components() const { return Living(m_Components); }

    // "Panel/DialogBtn": a path of names below this object, inactive ones included; ".." is the parent. Nothing when it
    // isn't there.
    Object* Find(std::string_view path) const;
    template <class T> T* Find(std::string_view path) const;
    std::string Path() const; // from the root

    RectTransform* Rectangle = nullptr; // of interface elements; LocalMatrix is then the rectangle's
    Float4x4 LocalMatrix() const;
    Float4x4 WorldMatrix() const;
    Float3 WorldPosition() const { return WorldMatrix().Position(); }
    void SetWorldPosition(Float3 position);

    ~Object() override;

private:
    friend class Component;
    friend class SceneLoop;
    Object() = default;
    void Add(std::unique_ptr<Component> component);
    void MarkTreeGone();

    Object* m_Parent = nullptr;
    std::vector<std::unique_ptr<Object>> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    int m_Id = 0;
    bool m_Active = true;
    bool m_InScene = false;   // and no longer just prepared
    bool m_LosesSome = false; // children or components, at the end of the frame
};

// The first active component of a type anywhere in the scene.
template <class T> T* FindInScene();
Object* FindInScene(std::string_view name); // active ones only

} // namespace Engine

#include "engine/scene/Component.h"
