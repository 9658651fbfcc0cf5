/*
 * Builds an object tree from a markup file, for prefabs and scenes alike. Read parses the text,
 * then Build makes the object of an element: first its components, then its attributes, then its
 * children, for which it calls itself. Attributes go through Set, which finds what takes them, to
 * SetField and SetValue, which turn the text into the type of the field. References are only noted
 * in m_Links and resolved at the end, when the whole tree stands. Markup that can't be parsed
 * throws, while smaller mistakes are logged.
 */
#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/assets/Json.h"
#include "engine/assets/RectMarkup.h"
#include "engine/assets/Style.h"
#include "engine/assets/Template.h"
#include "engine/assets/ValueMarkup.h"
#include "engine/core/Log.h"
#include "engine/reflect/Reflect.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

namespace Engine {
namespace {

constexpr float Degree = Pi / 180;

// Null for a name that is unknown, is no component, or is abstract and so can't be created.
const Type* FindComponent(std::string_view name) {
    const Type* type = FindType(name);
    return type && type->IsA(TypeOf<Component>()) && !type->IsAbstract() ? type : nullptr;
}

// "size" is the field Size.
const Field* FindField(const Type& type, std::string_view name) {
    std::string field(name);
    if (const Field* found = type.FindField(field)) return found;
    field[0] = static_cast<char>(std::toupper(field[0]));
    return type.FindField(field);
}

std::string_view LastPart(std::string_view name) { return name.substr(name.rfind('.') + 1); }

// Builds the objects of one markup file. What is wrong is logged with its file and line, and the rest is built.
class TemplateReader {
public:
    explicit TemplateReader(const std::filesystem::path& file) : m_File(file), m_Text(Files::Read(file).value_or("")) {}

    std::unique_ptr<Object> Read() {
        pugi::xml_document markup;
        const auto result =
            markup.load_buffer(m_Text.data(), m_Text.size(), pugi::parse_default | pugi::parse_trim_pcdata);
        // A file that couldn't be read is an empty text, which has no top element and so throws
        // here as well.
        if (!result) throw std::runtime_error(result.description() + LineOf(result.offset));

        const pugi::xml_node top = markup.document_element();
        auto tree = Build(top, nullptr);
        if (!top.attribute("name")) tree->Name = m_File.stem().string();
        // Has to happen while markup lives, as the links hold its nodes for their reports.
        for (const Link& link : m_Links)
            if (!Resolve(link, *tree)) Report(link.Element, "nothing that fits at \"" + link.Path + "\"");
        return tree;
    }

private:
    // From and Value point into the tree, so objects and fields must stay where they are until
    // Read has resolved the links.
    struct Link { // a reference whose target may still have to be built
        Object* From;
        const Type& Reference;
        void* Value;
        std::string Path;
        pugi::xml_node Element;
    };

    // The parent is passed along because the object is adopted only when finished, yet whether it
    // is on the screen depends on the parent.
    std::unique_ptr<Object> Build(pugi::xml_node element, const Object* parent) {
        const std::string_view tag = element.name(), further = element.attribute("type").value();
        const Type* look = FindComponent(tag);
        const Type* behaviour = FindComponent(further);
        auto object = tag == "Include" ? Include(element) : Object::Prepare(std::string(tag));
        if (!look && tag != "Include" && tag != "Object") Report(element, "there is no component of this name");

        if (IsOnScreen(element, look, behaviour, parent)) object->GetOrAdd<RectTransform>();
        // A behaviour that derives from the look contains it already; adding both would give the
        // element two of them.
        if (look && !(behaviour && behaviour->IsA(*look))) object->Add(*look);
        if (behaviour) object->Add(*behaviour);

        std::vector<pugi::xml_attribute> attributes;
        for (const pugi::xml_attribute attribute : element.attributes()) {
            const std::string_view name = attribute.name();
            // A type that names no component stays an ordinary attribute: it may be a field Type,
            // and is otherwise reported as unknown.
            if (name != "template" && !(name == "type" && behaviour)) attributes.push_back(attribute);
        }
        // Placing attributes go in the order of RectMarkup, after the others, which have 0. Only
        // the last part of a name counts, so Ok.anchor also comes before Ok.pos. The stable sort
        // leaves equals as written.
        std::ranges::stable_sort(attributes, {}, [](pugi::xml_attribute attribute) {
            return RectMarkup::Order(LastPart(attribute.name()));
        });
        // This comes before the children are built: a dotted name reaches into what an Include
        // brought, not into elements written below.
        for (const pugi::xml_attribute attribute : attributes)
            Set(*object, attribute.name(), attribute.value(), element);

        for (const pugi::xml_node child : element.children()) {
            if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata)
                Set(*object, "Content", child.value(), element);
            else if (std::string_view(child.name()) == "Component")
                AddComponent(*object, child);
            else if (child.type() == pugi::node_element)
                object->Adopt(Build(child, object.get()));
        }
        return object;
    }

