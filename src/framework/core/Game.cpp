/*
 * Keeps the services in order of registration and finds them by their runtime class. Entries refer
 * to components without keeping them alive, so a dead one is passed over in lookups and swept out
 * at the next registration.
 */
#include "framework/core/Game.h"

#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/debug/Log.h"

#include <vector>

namespace KorvaneFramework::Runtime {
namespace {

struct Entry {
    const std::type_info* Type;
    Engine::Ref<KorvaneFrameworkComponent> Component;
};
std::vector<Entry> KorvaneFrameworkComponentsDic;

} // namespace

void Game::RegisterComponent(KorvaneFrameworkComponent* component) {
    if (!component) return Log::Error("Game Framework component is invalid.");

    // The dynamic class counts, not the pointer's: a derived service is not found under its base.
    const std::type_info& type = typeid(*component);
    if (GetFrameworkComponent(type)) {
        const Engine::Type* declared = Engine::FindType(type);
        return Log::Error("Game Framework component type '{0}' is already exist.",
                          declared ? declared->FullName.c_str() : type.name());
    }
    std::erase_if(KorvaneFrameworkComponentsDic, [](const Entry& entry) { return !entry.Component; });
    KorvaneFrameworkComponentsDic.push_back({&type, component});
}

KorvaneFrameworkComponent* Game::GetFrameworkComponent(const std::type_info& type) {
    for (const Entry& entry : KorvaneFrameworkComponentsDic)
        if (*entry.Type == type && entry.Component) return entry.Component.Get();
    return nullptr;
}

void Game::OnLauncher() {
    // A copy, because a Launcher may register further services and so move the vector's contents.
    // Those newcomers are not launched by this call.
    const auto entries = KorvaneFrameworkComponentsDic;
    for (const Entry& entry : entries)
        if (entry.Component) entry.Component->Launcher();
}

} // namespace KorvaneFramework::Runtime
