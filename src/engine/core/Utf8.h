/*
 * Takes UTF-8 text apart and builds it, one character at a time.
 */
#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Takes the first character off a text that isn't empty. Bytes that are no UTF-8 read as U+FFFD, one at a time.
inline char32_t TakeCharacter(std::string_view& rest) {
    // Past the end this reads 0, which is no continuation byte, so a sequence that is cut off
    // comes out invalid.
    const auto byte = [&](size_t i) { return i < rest.size() ? static_cast<unsigned char>(rest[i]) : 0u; };
    const unsigned first = byte(0);
    const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    // Strips the length marks from the first byte. For C3 A9 the length is 2 and the mask 1F
    // leaves 3; the loop then makes 3 << 6 | 29 = E9.
    char32_t character = length == 1 ? first : first & (0xFFu >> (length + 1));
    bool valid = length > 0;
    for (size_t i = 1; i < length; ++i) {
        valid = valid && byte(i) >> 6 == 2;
        character = character << 6 | (byte(i) & 0x3F);
    }
    // After a bad sequence only one byte goes, so a good character right behind it is still found.
    rest.remove_prefix(valid ? length : 1);
    return valid ? character : U'\uFFFD';
}

// The first byte carries the length and the highest bits, each further byte six more: U+20AC
// becomes E2 82 AC.
inline void AppendCharacter(std::string& text, char32_t character) {
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) return add(character);
    if (character < 0x800) {
        add(0xC0 | character >> 6);
    } else {
        if (character < 0x10000) {
            add(0xE0 | character >> 12);
        } else {
            add(0xF0 | character >> 18);
            add(0x80 | (character >> 12 & 0x3F));
        }
        add(0x80 | (character >> 6 & 0x3F));
    }
    add(0x80 | (character & 0x3F));
}

inline std::string FirstCharacters(const std::string& text, int count) {
    std::string_view rest = text;
    while (count-- > 0 && !rest.empty()) TakeCharacter(rest);
    // A count of 0 or less gives an empty text, one beyond the end the whole text.
    return text.substr(0, text.size() - rest.size());
}

} // namespace Engine
