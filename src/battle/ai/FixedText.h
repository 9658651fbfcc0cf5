#pragma once

#include "engine/core/Utf8.h"

#include <cstring>
#include <string_view>

namespace Dusktide {

// A short line that components can carry. Longer ones are cut behind the last character that fits.
struct FixedText {
    static constexpr size_t Capacity = 125;
    unsigned char Length;
    char Bytes[Capacity];

    static FixedText Of(std::string_view text) {
        FixedText fixed{};
        size_t length = std::min(text.size(), Capacity);
        while (length < text.size() && length > 0 && (text[length] & 0xC0) == 0x80) --length;
        fixed.Length = static_cast<unsigned char>(length);
        std::memcpy(fixed.Bytes, text.data(), length);
        return fixed;
    }
    std::string_view Text() const { return {Bytes, Length}; }
};

} // namespace Dusktide
