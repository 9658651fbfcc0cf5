/*
 * Builds the run-time descriptions of types and answers questions about them. MakeType turns a
 * TypeSource into a Type, takes in the fields of its base and the members of an enumeration, and
 * stores the result in one registry. Only types whose source has a name can be found by FindType
 * afterwards. Former field names sit in a second table, which FindField turns to when no current
 * name fits. The lookups take no lock, so named types and former names have to be registered
 * before several threads search.
 */
#include "engine/core/Log.h"
#include "engine/reflect/FormerName.h"
#include "engine/reflect/Reflect.h"
#include "engine/reflect/Value.h"

#include <cxxabi.h>

#include <charconv>
#include <cstring>
#include <deque>
#include <functional>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

// Together with std::equal_to<> this lets the maps be searched by a string_view without building a
// std::string first.
struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

// Declared types come in before main starts, containers whenever somebody asks first. Names are only written before.
struct Registry {
    std::mutex Lock;
    // A deque, because emplace_back leaves references to earlier elements valid; the maps below
    // and the callers of MakeType hold on to such references.
    std::deque<Type> All;
    std::unordered_map<std::string, const Type*, TextHash, std::equal_to<>> ByName; // null: several types
    std::unordered_map<std::type_index, const Type*> ByInfo;

    // The same type may come twice under one name, as when its plain and full names are equal. A
    // second type turns the entry to null, and it stays null for a third.
    void AddName(const std::string& name, const Type& type) {
        const auto [at, isNew] = ByName.try_emplace(name, &type);
        if (!isNew && at->second != &type) at->second = nullptr;
    }
};

Registry& Types() {
    static Registry registry;
    return registry;
}

// Of each record: its fields by what they were called once.
using FormerNames = std::unordered_map<std::string, const char*, TextHash, std::equal_to<>>;
std::unordered_map<std::type_index, FormerNames>& AllFormerNames() {
    static std::unordered_map<std::type_index, FormerNames> names;
    return names;
}

// Turns "A::B" into "A.B": at the first colon a dot is written and i skips the second one.
std::string WithDots(std::string_view name) {
    std::string dotted;
    for (std::size_t i = 0; i < name.size(); ++i) {
        const bool colons = name.substr(i, 2) == "::";
        dotted += colons ? '.' : name[i];
        i += colons;
    }
    return dotted;
}

// __cxa_demangle allocates with malloc, hence std::free. When it fails it returns null, and the
// raw name is used instead.
std::string FullNameOf(const std::type_info& info) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return WithDots(name ? name.get() : info.name());
}

// For blank text, first is the size and npos + 1 wraps to 0; the count then wraps to a huge
// number, which substr cuts to nothing.
std::string Trim(std::string_view text) {
    const auto first = std::min(text.find_first_not_of(" \t\r\n"), text.size());
    return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first));
}

// Pairs the i-th name of the comma-separated list with the i-th number of the value array, so both
// must have the same order. Should the names run out early, the remaining members get empty ones.
std::vector<EnumMember> ParseMembers(const TypeSource& source) {
    std::vector<EnumMember> members;
    std::string_view rest = source.Members;
    for (std::size_t i = 0; i < source.Count; ++i) {
        const std::size_t comma = std::min(rest.find(','), rest.size());
        const void* value = static_cast<const char*>(source.Values) + i * source.Size;
        members.push_back({Trim(rest.substr(0, comma)), ReadInteger(source.Element(), value)});
        rest.remove_prefix(std::min(comma + 1, rest.size()));
    }
    return members;
}

// Operations.Base returns the base and writes where it lies into BaseOffset. One level is enough,
// since the base's own list already has what it inherited. A field at 16 in a base that lies at 8
// ends up at 24.
void InheritFields(Type& type) {
    type.Base = &type.Operations.Base(type.BaseOffset);
    for (Field field : type.Base->Fields) {
        field.Offset += type.BaseOffset;
        type.Fields.push_back(field);
    }
}

// Count is right only if V consists of nothing but Numbers without padding: 16 bytes of 4-byte
// floats give 4.
template <class V, class Number> const Type& VectorType() {
    static constexpr TypeSource source{.Info = typeid(V),
                                       .Kind = Kind::Vector,
                                       .Size = sizeof(V),
                                       .Element = &TypeOf<Number>,
                                       .Count = sizeof(V) / sizeof(Number)};
    static const Type& type = MakeType(source);
    return type;
}

} // namespace

// The argument only selects the overload. A pointer to a pointer does not convert from derived to
// base, so a type can't land in the overload of its base by accident.
const Type& ReflectedType(std::string**) {
    static constexpr TypeSource source{typeid(std::string), Kind::Text, sizeof(std::string)};
    static const Type& type = MakeType(source);
    return type;
}
const Type& ReflectedType(Int2**) { return VectorType<Int2, int>(); }
const Type& ReflectedType(Float2**) { return VectorType<Float2, float>(); }
const Type& ReflectedType(Float3**) { return VectorType<Float3, float>(); }
const Type& ReflectedType(Float4**) { return VectorType<Float4, float>(); }
const Type& ReflectedType(Rect**) { return VectorType<Rect, float>(); }
const Type& ReflectedType(Quaternion**) { return VectorType<Quaternion, float>(); }

