#pragma once

#include "engine/reflect/Type.h"

#include <optional>
#include <span>
#include <string>

namespace Engine {

std::string EnumName(const Type& type, std::int64_t value);
std::optional<std::int64_t> ParseEnum(const Type& type, std::string_view text);

// The first member with this value, or the number when there is none.
template <class E> std::string EnumName(E value) { return EnumName(TypeOf<E>(), static_cast<std::int64_t>(value)); }

template <class E> std::optional<E> ParseEnum(std::string_view text) {
    const auto value = ParseEnum(TypeOf<E>(), text);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

// All members in order of declaration, duplicates included.
template <class E> std::span<const E> EnumValues() {
    const Type& type = TypeOf<E>();
    return {static_cast<const E*>(type.Values), type.Members.size()};
}

} // namespace Engine