    // A missing template leaves a plain object in its place, so that the attributes and children
    // still have something to go to.
    std::unique_ptr<Object> Include(pugi::xml_node element) {
        const std::string address = element.attribute("template").value();
        if (const auto other = AssetStore::Load(address).As<Template>()) return other->Copy();
        Report(element, "there is no template \"" + address + "\"");
        return Object::Prepare("Include");
    }

    static bool IsOnScreen(pugi::xml_node element, const Type* look, const Type* behaviour, const Object* parent) {
        if (parent && parent->Get<RectTransform>()) return true;
        if (look && (look->IsA(TypeOf<Graphic>()) || look->IsA(TypeOf<Canvas>()))) return true;
        return std::ranges::any_of(element.attributes(), [&](pugi::xml_attribute attribute) {
            const std::string_view name = attribute.name(); // a thing of the world may have a size of its own
            const bool isField = (look && FindField(*look, name)) || (behaviour && FindField(*behaviour, name));
            return !isField && RectMarkup::Order(name) > 0;
        });
    }

    void AddComponent(Object& object, pugi::xml_node element) {
        const Type* type = FindComponent(element.attribute("type").value());
        if (!type) return Report(element, "there is no component of this type");
        Component& component = *object.Add(*type);
        for (const pugi::xml_attribute attribute : element.attributes()) {
            const std::string_view name = attribute.name();
            if (name != "type" && !SetField(component, name, attribute.value(), element))
                ReportUnknown(element, name, attribute.value());
        }
    }

    void Set(Object& object, std::string_view name, std::string_view text, pugi::xml_node element) {
        // Goes down one object for each dot: Ok.Label.content finds Ok, then Label in it, and sets
        // content there.
        if (const std::size_t dot = name.find('.'); dot != name.npos) {
            Object* child = object.Find(name.substr(0, dot));
            return child ? Set(*child, name.substr(dot + 1), text, element) : ReportUnknown(element, name, text);
        }
        if (name == "name") {
            object.Name = text;
            return;
        }
        RectTransform* rect = object.Get<RectTransform>();
        // The first component with such a field takes the attribute. The RectTransform is left
        // out, as its own fields come only after the placing attributes of RectMarkup.
        for (Component* component : object.Components())
            if (component != rect && SetField(*component, name, text, element)) return;

        const std::string value = StyleValue(text);
        if (rect && RectMarkup::Order(name)) {
            if (!RectMarkup::Set(*rect, name, value)) ReportValue(element, name, text);
        } else if (!(rect && SetField(*rect, name, text, element)) && !SetOfObject(object, name, value)) {
            ReportUnknown(element, name, text);
        }
    }

    // A wrong count of numbers ends in false, and the caller reports the attribute as unknown. A
    // missing third number is 0 for the position but 1 for the scale.
    static bool SetOfObject(Object& object, std::string_view name, const std::string& value) {
        const std::vector<float> n = ParseNumbers(value);
        if (name == "tag")
            object.Tag = value;
        else if (name == "active")
            object.SetActive(value != "false");
        else if (name == "position" && n.size() >= 2)
            object.LocalPosition = {n[0], n[1], n.size() > 2 ? n[2] : 0};
        else if (name == "rotation" && n.size() == 1)
            object.LocalRotation = Quaternion::RotateZ(n[0] * Degree);
        else if (name == "rotation" && n.size() == 3)
            object.LocalRotation = Quaternion::Euler(Float3{n[0], n[1], n[2]} * Degree);
        else if (name == "scale" && n.size() == 1)
            object.LocalScale = {n[0], n[0], n[0]};
        else if (name == "scale" && n.size() >= 2)
            object.LocalScale = {n[0], n[1], n.size() > 2 ? n[2] : 1};
        else
            return false;
        return true;
    }

