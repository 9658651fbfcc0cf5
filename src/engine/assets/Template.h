#pragma once

#include "engine/scene/Object.h"

#include <memory>

namespace Engine {

// An object tree written as markup: a dialog, a list row, a scene. Read once, then copied for each use.
//
//     <Image type="TipDialog" anchor="stretch" color="#000000A0">
//       <Text name="Label" anchor="top" pos="0,-40" size="$small" target="../Frame">Hello</Text>
//       <Include template="UI/Button.prefab" name="Ok" anchor="bottom" Label.content="Continue"/>
//     </Image>
//
// The tag is the component that an element has (<Object>: none), `type` a further one that gives it behaviour; more
// stand inside as <Component type="…"/>. An attribute is the first of these that exists:
//  - a field of the element's components, its first letter in either case. References are paths from the element or
//    from the top; pictures and tables go by name or address; lists are "a, b" or JSON, records are JSON.
//  - the place on the screen: anchor ("stretch", "top", "bottom-left", "center", "top-stretch", … or numbers), pivot,
//    pos, size, width, height, and margin (one number, "x,y" or "left,bottom,right,top"), which keeps a distance from
//    the sides that the anchor names.
//  - name, tag, active, position, rotation (degrees), scale.
// Text between the tags is the field Content. "$small" stands for an entry of content/style.json.
class Template {
public:
    explicit Template(std::unique_ptr<Object> prototype) : m_Prototype(std::move(prototype)) {}

    const Object& Prototype() const { return *m_Prototype; }
    std::unique_ptr<Object> Copy() const { return m_Prototype->Copy(); }
    Object& Instantiate(Object& parent) const;

private:
    std::unique_ptr<Object> m_Prototype; // never enters the scene
};

} // namespace Engine
