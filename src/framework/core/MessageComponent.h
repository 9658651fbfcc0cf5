#pragma once

#include "framework/core/KorvaneFrameworkComponent.h"

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

// What a message calls, with or without its data: [this](const std::any& userData) { … } or [this] { Refresh(); }.
// Copies are the same receiver.
class MessageReceiver {
public:
    template <class Callback>
    requires std::invocable<Callback&, const std::any&> MessageReceiver(Callback callback)
        : m_Callback(std::make_shared<Function>(std::move(callback))) {}
    template <class Callback>
    requires std::invocable<Callback&> MessageReceiver(Callback callback)
        : MessageReceiver([callback = std::move(callback)](const std::any&) mutable { callback(); }) {}

    void operator()(const std::any& userData) const { (*m_Callback)(userData); }
    friend bool operator==(const MessageReceiver&, const MessageReceiver&) = default;

private:
    using Function = std::function<void(const std::any&)>;
    std::shared_ptr<Function> m_Callback;
};

// Tells screens of changes that were made elsewhere. Screens register through KorvaneMonoBehavior, which ends it with
// them.
class MessageComponent : public KorvaneFrameworkComponent {
public:
    // Twice registered, twice called. Without an owner it is called until it is removed.
    void RegisterUIMessageReceiver(const std::string& messageKey, MessageReceiver messageReceiver,
                                   const Engine::Tracked* owner = nullptr);
    void RemoveUIMessageReceiver(const std::string& messageKey, const MessageReceiver& messageReceiver);

    // In the order of registration. What receivers change counts from the next message on. The first failure ends the
    // message and goes to the sender.
    void SendUIMessage(const std::string& messageKey, const std::any& userData = {});

private:
    struct Entry {
        MessageReceiver Receiver;
        bool HasOwner;
        Engine::Ref<const Engine::Tracked> Owner;
    };
    std::map<std::string, std::vector<Entry>> m_MessageReceivers;
};
REFLECT_DERIVED(MessageComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
