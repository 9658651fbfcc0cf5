/*
 * Loads the tables into two static sets keyed by class, one for the current language and one
 * common to all languages, and answers Get from them. Launcher starts the chain: language tables,
 * then common tables, then OnLoaded. Each load passes through IsWhole first, and only a complete
 * one reaches Take, which fills the set and runs the callbacks registered for the arriving
 * classes. A later change of language repeats just the language part. LoadNow fills the same sets
 * without waiting and without that check.
 */
#include "tables/ConfigComponent.h"

#include "framework/build/BuildConfiguration.h"
#include "framework/localization/LocalizationComponent.h"
#include "tables/Game.h"

// Every table, so that their files find their types.
#include "framework/debug/Log.h"
#include "tables/VariableDatabase.h"
#include "tables/levels/ChallengeLevelDatabase.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/BlogDatabase.h"
#include "tables/player/CharacterDatabase.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/player/ItemDatabase.h"
#include "tables/player/MotherBaseBuildingDatabase.h"
#include "tables/player/MotherBaseFreePersonChatDatabase.h"
#include "tables/player/QuestDatabase.h"
#include "tables/player/SmartPhoneDatabase.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "tables/player/StoreDatabase.h"
#include "tables/player/UpgradeDatabase.h"
#include "tables/player/UserDatabase.h"
#include "tables/player/WalletDatabase.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

LocalizationComponent& Texts() { return *Game::Localization; }

// The game can't go without any of them, and a damaged one isn't loaded.
bool IsWhole(const AssetHandle& load, const std::string& label) {
    // The test for empty matters: if no address carries the label, both counts are 0 and would
    // otherwise agree.
    return !load.Loaded().empty() && load.Loaded().size() == AssetStore::Addresses({"Config", label}).size();
}

} // namespace

// The key is the exact class, so asking for a base class of a table finds nothing. The language
// set is searched first and wins if a class stands in both; null means that no such table has
// arrived.
const void* ConfigComponent::Find(const std::type_info& type) {
    for (const Tables* set : {&s_LocConfigs, &s_CommonConfigs})
        if (const auto found = set->find(type); found != set->end()) return found->second.Data.get();
    return nullptr;
}

// Callbacks run while the set is still being filled, so one that calls Get for another table of
// the same load may get null, depending on the order of the list.
void ConfigComponent::Take(Tables& set, const std::vector<Asset>& tables) {
    static std::vector<Asset> kept; // for those who still point to rows of another language
    for (const Asset& table : tables) {
        // The first table of a class wins; a second one is neither stored nor announced. A set
        // must therefore be cleared before newer tables of the same classes can replace the old
        // ones.
        if (!set.emplace(*table.Class, table).second) continue;
        kept.push_back(table);
        if (const auto callbacks = s_Callbacks.find(*table.Class); callbacks != s_Callbacks.end())
            for (const auto& callback : callbacks->second)
                Guard("the callback of " + table.Address, [&] { callback(table.Data.get()); });
    }
}

// Asks only the list of addresses and loads nothing. The label is the same enum name that
// LoadLocConfig uses.
bool ConfigComponent::HasLanguage(Language language) {
    return !AssetStore::Addresses({"Config", EnumName(language)}).empty();
}

// The game can't begin. The player shouldn't look at an empty window and wait.
void ConfigComponent::Miss(const std::string& what) {
    KorvaneFramework::Log::Error(what);
    // Once the game has begun, a failed change of language is only logged, and the tables already
    // there stay in use.
    if (!m_HasBegun) Assets::ResourceInstance("UIPrefab/FilesMissing", Owner());
}

// A load that isn't whole ends in Miss and doesn't call the next step, so OnLoaded stays silent
// and m_HasBegun false.
void ConfigComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    LoadLocConfig([this] {
        LoadCommonConfig([this] {
            m_HasBegun = true;
            OnLoaded.Raise();
        });
    });
    // Passes no callback, so a change of language doesn't load the common tables again or raise
    // OnLoaded a second time.
    Texts().RegisterChangeLanguageFlowTask(this, [this] { return Completed(LoadLocConfig()); });
}

// The set "Development" replaces that of the language only if both the localization flag and the
// test build ask for it.
AssetHandle ConfigComponent::LoadLocConfig(std::function<void()> onLoadComplete) {
    const bool showKeys = Texts().Development && BuildConfiguration::Instance().BuildForTest;
    const std::string language = showKeys ? "Development" : EnumName(Texts().Language());
    // The member holds one language load at a time, so the former is released before its handle is
    // overwritten.
    m_LocConfigAsyncOperationHandle.Release();
    m_LocConfigAsyncOperationHandle = Assets::LoadByLabels({"Config", language});
    m_LocConfigAsyncOperationHandle.OnComplete(this, [=, this](const AssetHandle& load) {
        // Returns before the clear below, so an incomplete load leaves the old set untouched.
        if (!IsWhole(load, language)) return Miss("Tables are missing for the language " + language);
        s_LocConfigs.clear(); // not before: the screens go on reading them
        Take(s_LocConfigs, load.Loaded());
        if (onLoadComplete) onLoadComplete();
    });
    return m_LocConfigAsyncOperationHandle;
}

// Doesn't clear its set, unlike the language load: on a second call Take passes over the classes
// that are already there.
void ConfigComponent::LoadCommonConfig(std::function<void()> onLoadComplete) {
    Assets::LoadByLabels({"Config", "Common"}).OnComplete(this, [=, this](const AssetHandle& load) {
        if (!IsWhole(load, "Common")) return Miss("Common tables are missing");
        Take(s_CommonConfigs, load.Loaded());
        if (onLoadComplete) onLoadComplete();
    });
}

// Works through the addresses one by one and leaves out a table that doesn't load. Callbacks of
// the tables run as usual, but OnLoaded isn't raised.
void ConfigComponent::LoadNow(const std::string& language) {
    const auto load = [](Tables& set, const std::string& label) {
        std::vector<Asset> tables;
        for (const std::string& address : AssetStore::Addresses({"Config", label}))
            if (Asset table = AssetStore::Load(address)) tables.push_back(std::move(table));
        // Without this, Take would keep the tables of an earlier call and skip the new ones.
        set.clear();
        Take(set, tables);
    };
    load(s_LocConfigs, language);
    load(s_CommonConfigs, "Common");
}

} // namespace Dusktide
