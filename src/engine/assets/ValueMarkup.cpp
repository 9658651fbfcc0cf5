/*
 * Turns the text of an attribute into a value whose type is known only at run time, written
 * through an untyped pointer. ReadMarkup picks a reader by the type's kind: integers and enum
 * names share one path, and vectors go through ParseNumbers or, after a '#', through the colour
 * reader. The caller must pass memory that really holds the given type, as its kind and size alone
 * decide what is written.
 */
#include "engine/assets/ValueMarkup.h"

#include "engine/reflect/Reflect.h"

#include <charconv>
#include <cstring>
#include <fast_float/fast_float.h>
#include <optional>

namespace Engine {
namespace {

std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

template <class T> std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    const char* const end = text.data() + text.size();
    std::from_chars_result read;
    if constexpr (std::is_floating_point_v<T>) {
        const auto [rest, error] = fast_float::from_chars(text.data(), end, number); // not every compiler has its own
        read = {rest, error};
    } else
        read = std::from_chars(text.data(), end, number);
    // The number must use up the whole text: "12px" stops at the p and is refused, as are empty
    // text and numbers out of range for T.
    if (read.ec != std::errc() || read.ptr != end) return std::nullopt;
    return number;
}

// Copies only as many bytes as the type has and compares them with the full number, so one that
// doesn't fit is refused instead of cut. In a signed byte 200 is kept as 0xC8, which the shifts by
// 56 extend to -56: refused. An unsigned byte keeps 200, but 300 comes back as 44.
bool ReadInteger(const Type& type, void* value, std::string_view text) {
    const std::optional<int64_t> number = type.Kind == Kind::Enum ? ParseEnum(type, text) : ParseNumber<int64_t>(text);
    if (!number) return false;
    int64_t kept = 0; // what the smaller type makes of it
    std::memcpy(&kept, &*number, type.Size);
    const int unused = 64 - 8 * static_cast<int>(type.Size);
    if (type.Kind != Kind::Unsigned) kept = static_cast<int64_t>(static_cast<uint64_t>(kept) << unused) >> unused;
    if (kept != *number) return false;
    std::memcpy(value, &kept, type.Size);
    return true;
}

// Two hex digits make a channel, so 80 becomes 128 / 255, about 0.5. Six digits leave alpha at 1.
bool ReadColor(void* value, std::string_view hex) {
    if (hex.size() != 6 && hex.size() != 8) return false;
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 0; i < hex.size() / 2; ++i) {
        int part = 0;
        const char* digits = hex.data() + i * 2;
        if (std::from_chars(digits, digits + 2, part, 16).ptr != digits + 2) return false;
        parts[i] = static_cast<float>(part) / 255;
    }
    std::memcpy(value, parts, sizeof(parts));
    return true;
}

bool ReadVector(const Type& type, void* value, std::string_view text) {
    if (text.starts_with('#')) return type.Info == typeid(Color) && ReadColor(value, text.substr(1));
    const std::vector<float> numbers = ParseNumbers(text);
    // Also catches the empty list that stands for a part that was no number.
    if (numbers.size() != type.Count) return false;
    if (type.Element().Kind == Kind::Float) {
        std::memcpy(value, numbers.data(), type.Size);
        return true;
    }
    for (std::size_t i = 0; i < numbers.size(); ++i) static_cast<int*>(value)[i] = Truncate<int>(numbers[i]);
    return true;
}

} // namespace

std::vector<float> ParseNumbers(std::string_view text) {
    std::vector<float> numbers;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find(','), text.size());
        const std::optional<float> number = ParseNumber<float>(Trim(text.substr(0, end)));
        if (!number) return {};
        numbers.push_back(*number);
        // The last part has no comma behind it, and remove_prefix must not pass the end. "1," thus
        // gives just 1, while "1,,2" gives nothing.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return numbers;
}

bool ReadMarkup(const Type& type, void* value, std::string_view text) {
    switch (type.Kind) {
    case Kind::Text:
        *static_cast<std::string*>(value) = text;
        return true;
    case Kind::Bool:
        *static_cast<bool*>(value) = text == "true";
        return text == "true" || text == "false";
    case Kind::Float: {
        const auto number = ParseNumber<double>(text);
        if (!number) return false;
        if (type.Size == sizeof(float))
            *static_cast<float*>(value) = static_cast<float>(*number);
        else
            *static_cast<double*>(value) = *number;
        return true;
    }
    case Kind::Signed:
    case Kind::Unsigned:
    case Kind::Enum:
        return ReadInteger(type, value, text);
    case Kind::Vector:
        return ReadVector(type, value, text);
    default:
        return false;
    }
}

} // namespace Engine
