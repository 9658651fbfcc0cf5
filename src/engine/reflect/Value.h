#pragma once

#include "engine/reflect/Describe.h"

namespace Engine {

// What readers and writers share, for values whose type they know only at run time.

// Integers and enumerations of any size, as their type says.
std::int64_t ReadInteger(const Type& type, const void* value);

// The class of an object that is held by one of its bases; `object` then points to the whole of it. Nothing when the
// class isn't declared.
const Type* FindExact(const Type& declared, const void*& object);

// New elements in place of those that a list has; returns the first.
char* MakeElements(const Type& type, void* list, std::size_t count);

// Calls visit(key, value) for each entry of a map or a set, whose values are null.
template <class Visit> void ForEachEntry(const Type& type, const void* container, Visit visit) {
    type.Operations.ForEach(
        container, [](void* visit, const void* key, const void* value) { (*static_cast<Visit*>(visit))(key, value); },
        &visit);
}

// Adds the key that fill(key) writes and returns where its value goes. Nothing when fill returns false.
template <class Fill> void* AddEntry(const Type& type, void* container, Fill fill) {
    return type.Operations.Insert(
        container, [](void* fill, void* key) -> bool { return (*static_cast<Fill*>(fill))(key); }, &fill);
}

} // namespace Engine
