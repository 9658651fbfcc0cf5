/*
 * Holds the texts of one language in a dictionary and changes language as a queued job.
 * ChangeLanguage appends a request to m_Changes, and MakeChanges takes them one at a time:
 * BeginChange saves the language and reloads the dictionary, then the registered tasks run in
 * order, the signal is raised and the request's callback is called. Localized components are held
 * as raw pointers, so they have to be removed before they are destroyed.
 */
#include "framework/localization/LocalizationComponent.h"

#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SettingsStore.h"
#include "framework/debug/Log.h"
#include "framework/localization/LocalizationXml.h"
#include "framework/localization/Unescape.h"

#include <algorithm>
#include <stdexcept>

namespace KorvaneFramework::Runtime {
namespace {

std::string MissingText(std::string_view key) {
    const std::string text = Engine::Format("<NoKey>{0}", key);
    Log::Warning(text);
    return text;
}

} // namespace

const std::string* LocalizationComponent::Find(std::string_view key) const {
    // Hash and std::equal_to<> are transparent, so the view is looked up without building a
    // string.
    const auto found = m_Dictionary.find(key);
    return found == m_Dictionary.end() ? nullptr : &found->second;
}

std::string LocalizationComponent::GetString(std::string_view key) const {
    const std::string* text = Find(key);
    return text ? *text : MissingText(key);
}

std::string LocalizationComponent::GetScriptString(std::string_view key) const {
    const std::string* text = Find(key);
    if (!text) return MissingText(key);
    // Texts were unescaped once on their way into the dictionary, and a backslash that is still
    // there gets a second pass here. If that pass rejects it, the text is returned as stored.
    if (text->find('\\') == text->npos) return *text;
    try {
        return Unescape(*text);
    } catch (const std::invalid_argument&) {
        return *text;
    }
}

void LocalizationComponent::SetLanguage(Runtime::Language language) {
    if (language == Language::Unspecified) Log::Error("Language is invalid.");
    m_Language = language;
}

Language LocalizationComponent::SystemLanguage() {
    const Engine::SystemLanguage system = Engine::Platform::Language();
    // Chinese and Portuguese are mapped by hand to one variant each. Other languages are matched
    // by the name of their enum value, and one without a match gives Unspecified.
    if (system == Engine::SystemLanguage::Chinese) return Language::ChineseSimplified;
    if (system == Engine::SystemLanguage::Portuguese) return Language::PortuguesePortugal;
    return Engine::ParseEnum<Runtime::Language>(Engine::EnumName(system)).value_or(Language::Unspecified);
}

std::string LocalizationComponent::GetLanguageLabel(Runtime::Language language) {
    switch (language) {
    case Language::Unspecified:
        return "Unspecified";
    case Language::ChineseSimplified:
        return "简体中文";
    case Language::ChineseTraditional:
        return "繁體中文";
    case Language::English:
        return "English";
    case Language::Korean:
        return "한국사람";
    default:
        // A language added to SupportLanguages needs a label above as well, or asking for it ends
        // here.
        throw std::out_of_range("language");
    }
}

bool LocalizationComponent::HasRawString(const std::string& key) const {
    if (!key.empty()) return m_Dictionary.contains(key);
    Log::Error("Key is invalid.");
    // Answering true makes AddRawString refuse an empty key just as it refuses a duplicate.
    return true;
}

bool LocalizationComponent::AddRawString(const std::string& key, const std::string& value) {
    if (HasRawString(key)) return false;
    // Unescape runs before the insertion, so if it throws, the key isn't added. ParseDictionary
    // catches that; a direct caller has to do so himself.
    m_Dictionary.emplace(key, Unescape(value));
    return true;
}

bool LocalizationComponent::ParseDictionary(std::string_view text) {
    try {
        LocalizationXml xml(m_Language);
        xml.ParseLocalizationXml(text);
        for (const auto& [key, value] : xml.KeyValue) {
            if (AddRawString(key, value)) continue;
            Log::Warning("Can not add raw string with key '{0}' which may be invalid or duplicate.", key);
            // The first refused key ends the parse. Of three entries whose second is already
            // known, the first stays in the dictionary and the third is not reached. The files
            // share one dictionary, so a key from an earlier file counts as known too.
            return false;
        }
        return true;
    } catch (const std::exception& mistake) {
        Log::Warning("Can not parse dictionary '{0}' with exception '{1}'.", text, mistake.what());
        return false;
    }
}

void LocalizationComponent::LoadLanguageDictionary() {
    constexpr std::pair<const char*, const char*> files[] = {
        {"LocalizationSceneDictionary", "Static本地化文本"},
        {"LocalizationScriptDictionary", "Script本地化文本"},
        {"DataDictionary", "Data本地化文本"},
        {"LocalizationFlowchartDictionary", "FlowChart本地化文本"},
        {"LocalizationCharacterDictionary", "Character本地化文本"},
    };
    // AddRawString doesn't replace a text, so those of the old language would block the new ones
    // under the same keys.
    m_Dictionary.clear();
    const std::string language = Engine::EnumName(m_Language);
    for (const auto& [file, label] : files) {
        const std::string text = Engine::Assets::ResourceText("Localization/" + language + "/" + file);
        if (text.empty())
            Log::Warning("没有找到{0}{1}", language, label);
        else
            ParseDictionary(text);
    }
    // Going backwards by index lets a component remove itself while it localizes, without another
    // being skipped.
    for (std::size_t i = m_LocalizedComList.size(); i-- > 0;) m_LocalizedComList[i]->DoLocalize();
}

void LocalizationComponent::RegisterLocalizedCom(ILocalizedCom* com) {
    m_LocalizedComList.push_back(com);
    // While the dictionary is empty the component just waits in the list; LoadLanguageDictionary
    // reaches it later.
    if (!m_Dictionary.empty()) com->DoLocalize();
}

void LocalizationComponent::RegisterChangeLanguageFlowTask(const Engine::Tracked* owner, FlowTask factory) {
    if (factory) m_ChangeLanguageTask.push_back({owner, std::move(factory)});
}

void LocalizationComponent::ChangeLanguage(Runtime::Language language, const Engine::Tracked* owner,
                                           std::function<void()> onFinish) {
    if (onFinish && owner) onFinish = Engine::Bind(owner, std::move(onFinish));
    m_Changes.push_back({language, std::move(onFinish)});
    // The request in progress stays at the front until it is finished, so a size of one means that
    // no routine is running. A second request makes it two and is picked up by the running loop.
    if (m_Changes.size() == 1) Start(MakeChanges());
}

Engine::Routine LocalizationComponent::MakeChanges() {
    while (!m_Changes.empty()) {
        const Runtime::Language language = m_Changes.front().To;
        if (BeginChange(language)) {
            for (std::size_t i = 0; i < m_ChangeLanguageTask.size(); ++i) {
                // A copy, taken by index: tasks registered while the routine waits can move the
                // vector's elements, and they still get their turn in this loop.
                const Task task = m_ChangeLanguageTask[i];
                Engine::Wait loaded;
                // A task whose owner reference is empty is skipped, also one registered with a
                // null owner. Nothing is awaited when Guard returns false.
                if (task.Owner && Engine::Guard("change of language", [&] { loaded = task.Factory(); }))
                    co_await loaded;
            }
            OnLanguageChanged.Raise(language);
        }
        const Change change = std::move(m_Changes.front());
        if (change.OnFinish) Engine::Guard("change of language", change.OnFinish);
        // Popped after the callback, so that a ChangeLanguage made inside it finds the queue
        // occupied and waits there instead of starting a second routine.
        m_Changes.pop_front();
    }
}

// False when the language stays as it is.
bool LocalizationComponent::BeginChange(Runtime::Language language) {
    // Either refusal makes MakeChanges skip the tasks and the signal, while the request's callback
    // still runs.
    if (language == m_Language) {
        Log::Warning("当前已是该语言");
        return false;
    }
    if (std::ranges::find(SupportLanguages, language) == SupportLanguages.end()) {
        Log::Error("当前并不支持该语言，若要支持，将语言加入SupportLanguages List中");
        return false;
    }
    // Set before loading, which takes both the folder name and the dictionary's language filter
    // from it.
    m_Language = language;
    Engine::SettingsStore::SetString("Setting.Language", Engine::EnumName(language));
    Engine::SettingsStore::Save();
    LoadLanguageDictionary();
    return true;
}

} // namespace KorvaneFramework::Runtime
