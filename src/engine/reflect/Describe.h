/*
 * Turns C++ types into descriptions that can be used at run time. TypeOf calls a ReflectedType
 * function where the type has one; otherwise DescribeValue picks a kind by the type's shape and
 * fills a constant TypeSource, from which MakeType makes the Type once. The templates for records,
 * containers, pointers and variants fill tables of plain functions on untyped addresses. These
 * cast without a check, so an address must be that of the very type the table was made for.
 */
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/reflect/Type.h"

#include <initializer_list>
#include <type_traits>
#include <utility>

// What the readers and writers can do with a value whose type they know only at run time. Kept to a few small functions
// a type, since they are compiled for each one.

namespace Engine {

// An entry that a kind has no use for stays null. Callers go by the kind, or test the entry, as
// the copier tells shared pointers from owning ones by Share.
struct Operations {
    // Records. Exact: the whole object behind a base, and its class.
    void* (*New)() = nullptr;
    // The record must be one that New of the same table made, at the address New gave.
    void (*Delete)(void* record) = nullptr;
    const void* (*Exact)(const void* record, const std::type_info*& info) = nullptr;
    // Null for a record without a base. The offset is what to add to the record's address to reach
    // the base.
    const Type& (*Base)(std::size_t& offset) = nullptr;

    // Lists, sets, maps.
    std::size_t (*Size)(const void* container) = nullptr;
    // A list gets new elements or keeps its first ones; an optional has none or one; a variant makes that alternative.
    void (*Resize)(void* container, std::size_t size) = nullptr;
    // The elements of a list; the content of an optional, a variant or a pointer, or null.
    void* (*Data)(const void* container) = nullptr;

    // Sets and maps. The key is made, then filled by the caller; the value's address comes back, or null for a key that
    // the caller gave up.
    using FillKey = bool(void* context, void* key);
    using Visit = void(void* context, const void* key, const void* value);
    void (*Clear)(void* container) = nullptr;
    // A plain function and a context do the work of a std::function here, so the table stays a
    // constant.
    void* (*Insert)(void* container, FillKey* fill, void* context) = nullptr;
    void (*ForEach)(const void* container, Visit* visit, void* context) = nullptr;

    // Pointers. Only shared ones have Share and Owner.
    void (*Adopt)(void* pointer, void* object) = nullptr;
    // The owner is what is kept alive; the object is where the pointer points, which may be a base
    // inside it.
    void (*Share)(void* pointer, const std::shared_ptr<void>& owner, void* object) = nullptr;
    std::shared_ptr<void> (*Owner)(const void* pointer) = nullptr;

    // Variants.
    std::size_t (*Index)(const void* variant) = nullptr;
    const Type& (*const* Alternatives)() = nullptr;

    // References: false when the target is of the wrong class.
    Tracked* (*Target)(const void* reference) = nullptr;
    bool (*Refer)(void* reference, Tracked* target) = nullptr;

