#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/localization/ILocalizedCom.h"
#include "framework/localization/Language.h"

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace KorvaneFramework::Runtime {

// The game's words in the player's language, from content/Resources/Localization/<language>/.
class LocalizationComponent : public KorvaneFrameworkComponent {
public:
    bool UseSystemLanguageForFirstLaunch = true;
    Runtime::Language DefaultSupportLanguage = Runtime::Language::English;
    std::vector<Runtime::Language> SupportLanguages{Runtime::Language::English, Runtime::Language::ChineseSimplified};
    bool Development = false; // test builds show the keys of table texts

    // The text of a key such as "[TipDialog.Ok]". Fill its placeholders with Engine::Format. A missing one reads
    // "<NoKey>" and the key.
    std::string GetScriptString(std::string_view key) const;
    std::string GetString(std::string_view key) const; // with escapes that were escaped themselves left standing

    Runtime::Language Language() const { return m_Language; }
    void SetLanguage(Runtime::Language language); // loads nothing
    static Runtime::Language SystemLanguage();
    static std::string GetLanguageLabel(Runtime::Language language); // as its speakers write it; throws without one

    // onFinish is called whatever becomes of it. Changes that are asked for meanwhile wait for their turn.
    void ChangeLanguage(Runtime::Language language, const Engine::Tracked* owner = nullptr,
                        std::function<void()> onFinish = {});
    void LoadLanguageDictionary();

    // After texts have changed on the screen, and after the flow tasks.
    void RegisterOnLanguageChangedCallback(const Engine::Tracked* owner,
                                           std::function<void(Runtime::Language)> callback) {
        OnLanguageChanged.Add(owner, std::move(callback));
    }
    // What has to load anew for another language, one after the other: [] { return Completed(LoadTables()); }
    using FlowTask = std::function<Engine::Wait()>;
    void RegisterChangeLanguageFlowTask(const Engine::Tracked* owner, FlowTask factory);

    void RegisterLocalizedCom(ILocalizedCom* com); // which gets its content as soon as there are dictionaries
    void RemoveLocalizedCom(ILocalizedCom* com) { std::erase(m_LocalizedComList, com); }

    bool AddRawString(const std::string& key, const std::string& value); // false when there is such a key
    bool HasRawString(const std::string& key) const;
    bool ParseDictionary(std::string_view text); // false when some of it was left out

private:
    struct Change {
        Runtime::Language To;
        std::function<void()> OnFinish;
    };
    struct Task {
        Engine::Ref<const Engine::Tracked> Owner;
        FlowTask Factory;
    };
    Engine::Routine MakeChanges();
    bool BeginChange(Runtime::Language language);
    const std::string* Find(std::string_view key) const;

    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> m_Dictionary;
    Runtime::Language m_Language = Runtime::Language::Unspecified;
    std::vector<ILocalizedCom*> m_LocalizedComList;
    std::vector<Task> m_ChangeLanguageTask;
    std::deque<Change> m_Changes; // the first one is being made
    Engine::Signal<Runtime::Language> OnLanguageChanged;
};
REFLECT_DERIVED(LocalizationComponent, KorvaneFrameworkComponent, UseSystemLanguageForFirstLaunch,
                DefaultSupportLanguage, SupportLanguages, Development)

} // namespace KorvaneFramework::Runtime
