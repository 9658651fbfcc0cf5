/*
 * Prepares names, lines and numbers for display or further reading, and keeps no state.
 * SplitToLines() repeats ReadLine() until it returns nothing; the lines are views, so the text
 * must outlive them.
 */
#include "framework/utility/Text.h"

#include "engine/reflect/Type.h"

#include <cctype>

namespace KorvaneFramework::Runtime::Utility {

std::string Text::GetFullName(const std::type_info& type, std::string_view name) {
    // A type unknown to reflection falls back to the compiler's name for it, which may be mangled.
    const Engine::Type* declared = Engine::FindType(type);
    const std::string fullName = declared ? declared->FullName : type.name();
    return name.empty() ? fullName : fullName + "." + std::string(name);
}

std::optional<std::string_view> Text::ReadLine(std::string_view text, std::size_t& position) {
    if (position >= text.size()) return {};
    const std::size_t start = position;
    const std::size_t end = std::min(text.find_first_of("\r\n", start), text.size());
    // After a last line without a break this is one past the size, which the check at the top
    // takes as the end.
    position = end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
    return text.substr(start, end - start);
}

std::vector<std::string_view> Text::SplitToLines(std::string_view text) {
    std::vector<std::string_view> lines;
    std::size_t position = 0;
    while (const auto line = ReadLine(text, position)) lines.push_back(*line);
    return lines;
}

std::string Text::FieldNameForDisplay(std::string_view fieldName) {
    if (fieldName.starts_with("m_")) fieldName.remove_prefix(2);
    const auto isLower = [&](std::size_t i) { return i < fieldName.size() && std::islower(fieldName[i]); };
    std::string words;
    for (std::size_t i = 0; i < fieldName.size(); ++i) {
        // A capital begins a word after or before a small letter: in MaxHPValue the H follows x
        // and the V precedes a, while P has neither.
        if (i > 0 && std::isupper(fieldName[i]) && (isLower(i - 1) || isLower(i + 1))) words += ' ';
        words += fieldName[i];
    }
    return words;
}

std::string Text::FormatNumber(std::optional<int64_t> value) {
    return value ? Engine::FormatValue(*value).ToString("N0") : "";
}

} // namespace KorvaneFramework::Runtime::Utility
