/*
 * Holds the receivers of each message key and calls them directly within SendUIMessage, so the
 * sender goes on only when they are done. A key without receivers is silently ignored.
 */
#include "framework/core/MessageComponent.h"

namespace KorvaneFramework::Runtime {

void MessageComponent::RegisterUIMessageReceiver(const std::string& messageKey, MessageReceiver messageReceiver,
                                                 const Engine::Tracked* owner) {
    // HasOwner is kept apart because an empty Owner alone could mean either no owner or a dead
    // one.
    m_MessageReceivers[messageKey].push_back({std::move(messageReceiver), owner != nullptr, owner});
}

void MessageComponent::RemoveUIMessageReceiver(const std::string& messageKey, const MessageReceiver& messageReceiver) {
    const auto found = m_MessageReceivers.find(messageKey);
    if (found == m_MessageReceivers.end()) return;
    auto& entries = found->second;
    // Searches from the back, so the latest equal registration goes: A, B, A becomes A, B.
    for (auto entry = entries.end(); entry != entries.begin();)
        if ((--entry)->Receiver == messageReceiver) {
            entries.erase(entry);
            return;
        }
}

void MessageComponent::SendUIMessage(const std::string& messageKey, const std::any& userData) {
    const auto found = m_MessageReceivers.find(messageKey);
    if (found == m_MessageReceivers.end()) return;
    const auto entries = found->second;
    for (const Entry& entry : entries)
        if (!entry.HasOwner || entry.Owner) entry.Receiver(userData);
}

} // namespace KorvaneFramework::Runtime
