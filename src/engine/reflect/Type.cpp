#include "engine/reflect/Reflect.h"

#include "engine/core/Log.h"

#include <cxxabi.h>

#include <charconv>
#include <functional>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

// Filled before main starts, only read afterwards.
struct Registry {
    std::unordered_map<std::string, const Type*, TextHash, std::equal_to<>> ByName; // null: several types
    std::unordered_map<std::type_index, const Type*> ByInfo;

    void Add(const Type& type) {
        ByInfo[type.Info] = &type;
        ByName[type.FullName] = &type;
        if (type.Name == type.FullName) return;
        const auto [at, isNew] = ByName.try_emplace(type.Name, &type);
        if (!isNew) at->second = nullptr;
    }
};

Registry& Types() {
    static Registry registry;
    return registry;
}

std::string WithDots(std::string_view name) {
    std::string dotted;
    for (std::size_t i = 0; i < name.size(); ++i) {
        const bool colons = name.substr(i, 2) == "::";
        dotted += colons ? '.' : name[i];
        i += colons;
    }
    return dotted;
}

std::string FullNameOf(const std::type_info& info) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return WithDots(name ? name.get() : info.name());
}

std::string_view Trim(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

template <class V, class Number> const Type& VectorType() {
    static constexpr Operations none;
    static const Type type(typeid(V), Kind::Vector, sizeof(V), none, &TypeOf<Number>, nullptr,
                           sizeof(V) / sizeof(Number));
    return type;
}

} // namespace

const Type& ReflectedType(std::string**) {
    static constexpr Operations none;
    static const Type type(typeid(std::string), Kind::Text, sizeof(std::string), none);
    return type;
}
const Type& ReflectedType(Int2**) { return VectorType<Int2, int>(); }
const Type& ReflectedType(Float2**) { return VectorType<Float2, float>(); }
const Type& ReflectedType(Float3**) { return VectorType<Float3, float>(); }
const Type& ReflectedType(Float4**) { return VectorType<Float4, float>(); }
const Type& ReflectedType(Rect**) { return VectorType<Rect, float>(); }
const Type& ReflectedType(Quaternion**) { return VectorType<Quaternion, float>(); }

Type::Type(const std::type_info& info, Engine::Kind kind, std::size_t size, const Engine::Operations& operations,
           const Type& (*element)(), const Type& (*key)(), std::size_t count)
    : FullName(FullNameOf(info)), Info(info), Kind(kind), Size(size), Operations(operations), Element(element),
      Key(key), Count(count) {
    Name = FullName;
}

Type::Type(const char* name, const std::type_info& info, std::size_t size, const Engine::Operations& operations,
           const Field* fields, BaseClass base)
    : Name(WithDots(name)), FullName(FullNameOf(info)), Info(info), Kind(Kind::Record), Size(size),
      Operations(operations), Base(base) {
    if (base.Type)
        for (Field field : base.Type->Fields) {
            field.Offset += base.Offset;
            Fields.push_back(field);
        }
    for (; fields->Name; ++fields) Fields.push_back(*fields);
    Types().Add(*this);
}

Type::Type(const char* name, const char* names, const std::type_info& info, std::size_t size, const void* values,
           std::int64_t (*valueAt)(const void*, std::size_t))
    : Name(WithDots(name)), FullName(FullNameOf(info)), Info(info), Kind(Kind::Enum), Size(size),
      Operations(TypeOf<int>().Operations), Values(values) {
    std::string_view rest = names;
    while (!rest.empty()) {
        const std::size_t comma = std::min(rest.find(','), rest.size());
        Members.push_back({std::string(Trim(rest.substr(0, comma))), valueAt(values, Members.size())});
        rest.remove_prefix(std::min(comma + 1, rest.size()));
    }
    Types().Add(*this);
}

const Type* FindType(std::string_view name) {
    const auto found = Types().ByName.find(name);
    return found == Types().ByName.end() ? nullptr : found->second;
}

const Type* FindType(const std::type_info& info) {
    const auto found = Types().ByInfo.find(info);
    return found == Types().ByInfo.end() ? nullptr : found->second;
}

const Field* Type::FindField(std::string_view name) const {
    for (const Field& field : Fields)
        if (field.Name == name) return &field;
    return nullptr;
}

bool Type::IsA(const Type& base) const {
    for (const Type* type = this; type; type = type->Base.Type)
        if (type == &base) return true;
    return false;
}

bool Type::IsAbstract() const { return !Operations.New; }

void* Type::CreateAs(const Type& base) const {
    return IsAbstract() || !IsA(base) ? nullptr : Upcast(Operations.New(), base);
}

void* Type::Upcast(void* object, const Type& base) const {
    std::size_t offset = 0;
    for (const Type* type = this; type != &base; type = type->Base.Type) offset += type->Base.Offset;
    return static_cast<char*>(object) + offset;
}

std::string EnumName(const Type& type, std::int64_t value) {
    // Most enumerations count up from 0.
    const auto index = static_cast<std::size_t>(value);
    if (index < type.Members.size() && type.Members[index].Value == value &&
        (index == 0 || type.Members[index - 1].Value != value))
        return type.Members[index].Name;
    for (const EnumMember& member : type.Members)
        if (member.Value == value) return member.Name;
    return std::to_string(value);
}

std::optional<std::int64_t> ParseEnum(const Type& type, std::string_view text) {
    for (const EnumMember& member : type.Members)
        if (member.Name == text) return member.Value;
    return std::nullopt;
}

} // namespace Engine
