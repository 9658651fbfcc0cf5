/*
 * Helpers for code that handles values through their Type alone: they widen integers, find the
 * real class of an object and refill lists.
 */
#include "engine/reflect/Value.h"

#include <cstring>

namespace Engine {

std::int64_t ReadInteger(const Type& type, const void* value) {
    const Type& integer = type.Kind == Kind::Enum ? type.Element() : type;
    std::uint64_t bits = 0; // little-endian, as every machine we run on
    std::memcpy(&bits, value, integer.Size);
    // Moves the sign bit to the top and back down to extend it. For one byte 0xFF, 56 bits are
    // unused and the result is -1; unsigned types skip this and give 255.
    const int unused = 64 - 8 * static_cast<int>(integer.Size);
    if (integer.Kind == Kind::Signed) return static_cast<std::int64_t>(bits << unused) >> unused;
    return static_cast<std::int64_t>(bits);
}

// Types without an Exact operation are their own exact type. Otherwise `object` has moved even
// when the result is null.
const Type* FindExact(const Type& declared, const void*& object) {
    if (!declared.Operations.Exact) return &declared;
    const std::type_info* info = nullptr;
    object = declared.Operations.Exact(object, info);
    return FindType(*info);
}

char* MakeElements(const Type& type, void* list, std::size_t count) {
    // Emptied first, or the elements already there would keep their old contents.
    type.Operations.Resize(list, 0);
    type.Operations.Resize(list, count);
    return static_cast<char*>(type.Operations.Data(list));
}

} // namespace Engine
