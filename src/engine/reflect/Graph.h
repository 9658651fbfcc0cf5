#pragma once

#include "engine/reflect/Type.h"

namespace Engine {

// A declared record and all that it owns or shares, as bytes; for what must outlive the program and changes of its
// types. What two pointers share they still share after reading. References into the scene and assets are left out.
std::string WriteGraph(const Type& type, const void* record);
template <class T> std::string WriteGraph(const T& record) { return WriteGraph(TypeOf<T>(), &record); }

// Reads any bytes without harm; throws when they are no graph. Fields find one another by name: one that is new, or
// that has changed beyond recognition, keeps its default. Lists lose objects of classes that are gone or don't belong
// there, and lists and maps the members of enumerations that are gone; all else stays.
void* ReadGraph(const Type& type, std::string_view bytes);
template <class T> std::unique_ptr<T> ReadGraph(std::string_view bytes) {
    return std::unique_ptr<T>(static_cast<T*>(ReadGraph(TypeOf<T>(), bytes)));
}

} // namespace Engine