    // Assets, which have an Owner too; the data must be of the type's Element.
    void (*Assign)(void* asset, std::shared_ptr<const void> data) = nullptr;
};

// Apart, so that a class with a private constructor can befriend it.
struct Construct {
    // Asked inside this struct, so that friendship counts. False for abstract classes and those
    // without a default constructor within reach.
    template <class T> static constexpr bool IsPossible = requires { new T(); };
    template <class T> static void* New() { return new T(); }
};

template <class T> void DeleteRecord(void* record) { delete static_cast<T*>(record); }

// For a class with virtual functions, typeid gives the class the object really has, and a
// dynamic_cast to void gives the start of the whole object. If the base lies 8 bytes into it and
// the record is at 1008, the result is 1000.
template <class T> const void* ExactRecord(const void* record, const std::type_info*& info) {
    const T* object = static_cast<const T*>(record);
    info = &typeid(*object);
    return dynamic_cast<const void*>(object);
}

template <class T, class B> const Type& BaseOf(std::size_t& offset) {
    static_assert(std::is_base_of_v<B, T> && !std::is_same_v<B, T>);
    // An address other than null, because a cast of null stays null and would hide the offset.
    // With the base 16 bytes into T, the cast gives 65552 and the offset is 16. No object is read,
    // so B can't be a virtual base.
    constexpr std::size_t anywhere = 65536;
    const auto object = reinterpret_cast<T*>(anywhere);
    offset = reinterpret_cast<std::size_t>(static_cast<B*>(object)) - anywhere;
    return TypeOf<B>();
}

// B is void for a record without a base. The tables are built by the compiler, one for each pair
// of T and B that is used.
template <class T, class B> constexpr Operations OperationsOf() {
    Operations operations;
    // New and Delete come as a pair: a class that can't be made here gets neither.
    if constexpr (Construct::IsPossible<T>) {
        operations.New = Construct::New<T>;
        operations.Delete = DeleteRecord<T>;
    }
    // Without virtual functions the real class can't be found out, so Exact stays null.
    if constexpr (std::is_polymorphic_v<T>) operations.Exact = ExactRecord<T>;
    if constexpr (!std::is_void_v<B>) operations.Base = BaseOf<T, B>;
    return operations;
}

template <class Map> constexpr bool IsMap = requires { typename Map::mapped_type; };

template <class C> void* InsertKey(void* container, Operations::FillKey* fill, void* context) {
    // The key is filled outside the container, because inside it is const and decides the entry's
    // place. When fill gives up, the container is left as it was.
    typename C::key_type key{};
    if (!fill(context, &key)) return nullptr;
    C& c = *static_cast<C*>(container);
    // A key that is there already isn't inserted again: the address of the old entry comes back,
    // so for a map the caller writes over the old value. For a set the address only shows success;
    // writing to it could break the order or the hash.
    if constexpr (IsMap<C>)
        return &c.insert(typename C::value_type(std::move(key), typename C::mapped_type())).first->second;
    else
        return const_cast<typename C::key_type*>(&*c.insert(std::move(key)).first);
}

// A null value is how the visitor tells a set from a map.
template <class C> void VisitAll(const void* container, Operations::Visit* visit, void* context) {
    for (const auto& item : *static_cast<const C*>(container)) {
        if constexpr (IsMap<C>)
            visit(context, &item.first, &item.second);
        else
            visit(context, &item, nullptr);
    }
}

template <class C> constexpr Operations KeyedOperations() {
    Operations operations;
    operations.Size = [](const void* c) -> std::size_t { return static_cast<const C*>(c)->size(); };
    operations.Clear = [](void* c) { static_cast<C*>(c)->clear(); };
    operations.Insert = InsertKey<C>;
    operations.ForEach = VisitAll<C>;
    return operations;
}

template <class C> constexpr Operations ListOperations() {
    // Works for containers with their elements in one run of memory, as callers step from Data by
    // the element's size. Deques and vector<bool> have no data() and don't compile here.
    Operations operations;
    operations.Size = [](const void* c) -> std::size_t { return static_cast<const C*>(c)->size(); };
    operations.Resize = [](void* c, std::size_t size) {
        C& list = *static_cast<C*>(c);
        // Growing drops the old elements: from 3 to 5 gives five new ones, from 5 to 3 keeps the
        // first three, and an equal size changes nothing. Addresses taken from Data before growing
        // no longer hold.
        if (size > list.size()) C(size).swap(list); // std::vector::resize takes twice as long to compile
        while (list.size() > size) list.pop_back();
    };
    operations.Data = [](const void* c) -> void* { return const_cast<C*>(static_cast<const C*>(c))->data(); };
    return operations;
}

template <class O> constexpr Operations OptionalOperations() {
    Operations operations;
    // Any size but 0 makes new content, even when there is some already.
    operations.Resize = [](void* o, std::size_t size) {
        if (size)
            static_cast<O*>(o)->emplace();
        else
            static_cast<O*>(o)->reset();
    };
    // Null is the only sign of an empty optional, as there is no Size.
    operations.Data = [](const void* o) -> void* {
        O& optional = *const_cast<O*>(static_cast<const O*>(o));
        return optional.has_value() ? &*optional : nullptr;
    };
    return operations;
}

template <class P> constexpr Operations PointerOperations() {
    using T = typename P::element_type;
    Operations operations;
    operations.Data = [](const void* p) -> void* { return static_cast<const P*>(p)->get(); };
    // Takes ownership, and what the pointer owned before is let go. The cast from void moves no
    // address, so a derived object must be upcast to T by the caller.
    operations.Adopt = [](void* p, void* object) { *static_cast<P*>(p) = P(static_cast<T*>(object)); };
    // Only shared pointers count their users, which tells them from owning ones without naming
    // either class.
    if constexpr (requires(P p) { p.use_count(); }) {
        // The pointer uses the owner's count but its own address, so it can point to a base while
        // the owner deletes the whole object as the class it was made as.
        operations.Share = [](void* p, const std::shared_ptr<void>& owner, void* object) {
            *static_cast<P*>(p) = P(owner, static_cast<T*>(object));
        };
        operations.Owner = [](const void* p) -> std::shared_ptr<void> { return *static_cast<const P*>(p); };
    }
    return operations;
}

template <class P> constexpr Operations AssetOperations() {
    using T = typename P::element_type;
    Operations operations;
    // The const goes only to fit the signature. Assets are shared as constants, so nobody may
    // write through this address.
    operations.Data = [](const void* p) -> void* {
        return const_cast<std::remove_const_t<T>*>(static_cast<const P*>(p)->get());
    };
    // The class isn't checked here: data of another class than T would be read as if it were T.
    operations.Assign = [](void* p, std::shared_ptr<const void> data) {
        *static_cast<P*>(p) = std::static_pointer_cast<T>(std::move(data));
    };
    operations.Owner = [](const void* p) -> std::shared_ptr<void> {
        return std::const_pointer_cast<std::remove_const_t<T>>(*static_cast<const P*>(p));
    };
    return operations;
}

template <class R> constexpr Operations ReferenceOperations() {
    using T = std::remove_pointer_t<decltype(std::declval<R>().Get())>;
    Operations operations;
    operations.Target = [](const void* reference) -> Tracked* { return static_cast<const R*>(reference)->Get(); };
    operations.Refer = [](void* reference, Tracked* target) {
        // Null comes out both for a null target and for one of the wrong class. The first clears
        // the reference; the second returns false and leaves it as it was.
        T* found = dynamic_cast<T*>(target);
        if (target && !found) return false;
        *static_cast<R*>(reference) = found;
        return true;
    };
    return operations;
}

template <class V> struct VariantOperations;
// Takes the variant apart by its shape to get at the list of alternatives, so the class needn't be
// named.
template <template <class...> class V, class... Ts> struct VariantOperations<V<Ts...>> {
    using Variant = V<Ts...>;
    // In the order of the variant's own list, so the number from Index picks the type of what it
    // holds.
    static constexpr const Type& (*Alternatives[])() = {&TypeOf<Ts>...};

    // Tries the numbers in turn and stops at the match. For index 1 of three, 0 fails, 1 makes its
    // alternative and 2 isn't looked at. An index past the end changes nothing. The alternative is
    // made anew even if the variant holds it already.
    template <std::size_t... I> static void Emplace(Variant& variant, std::size_t index, std::index_sequence<I...>) {
        (void)((I == index && (variant.template emplace<I>(), true)) || ...);
    }
    static constexpr Operations Make() {
        Operations operations;
        operations.Resize = [](void* variant, std::size_t index) {
            Emplace(*static_cast<Variant*>(variant), index, std::index_sequence_for<Ts...>());
        };
        // The unqualified visit is found through the variant's namespace. It gives the address of
        // the value held at the moment, which another Resize makes invalid.
        operations.Data = [](const void* variant) {
            return visit([](const auto& value) { return const_cast<void*>(static_cast<const void*>(&value)); },
                         *static_cast<const Variant*>(variant));
        };
        operations.Index = [](const void* v) -> std::size_t { return static_cast<const Variant*>(v)->index(); };
        operations.Alternatives = Alternatives;
        return operations;
    }
};

template <class T> inline constexpr bool IsReference = false;
template <class T> inline constexpr bool IsReference<Ref<T>> = true;

// What is known about a type; the Type is made of it when somebody first asks, and keeps a copy of the lists.
struct TypeSource {
    // The names here hide those of the types, which is why Kind and Operations are written with
    // their namespace.
    const std::type_info& Info;
    Engine::Kind Kind;
    std::size_t Size;
    // Null for numbers, enums, arrays and pairs, which need no functions of their own.
    const Engine::Operations* Operations = nullptr;
    const Type& (*Element)() = nullptr;
    const Type& (*Key)() = nullptr;
    std::size_t Count = 0; // of fields and members too
    const char* Name = nullptr;
    const Field* Fields = nullptr;
    // Untyped, as each enum has its own type; Size tells how far apart the values lie.
    const void* Values = nullptr;
    const char* Members = nullptr; // their names, separated by commas
};
// Callers keep the reference for good, so a Type must stay at its address until the program ends.
const Type& MakeType(const TypeSource& source) noexcept;

// A constant with an address that lasts, one for each Make, so that a TypeSource can point to it.
// The result of a plain call would be gone at the end of the expression.
template <Operations (*Make)()> inline constexpr Operations Made = Make();

// Null until the type is made, which is before main starts.
template <class T> inline const Type* Declared = nullptr;

template <class T, class B> const Type& MakeRecord(const char* name, std::initializer_list<Field> fields) {
    // The lists live only as long as this call, so MakeType has to copy them before it returns.
    return *(Declared<T> = &MakeType({.Info = typeid(T),
                                      .Kind = Kind::Record,
                                      .Size = sizeof(T),
                                      .Operations = &Made<OperationsOf<T, B>>,
                                      .Count = fields.size(),
                                      .Name = name,
                                      .Fields = fields.begin()}));
}

template <class E> const Type& MakeEnum(const char* name, const char* members, std::initializer_list<E> values) {
    // Element is the integer type below the enum, through which its values can be read and written
    // as numbers.
    return *(Declared<E> = &MakeType({.Info = typeid(E),
                                      .Kind = Kind::Enum,
                                      .Size = sizeof(E),
                                      .Element = &TypeOf<std::underlying_type_t<E>>,
                                      .Count = values.size(),
                                      .Name = name,
                                      .Values = values.begin(),
                                      .Members = members}));
}

// Makes a type known before main starts, if it is of the folder that is being compiled for.
template <template <class> class Table, class T, bool IsHere> bool Declare() {
    // For the other folders neither the table nor the type is compiled.
    if constexpr (IsHere) {
        static_assert(sizeof(Table<T>)); // brings the function in
        TypeOf<T>();
    }
    return IsHere;
}
// The folder needs its closing slash: "src/engine/net/Http.h" is cut to "src/engine/net/", which
// ends with "net/" but not with "net". An empty folder takes in every file, and a name without a
// slash is in no other.
consteval bool IsIn(std::string_view file, std::string_view folder) {
    return folder.empty() || file.substr(0, file.rfind('/') + 1).ends_with(folder);
}

template <class T, Operations (*Make)()>
constexpr TypeSource DescribeContainer(Kind kind, const Type& (*element)() = nullptr, const Type& (*key)() = nullptr) {
    return {
        .Info = typeid(T), .Kind = kind, .Size = sizeof(T), .Operations = &Made<Make>, .Element = element, .Key = key};
}
// Lets a pair be read as a record of two fields, with no line to declare it.
template <class T>
inline constexpr Field PairFields[] = {{"First", offsetof(T, first), &TypeOf<typename T::first_type>},
                                       {"Second", offsetof(T, second), &TypeOf<typename T::second_type>}};

// Containers are told by their shape, so that nobody compiles the headers of containers they don't use.
template <class T> constexpr TypeSource DescribeValue() {
    // The order of the questions matters. A map has a key_type too, so it is asked about before
    // sets.
    if constexpr (std::is_arithmetic_v<T>) {
        // bool comes first because it counts as unsigned, and floats come before the signed test
        // because they are signed too.
        constexpr Kind kind = std::is_same_v<T, bool>       ? Kind::Bool
                              : std::is_floating_point_v<T> ? Kind::Float
                              : std::is_signed_v<T>         ? Kind::Signed
                                                            : Kind::Unsigned;
        return {typeid(T), kind, sizeof(T)};
    } else if constexpr (IsReference<T>) {
        return DescribeContainer<T, ReferenceOperations<T>>(Kind::Reference);
    } else if constexpr (requires { typename T::mapped_type; }) {
        return DescribeContainer<T, KeyedOperations<T>>(Kind::Map, &TypeOf<typename T::mapped_type>,
                                                        &TypeOf<typename T::key_type>);
    } else if constexpr (requires { typename T::key_type; }) {
        // A set's elements are its keys, so both functions give the same type, and code for maps
        // can ask a set for its Key.
        return DescribeContainer<T, KeyedOperations<T>>(Kind::Set, &TypeOf<typename T::key_type>,
                                                        &TypeOf<typename T::key_type>);
    } else if constexpr (requires { typename T::element_type; }) {
        using Element = typename T::element_type;
        // A pointer to const is data that is shared and never changed, so copies may keep it; any
        // other pointer has an object to copy.
        if constexpr (std::is_const_v<Element>)
            return DescribeContainer<T, AssetOperations<T>>(Kind::Asset, &TypeOf<Element>);
        else
            return DescribeContainer<T, PointerOperations<T>>(Kind::Pointer, &TypeOf<Element>);
    } else if constexpr (requires(T list) { list.push_back({}); }) {
        return DescribeContainer<T, ListOperations<T>>(Kind::List, &TypeOf<typename T::value_type>);
    } else if constexpr (requires(T array) { array.fill({}); }) {
        using Element = typename T::value_type;
        // The elements lie in the value itself, so Size and Count are enough and no functions are
        // needed. Three floats of 4 bytes: 12 / 4 = 3.
        return {.Info = typeid(T),
                .Kind = Kind::Array,
                .Size = sizeof(T),
                .Element = &TypeOf<Element>,
                .Count = sizeof(T) / sizeof(Element)};
    } else if constexpr (requires(T optional) { optional.has_value(); }) {
        return DescribeContainer<T, OptionalOperations<T>>(Kind::Optional, &TypeOf<typename T::value_type>);
    } else if constexpr (requires(T variant) { variant.valueless_by_exception(); }) {
        TypeSource type = DescribeContainer<T, VariantOperations<T>::Make>(Kind::Variant);
        // For a variant Count is the number of alternatives, which bounds the index.
        type.Count = std::size(VariantOperations<T>::Alternatives);
        return type;
    } else if constexpr (requires { typename T::first_type; }) {
        return {.Info = typeid(T), .Kind = Kind::Record, .Size = sizeof(T), .Count = 2, .Fields = PairFields<T>};
    } else {
        // Depends on T so that it fails only for a type that gets this far; a plain false could
        // fail for all of them.
        static_assert(std::is_void_v<T>, "this type needs a REFLECT or ENUM_NAMES line");
    }
}

// The argument is always null and only its type picks the function. It is a pointer to a pointer
// because a derived class's pointer turns into its base's but a pointer to that doesn't, so no
// class is taken for its base. Text needs its line here, as by its shape it would be a list.
const Type& ReflectedType(std::string**);
const Type& ReflectedType(Int2**);
const Type& ReflectedType(Float2**);
const Type& ReflectedType(Float3**);
const Type& ReflectedType(Float4**);
const Type& ReflectedType(Rect**);
const Type& ReflectedType(Quaternion**);

template <class T> const Type& TypeOf() {
    using Plain = std::remove_cv_t<T>;
    // The function must be declared before TypeOf is first used with the type, or the type is
    // described by its shape or refused.
    if constexpr (requires { ReflectedType(static_cast<Plain**>(nullptr)); }) {
        return ReflectedType(static_cast<Plain**>(nullptr));
    } else {
        static constexpr TypeSource source = DescribeValue<Plain>();
        // Made on the first call and kept. MakeType mustn't ask for this same type while it runs,
        // since entering an initialisation again from within is undefined; Element and Key are
        // passed as functions and needn't be called yet.
        static const Type& type = MakeType(source);
        return type;
    }
}

} // namespace Engine
