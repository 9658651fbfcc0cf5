#pragma once

#include "engine/ecs/Buffer.h"

#include <string>
#include <type_traits>
#include <typeinfo>

namespace Engine {

// A component's type as a number, for code that learns it only at run time. 0 is none.
using ComponentId = int;

// What only few entities have at a time, such as a buff or what makes a unit special, is kept apart from the others'
// components and costs them nothing. Not what loops over everybody leave out, such as Dead: they would have to ask
// each.
//
//     struct SlowDown {
//         using Rare = void;
template <class T> inline constexpr bool IsRare = requires { typename T::Rare; };
template <class T> inline constexpr bool IsRare<Buffer<T>> = IsRare<T>;

struct ComponentType {
    const std::type_info* Info;
    int Size;        // 0: a tag
    int ElementSize; // 0: not a buffer
    bool IsRare;

    static ComponentId Register(const ComponentType& type);
    static const ComponentType& Of(ComponentId id);
    static int Count(); // ids are below this

    std::string Name() const;
};

// A type's name as it stands in the code, without namespaces.
std::string PlainName(const std::type_info& type);

template <class T> ComponentId IdOf();

// Numbers every component before main begins, so that no number depends on which thread met a type first.
template <class T> struct ComponentNumber { static inline const ComponentId Early = IdOf<T>(); };

template <class T> ComponentId IdOf() {
    static_assert(std::is_same_v<T, std::remove_cvref_t<T>>);
    static_assert(IsBuffer<T> || std::is_trivially_copyable_v<T>, "components are plain data; lists are Buffer<T>");
    static_assert(alignof(T) <= 16);
    int elementSize = 0;
    if constexpr (IsBuffer<T>) elementSize = sizeof(typename T::Element);
    static const ComponentId id = ComponentType::Register(
        {&typeid(T), std::is_empty_v<T> ? 0 : static_cast<int>(sizeof(T)), elementSize, IsRare<T>});
    (void)&ComponentNumber<T>::Early;
    return id;
}

} // namespace Engine
