#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Engine {

struct Type;
struct Operations;

// The declared type of T: made by REFLECT and ENUM_NAMES, or worked out for numbers, texts and containers.
template <class T> const Type& TypeOf();

// By plain name ("TipDialog", "Owner.Payload") or with its namespaces ("Dusktide.TipDialog"). Nothing when no such type
// is declared, or when a plain name means several.
const Type* FindType(std::string_view name);
const Type* FindType(const std::type_info& info);

struct Field {
    const char* Name;
    std::size_t Offset;
    const Engine::Type& (*Type)();
};

struct EnumMember {
    std::string Name;
    std::int64_t Value;
};

enum class Kind : std::uint8_t {
    Bool,
    Signed,
    Unsigned,
    Float,
    Text,
    Enum,
    Record,
    Vector,    // numbers side by side: Float2, Rect, …
    Array,     // a fixed count
    List,      // std::vector
    Set,       // ordered or not
    Map,       // ordered or not
    Optional,  // absent is not the same as empty
    Pointer,   // std::unique_ptr and std::shared_ptr: the record belongs to the value
    Variant,   // std::variant
    Reference, // Ref: something in the scene, resolved by whoever reads the value
    Asset,     // std::shared_ptr<const T>: other content, resolved by its address
};

struct Type {
    std::string Name;
    std::string FullName;
    const std::type_info& Info;
    Engine::Kind Kind;
    std::size_t Size;
    const Engine::Operations& Operations;

    const Type* Base = nullptr;
    std::size_t BaseOffset = 0;
    std::vector<Field> Fields; // the inherited ones first

    std::vector<EnumMember> Members; // in order of declaration
    const void* Values = nullptr;    // theirs, as an array of the enumeration itself

    // Of containers, optionals and pointers. In a map, Element is the value; in an enumeration, its integer.
    const Type& (*Element)() = nullptr;
    const Type& (*Key)() = nullptr; // of maps and sets
    std::size_t Count = 0;          // of vectors, arrays, and the alternatives of a variant

    const Field* FindField(std::string_view name) const;
    bool IsA(const Type& base) const;
    bool IsAbstract() const; // nothing can create it

    // A new object of this type, held by one of its bases: FindType("KeyQuest")->Create<Quest>(). Nothing when the type
    // is abstract or no T.
    template <class T> std::unique_ptr<T> Create() const {
        return std::unique_ptr<T>(static_cast<T*>(CreateAs(TypeOf<T>())));
    }
    void* CreateAs(const Type& base) const;
    void* Upcast(void* object, const Type& base) const; // only for types that are a `base`
};

} // namespace Engine
