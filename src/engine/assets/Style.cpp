/*
 * Looks up style names in a table that is read from style.json on first use and again when the
 * authored folder changes. Threads share the table, so StyleValue holds a lock while it reads or
 * refills it; texts without the dollar sign return before that.
 */
#include "engine/assets/Style.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <map>
#include <mutex>
#include <nlohmann/json.hpp>

namespace Engine {
namespace {

std::map<std::string, std::string, std::less<>> ReadStyle() {
    std::map<std::string, std::string, std::less<>> style;
    const auto file = Files::FindContent("style.json");
    if (!file) return style;
    // An unreadable file counts as empty text, which fails to parse and is logged below.
    const auto read = nlohmann::json::parse(Files::Read(*file).value_or(""), nullptr, false);
    if (!read.is_object())
        EngineLog::Error(file->string() + " is no list of names and values.");
    else
        for (const auto& [name, value] : read.items())
            style[name] = value.is_string() ? value.get<std::string>() : value.dump();
    return style;
}

} // namespace

std::string StyleValue(std::string_view text) {
    if (!text.starts_with('$')) return std::string(text);
    static std::mutex lock; // templates are read on any thread
    static std::map<std::string, std::string, std::less<>> style;
    static std::filesystem::path from;
    std::scoped_lock locked(lock);
    if (from != Files::AuthoredFolder()) {
        from = Files::AuthoredFolder();
        style = ReadStyle();
    }
    // An unknown name comes back with its dollar sign. What is found isn't looked up again.
    const auto found = style.find(text.substr(1));
    return found == style.end() ? std::string(text) : found->second;
}

} // namespace Engine
