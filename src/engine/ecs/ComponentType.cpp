#include "engine/ecs/ComponentType.h"

#include <cxxabi.h>
#include <deque>
#include <mutex>

namespace Engine {
namespace {

struct Registry {
    std::mutex Lock;
    std::deque<ComponentType> Types{{&typeid(void), 0, 0, false}}; // a deque: references stay valid while it grows
};

Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

} // namespace

ComponentId ComponentType::Register(const ComponentType& type) {
    Registry& registry = TheRegistry();
    std::scoped_lock lock(registry.Lock);
    registry.Types.push_back(type);
    return static_cast<int>(registry.Types.size()) - 1;
}

const ComponentType& ComponentType::Of(ComponentId id) { return TheRegistry().Types[id]; }
int ComponentType::Count() { return static_cast<int>(TheRegistry().Types.size()); }
std::string ComponentType::Name() const { return PlainName(*Info); }

std::string PlainName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? readable : type.name();
    std::free(readable);
    constexpr std::string_view nameless = "(anonymous namespace)::";
    for (size_t at; (at = name.find(nameless)) != std::string::npos;) name.erase(at, nameless.size());
    // Also within template arguments: "BuffSystem<Dusktide::SlowDown>" is "BuffSystem<SlowDown>".
    for (size_t colon; (colon = name.find("::")) != std::string::npos;) {
        const size_t start = name.find_last_of("<, (", colon);
        const size_t from = start == std::string::npos ? 0 : start + 1;
        name.erase(from, colon + 2 - from);
    }
    return name;
}

} // namespace Engine