    // False when the component has no such field.
    bool SetField(Component& component, std::string_view name, std::string_view text, pugi::xml_node element) {
        if (name == "enabled") {
            component.SetEnabled(text != "false");
            return true;
        }
        const Field* field = FindField(*FindType(typeid(component)), name);
        if (!field) return false;
        // Offsets count from the start of the whole object, which the dynamic_cast to void* finds;
        // the Component base may lie elsewhere in it.
        void* value = static_cast<char*>(dynamic_cast<void*>(&component)) + field->Offset;
        try {
            if (!SetValue(component.Owner(), field->Type(), value, StyleValue(text), element))
                ReportValue(element, name, text);
        } catch (const std::exception& mistake) { // of a value in JSON
            Report(element, std::string(name) + ", " + mistake.what());
        }
        // True even for a bad value, which is reported above; otherwise callers would go on
        // looking and report the field as unknown.
        return true;
    }

    bool SetValue(Object& owner, const Type& type, void* value, const std::string& text, pugi::xml_node element) {
        if (type.Kind == Kind::Reference) {
            // An empty path clears the reference at once. Others wait for Resolve, as the target
            // may come later in the file.
            if (text.empty()) return type.Operations.Refer(value, nullptr);
            m_Links.push_back({&owner, type, value, text, element});
            return true;
        }
        if (type.Kind == Kind::Asset) return AssetStore::Assign(type, value, text);
        if (type.Kind == Kind::List && !text.starts_with('[')) return SetList(owner, type, value, text, element);
        // The short notation goes first; JSON gets only what that refuses and what opens with a
        // bracket.
        if (ReadMarkup(type, value, text)) return true;
        if (!text.starts_with('[') && !text.starts_with('{')) return false;
        ReadJson(type, value, text);
        return true;
    }

    bool SetList(Object& owner, const Type& type, void* list, const std::string& text, pugi::xml_node element) {
        // One more than the commas: "a, b" makes 2 elements, an empty text none. Elements with
        // commas of their own need the JSON form.
        const std::size_t count = text.empty() ? 0 : 1 + static_cast<std::size_t>(std::ranges::count(text, ','));
        // Done once, before any address is taken: resizing may move the elements, and m_Links may
        // keep pointers to them.
        type.Operations.Resize(list, count);
        std::istringstream parts(text);
        std::string part;
        for (std::size_t i = 0; i < count; ++i) {
            std::getline(parts >> std::ws, part, ',');
            void* value = static_cast<char*>(type.Operations.Data(list)) + i * type.Element().Size;
            if (!SetValue(owner, type.Element(), value, part, element)) return false;
        }
        return true;
    }

    // A path counts from the element first, then from the top. The reference is offered the object
    // found and then its components, and keeps the first that it takes.
    static bool Resolve(const Link& link, Object& top) {
        Object* target = link.From->Find(link.Path);
        if (!target) target = top.Find(link.Path);
        if (!target) return false;
        const auto refer = link.Reference.Operations.Refer;
        return refer(link.Value, target) || std::ranges::any_of(target->GetAll<Component>(), [&](Component* component) {
                   return refer(link.Value, component);
               });
    }

    void Report(pugi::xml_node element, const std::string& what) const {
        EngineLog::Error("<" + std::string(element.name()) + ">" + LineOf(element.offset_debug()) + ": " + what + ".");
    }
    void ReportUnknown(pugi::xml_node element, std::string_view name, std::string_view value) const {
        Report(element, "nothing here takes " + std::string(name) + "=\"" + std::string(value) + "\"");
    }
    void ReportValue(pugi::xml_node element, std::string_view name, std::string_view value) const {
        Report(element, std::string(name) + " can't be \"" + std::string(value) + "\"");
    }
    std::string LineOf(std::ptrdiff_t offset) const {
        const auto end = m_Text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(m_Text));
        return " in " + m_File.string() + ":" + std::to_string(1 + std::count(m_Text.begin(), end, '\n'));
    }

    std::filesystem::path m_File;
    std::string m_Text;
    std::vector<Link> m_Links;
};

} // namespace

// Each file gets a reader of its own, as text and links belong to one tree. The template is shared
// and const, so users take copies.
static Asset ReadTemplate(const std::filesystem::path& file) {
    return Asset::Of(std::make_shared<const Template>(TemplateReader(file).Read()));
}
static const AssetLoader s_Prefabs(".prefab", ReadTemplate);
static const AssetLoader s_Scenes(".scene", ReadTemplate);

} // namespace Engine