// As it is noexcept, an exception in here ends the program. Callers keep the result in a static,
// so that each source is registered once.
const Type& MakeType(const TypeSource& source) noexcept {
    // Type holds its Operations by reference, so the fallback needs static storage.
    static constexpr Operations none;
    Type type{.FullName = FullNameOf(source.Info),
              .Info = source.Info,
              .Kind = source.Kind,
              .Size = source.Size,
              .Operations = source.Operations ? *source.Operations : none,
              .Element = source.Element,
              .Key = source.Key,
              .Count = source.Count};
    type.Name = source.Name ? WithDots(source.Name) : type.FullName;
    if (source.Members) {
        type.Members = ParseMembers(source);
        // The type gets its own copy of the values and therefore doesn't depend on how long the
        // source's array lives.
        type.Values = std::memcpy(::operator new(source.Count* source.Size), source.Values, source.Count * source.Size);
    }
    // The base's fields have to go in before the type's own, the order that Type::Fields promises.
    if (type.Operations.Base) InheritFields(type);
    if (source.Fields) type.Fields.insert(type.Fields.end(), source.Fields, source.Fields + source.Count);

    Registry& types = Types();
    // Locked only now: the calls through Base and Element above may make types themselves, and
    // std::mutex can't be locked twice by one thread.
    const std::scoped_lock lock(types.Lock);
    const Type& complete = types.All.emplace_back(std::move(type));
    // Texts, vectors and others without a declared name are stored but can't be looked up.
    if (!source.Name) return complete;
    types.AddName(complete.Name, complete);
    types.AddName(complete.FullName, complete);
    types.ByInfo[complete.Info] = &complete;
    return complete;
}

// Null means unknown or ambiguous; only the second is logged.
const Type* FindType(std::string_view name) {
    const auto found = Types().ByName.find(name);
    if (found == Types().ByName.end()) return nullptr;
    if (!found->second) EngineLog::Error("Several types are called " + found->first + "; name it with its namespace.");
    return found->second;
}

const Type* FindType(const std::type_info& info) {
    const auto found = Types().ByInfo.find(info);
    return found == Types().ByInfo.end() ? nullptr : found->second;
}

// Current names win over former ones. A former name leads to a newer name that is searched again,
// so a field renamed from A to B to C is still found as A. The type's own record is asked before
// those of its bases. The result points into Fields.
const Field* Type::FindField(std::string_view name) const {
    for (const Field& field : Fields)
        if (field.Name == name) return &field;
    for (const Type* type = this; type; type = type->Base) {
        const auto record = AllFormerNames().find(type->Info);
        if (record == AllFormerNames().end()) continue;
        if (const auto former = record->second.find(name); former != record->second.end())
            return FindField(former->second);
    }
    return nullptr;
}

// False when the record already has that former name; the first entry then stays. The pointer
// `field` is stored as it is, so its text must outlive the table.
bool AddFormerName(const std::type_info& record, const char* field, std::string former) {
    return AllFormerNames()[record].emplace(std::move(former), field).second;
}

// Compares addresses, not names, which works because each declared type has a single Type object.
bool Type::IsA(const Type& base) const {
    for (const Type* type = this; type; type = type->Base)
        if (type == &base) return true;
    return false;
}

bool Type::IsAbstract() const { return !Operations.New; }

// The pointer is moved to the `base` part of the new object, as the void* is later cast straight
// to that class. The caller owns the object.
void* Type::CreateAs(const Type& base) const {
    return IsAbstract() || !IsA(base) ? nullptr : Upcast(Operations.New(), base);
}

// Adds up the offsets on the way: a base at 8 whose own base lies at 16 within it gives 24.
void* Type::Upcast(void* object, const Type& base) const {
    std::size_t offset = 0;
    for (const Type* type = this; type != &base; type = type->Base) offset += type->BaseOffset;
    return static_cast<char*>(object) + offset;
}

std::string EnumName(const Type& type, std::int64_t value) {
    // Most enumerations count up from 0.
    const auto index = static_cast<std::size_t>(value);
    // A negative value becomes a huge index and fails the size check. If the member just before
    // has the same value, the scan below decides and gives the earlier name: for the values 1, 2,
    // 2 the number 2 yields the second member, not the third.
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
    // As EnumName writes a value that has no name.
    std::int64_t value = 0;
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, value);
    // The whole text must be a number: "-3" is accepted, "3x" and empty text are not. Whether a
    // member has that value isn't checked.
    return error == std::errc() && rest == end ? std::optional(value) : std::nullopt;
}

} // namespace Engine
