#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/localization/Language.h"

#include <typeindex>
#include <unordered_map>

namespace Dusktide {

using namespace Engine;

// The game's tables: what designers wrote in content/Config. Those with texts come in a set for each language, the
// others in a common one. Rows are never changed or freed, so keep pointers to them as long as you like; after a change
// of language they still speak the old one.
//
//     const UnitDataConfig* zombie = ConfigComponent::Get<UnitDatabase>()->FindUnit(10000);
class ConfigComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    Signal<> OnLoaded; // once, when all tables are there and the game can begin

    template <class T> static const T* Get() { return static_cast<const T*>(Find(typeid(T))); }
    // Whenever a table of this type arrives, also in another language. Not for one that is there already.
    template <class T> static void AddConfigLoadCallback(std::function<void(const T&)> callback) {
        s_Callbacks[typeid(T)].push_back(
            [callback = std::move(callback)](const void* table) { callback(*static_cast<const T*>(table)); });
    }

    static bool HasLanguage(KorvaneFramework::Runtime::Language language);

    void Launcher() override;
    AssetHandle LoadLocConfig(std::function<void()> onLoadComplete = {}); // of the current language
    void LoadCommonConfig(std::function<void()> onLoadComplete = {});

    // For tests and tools, which have no frames to wait in.
    static void LoadNow(const std::string& language = "English");

private:
    using Tables = std::unordered_map<std::type_index, Asset>;

    void Miss(const std::string& what);
    static const void* Find(const std::type_info& type);
    static void Take(Tables& set, const std::vector<Asset>& tables);

    static inline Tables s_LocConfigs, s_CommonConfigs;
    static inline std::unordered_map<std::type_index, std::vector<std::function<void(const void*)>>> s_Callbacks;
    AssetHandle m_LocConfigAsyncOperationHandle;
    bool m_HasBegun = false;
};
REFLECT_DERIVED(ConfigComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent)

} // namespace Dusktide
