/*
 * Numbers component types in the order of registering and makes their names readable. Registering
 * takes a lock, while Of reads the array without one, as an entry stays as it is once its number
 * is out.
 */
#include "engine/ecs/ComponentType.h"

#include <cxxabi.h>
#include <mutex>
#include <stdexcept>

namespace Engine {
namespace {

constexpr int MostTypes = 4096;

// An array that is there before main begins and never moves: everybody asks it all the time.
constinit ComponentType s_Types[MostTypes]{{&typeid(void), 0, 0, false}};
// Number 0 is taken by the entry for void.
constinit int s_Count = 1;

std::mutex& RegistryLock() {
    static std::mutex lock;
    return lock;
}

} // namespace

ComponentId ComponentType::Register(const ComponentType& type) {
    std::scoped_lock lock(RegistryLock());
    if (s_Count == MostTypes) throw std::length_error("too many types of components");
    s_Types[s_Count] = type;
    return s_Count++;
}

const ComponentType& ComponentType::Of(ComponentId id) { return s_Types[id]; }
int ComponentType::Count() { return s_Count; }
std::string ComponentType::Name() const { return PlainName(*Info); }

std::string PlainName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? readable : type.name();
    std::free(readable);
    // These go first, because the loop below stops at the space: it would turn "(anonymous
    // namespace)::Tag" into "(anonymous Tag".
    constexpr std::string_view nameless = "(anonymous namespace)::";
    for (size_t at; (at = name.find(nameless)) != std::string::npos;) name.erase(at, nameless.size());
    // Also within template arguments: "BuffSystem<Dusktide::SlowDown>" is "BuffSystem<SlowDown>".
    for (size_t colon; (colon = name.find("::")) != std::string::npos;) {
        // The qualifier begins after the nearest separator before the colons. In "A<B::C>" that is
        // the "<", so "B::" is cut and "A<C>" remains.
        const size_t start = name.find_last_of("<, (", colon);
        const size_t from = start == std::string::npos ? 0 : start + 1;
        name.erase(from, colon + 2 - from);
    }
    return name;
}

} // namespace Engine
