/*
 * Unescape copies the plain stretches of a text as they are and hands what follows each backslash
 * to TakeEscape, which gives back one character to append as UTF-8. The helpers share one view of
 * the text: each cuts off what it has read, so the loop goes on right behind the escape. An escape
 * without a meaning ends the whole call with an exception, and no partial text comes back.
 */
#include "framework/localization/Unescape.h"

#include "engine/core/Utf8.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <stdexcept>

namespace KorvaneFramework::Runtime {
namespace {

[[noreturn]] void Refuse(std::string_view escape) {
    throw std::invalid_argument("unknown escape \\" + std::string(escape.substr(0, 6)));
}

// Exactly `digits` digits must be there. When the text ends early or another character comes
// first, the parser stops short of the expected end and the escape is refused.
char32_t TakeCode(std::string_view& rest, std::size_t digits, int base) {
    unsigned code = 0;
    const char* const end = rest.data() + std::min(digits, rest.size());
    if (std::from_chars(rest.data(), end, code, base).ptr != rest.data() + digits) Refuse(rest);
    rest.remove_prefix(digits);
    return code;
}

// Characters beyond the first 65536 are written as two codes.
char32_t TakeUnicode(std::string_view& rest) {
    const char32_t first = TakeCode(rest, 4, 16);
    if (first < 0xD800 || first > 0xDFFF) return first;
    if (first < 0xDC00 && rest.starts_with("\\u")) {
        rest.remove_prefix(2);
        const char32_t second = TakeCode(rest, 4, 16);
        // For example D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
        if (second >= 0xDC00 && second <= 0xDFFF) return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
    }
    return U'\uFFFD';
}

char32_t TakeControl(std::string_view& rest) {
    if (rest.empty() || !std::isalpha(static_cast<unsigned char>(rest[0]))) Refuse("c" + std::string(rest));
    // The low five bits make the control code, in either case: 'A' (0x41) and 'a' (0x61) both give
    // 1.
    const char32_t control = rest[0] & 0x1F;
    rest.remove_prefix(1);
    return control;
}

// What stands behind a backslash.
char32_t TakeEscape(std::string_view& rest) {
    if (rest.empty()) Refuse(rest);
    if (rest[0] >= '0' && rest[0] <= '7')
        return TakeCode(rest, std::min<std::size_t>({3, rest.size(), rest.find_first_not_of("01234567")}), 8) & 0xFF;

    constexpr std::string_view letters = "nrtfvaeb", controls = "\n\r\t\f\v\a\x1B\b";
    if (const std::size_t found = letters.find(rest[0]); found != letters.npos) {
        rest.remove_prefix(1);
        return controls[found];
    }
    // Kept from before the character is taken, so that the message can show it.
    const std::string_view escape = rest;
    const char32_t character = Engine::TakeCharacter(rest);
    if (character == 'x') return TakeCode(rest, 2, 16);
    if (character == 'u') return TakeUnicode(rest);
    if (character == 'c') return TakeControl(rest);
    // Punctuation and characters beyond ASCII stand for themselves.
    if (character < 0x80 && (std::isalnum(static_cast<int>(character)) || character == '_')) Refuse(escape);
    return character;
}

} // namespace

std::string Unescape(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const std::size_t backslash = std::min(text.find('\\'), text.size());
        plain += text.substr(0, backslash);
        text.remove_prefix(backslash);
        if (text.empty()) break;
        text.remove_prefix(1);
        Engine::AppendCharacter(plain, TakeEscape(text));
    }
    return plain;
}

} // namespace KorvaneFramework::Runtime
