/*
 * Ties loaded assets and message receivers to the life of a screen. Each registration goes to the
 * MessageComponent and into a list kept here, and Release works through that list to undo them.
 * Release may run more than once, by hand and again on destruction.
 */
#include "framework/core/KorvaneMonoBehavior.h"

#include "framework/core/Game.h"

#include <algorithm>
#include <utility>

namespace KorvaneFramework::Runtime {
namespace {

MessageComponent* Bus() { return Game::GetFrameworkComponent<MessageComponent>(); }

} // namespace

void KorvaneMonoBehavior::AddReleaseDependency(const Engine::AssetHandle& handle) {
    if (handle.IsValid()) AsyncOperationHandles.push_back(handle);
}

void KorvaneMonoBehavior::RegisterUIMessageReceiver(const std::string& messageKey,
                                                    const MessageReceiver& messageReceiver) {
    // Passing this as owner keeps the bus from calling the receiver once the screen is gone, even
    // before it is removed.
    Bus()->RegisterUIMessageReceiver(messageKey, messageReceiver, this);
    m_RegisteredUIMessageReceivers[messageKey].push_back(messageReceiver);
}

void KorvaneMonoBehavior::RemoveUIMessageReceiver(const std::string& messageKey,
                                                  const MessageReceiver& messageReceiver) {
    Bus()->RemoveUIMessageReceiver(messageKey, messageReceiver);
    const auto found = m_RegisteredUIMessageReceivers.find(messageKey);
    if (found == m_RegisteredUIMessageReceivers.end()) return;
    auto& receivers = found->second;
    // Takes out one entry, as the bus does, so a receiver registered twice stays registered once
    // in both lists.
    const auto listed = std::find(receivers.begin(), receivers.end(), messageReceiver);
    if (listed != receivers.end()) receivers.erase(listed);
}

void KorvaneMonoBehavior::SendUIMessage(const std::string& messageKey, const std::any& userData) {
    Bus()->SendUIMessage(messageKey, userData);
}

void KorvaneMonoBehavior::Release() {
    // The exchange empties the member before anything is released, so a second Release finds
    // nothing and no handle is released twice.
    for (const Engine::AssetHandle& handle : std::exchange(AsyncOperationHandles, {}))
        if (handle.IsValid()) handle.Release();

    MessageComponent* bus = Bus(); // none when the whole program ends
    for (const auto& [key, receivers] : std::exchange(m_RegisteredUIMessageReceivers, {}))
        for (const MessageReceiver& receiver : receivers)
            if (bus) bus->RemoveUIMessageReceiver(key, receiver);
}

} // namespace KorvaneFramework::Runtime
