/*
 * Keeps named numbers and texts in memory and in Settings.json. The calls go through Current,
 * which loads the file on first use and again when the data folder changes. From then on reads and
 * changes touch just the map, until Save writes all of it. The one static store has no lock.
 */
#include "engine/assets/SettingsStore.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <variant>

namespace Engine {
namespace {

using Value = std::variant<int32_t, float, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

std::optional<Values> Parse(const std::filesystem::path& file) {
    const auto bytes = Files::Read(file);
    if (!bytes) return {};
    // Told not to throw, the parser answers broken text with a discarded value, which is no
    // object.
    const auto json = nlohmann::json::parse(*bytes, nullptr, false);
    if (!json.is_object()) return {};
    Values values;
    // Integers are asked for first, because is_number is true for them too. Booleans, nulls, lists
    // and objects are passed over, and so are gone from the file after the next save.
    for (const auto& [key, value] : json.items()) {
        if (value.is_number_integer())
            values[key] = value.get<int32_t>();
        else if (value.is_number())
            values[key] = value.get<float>();
        else if (value.is_string())
            values[key] = value.get<std::string>();
    }
    return values;
}

struct Store {
    std::filesystem::path File;
    Values All;

    void Load() {
        All.clear();
        std::error_code error;
        // A file that isn't there is no damage: no warning is given and the backup isn't tried.
        if (!std::filesystem::exists(File, error)) return;
        auto values = Parse(File);
        if (!values) {
            EngineLog::Warning(File.string() + " is damaged; the settings saved before it are used.");
            values = Parse(File.native() + ".bak");
        }
        if (values) All = std::move(*values);
    }
};

// The store follows the data folder, which a script or a test may choose late.
Store& Current() {
    static Store store;
    const auto file = Files::DataFolder() / "Settings.json";
    // A new store has an empty path, so the first call always loads. After a change of folder,
    // values not yet saved are dropped.
    if (store.File != file) {
        store.File = file;
        store.Load();
    }
    return store;
}

template <class T> T Get(std::string_view key, T otherwise) {
    const Values& values = Current().All;
    const auto found = values.find(key);
    // get_if is null for a value of another kind: an integer 3 asked for as float gives the
    // default, not 3.0.
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
}

} // namespace

bool SettingsStore::Has(std::string_view key) { return Current().All.contains(key); }
void SettingsStore::Delete(std::string_view key) {
    Values& values = Current().All;
    if (const auto found = values.find(key); found != values.end()) values.erase(found);
}
void SettingsStore::DeleteAll() { Current().All.clear(); }

int32_t SettingsStore::GetInt(std::string_view key, int32_t otherwise) { return Get(key, otherwise); }
float SettingsStore::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string SettingsStore::GetString(std::string_view key, std::string_view otherwise) {
    return Get(key, std::string(otherwise));
}
void SettingsStore::SetInt(std::string_view key, int32_t value) {
    Current().All.insert_or_assign(std::string(key), value);
}
void SettingsStore::SetFloat(std::string_view key, float value) {
    Current().All.insert_or_assign(std::string(key), value);
}
void SettingsStore::SetString(std::string_view key, std::string_view value) {
    Current().All.insert_or_assign(std::string(key), std::string(value));
}

bool SettingsStore::Save() {
    const Store& store = Current();
    auto json = nlohmann::json::object();
    // Each value goes out as the kind it holds, so that Parse finds that kind again: the float 2
    // is written as 2.0 and doesn't come back as an integer.
    for (const auto& [key, value] : store.All) std::visit([&](const auto& plain) { json[key] = plain; }, value);
    // Texts may hold any bytes; one that is no UTF-8 must not keep the others from being saved.
    const std::string text = json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
    return Files::WriteSafely(store.File, text, true);
}

} // namespace Engine
