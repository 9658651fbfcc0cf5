#pragma once

#include "engine/assets/Assets.h"
#include "framework/core/MessageComponent.h"

namespace KorvaneFramework::Runtime {

// Base of dialogs, windows and panels. What it loaded and which messages it hears ends with Release, at the latest when
// it is destroyed.
class KorvaneMonoBehavior : public Engine::Component {
public:
    void AddReleaseDependency(const Engine::AssetHandle& handle);

    void RegisterUIMessageReceiver(const std::string& messageKey, const MessageReceiver& messageReceiver);
    void RemoveUIMessageReceiver(const std::string& messageKey, const MessageReceiver& messageReceiver);
    void SendUIMessage(const std::string& messageKey, const std::any& userData = {});

    void Release();

protected:
    void OnDestroy() override { Release(); }

private:
    std::vector<Engine::AssetHandle> AsyncOperationHandles;
    std::map<std::string, std::vector<MessageReceiver>> m_RegisteredUIMessageReceivers;
};
REFLECT_DERIVED(KorvaneMonoBehavior, Engine::Component)

} // namespace KorvaneFramework::Runtime
