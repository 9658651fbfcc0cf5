#pragma once

#include "engine/core/DateTime.h"

#include <concepts>
#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace Engine {

// A value on its way into a text. A missing one (a null pointer, an empty optional) is written as nothing.
class FormatValue {
public:
    FormatValue(std::nullptr_t) {}
    FormatValue(bool value) : m_Value(value ? std::string_view("True") : std::string_view("False")) {}
    FormatValue(char value) : m_Value(value) {}
    FormatValue(std::signed_integral auto value) : m_Value(static_cast<int64_t>(value)) {}
    FormatValue(std::unsigned_integral auto value) : m_Value(static_cast<uint64_t>(value)) {}
    FormatValue(float value) : m_Value(value) {}
    FormatValue(double value) : m_Value(value) {}
    FormatValue(const char* text) {
        if (text) m_Value = std::string_view(text);
    }
    FormatValue(std::string_view text) : m_Value(text) {}
    FormatValue(const std::string& text) : m_Value(std::string_view(text)) {}
    template <class E>
    requires std::is_enum_v<E> FormatValue(E value) : m_Value(Member{&TypeOf<E>(), static_cast<int64_t>(value)}) {}
    FormatValue(DateTime time) : m_Value(time) {}
    FormatValue(TimeSpan span) : m_Value(span) {}
    template <class T> FormatValue(const std::optional<T>& value) {
        if (value) *this = FormatValue(*value);
    }

    // Formats of numbers: F2 "1234.50", N0 "1,235", P1 "12.5%", D3 "007", X2 "0F", or a pattern such as "##,##0.0#".
    // Without one a number has as many digits as are certain. Halves are rounded away from zero, as the number is
    // written in decimals: 2.675 with two of them is 2.68.
    std::string ToString(std::string_view format = {}) const;

    struct Member { // of an enumeration
        const Type* Of;
        int64_t Value;
    };

private:
    std::variant<std::monostate, int64_t, uint64_t, float, double, char, std::string_view, Member, DateTime, TimeSpan>
        m_Value;
};

// "{0}", "{1:F1}", "{0,8}" (right-aligned; -8: left-aligned), "{{" for a brace. Formats come from translations: what
// is malformed or has no value is left standing as it is.
std::string FormatValues(std::string_view format, std::span<const FormatValue> values);

template <class... Values> std::string Format(std::string_view format, const Values&... values) {
    if constexpr (sizeof...(Values) == 0)
        return FormatValues(format, {});
    else {
        const FormatValue list[] = {FormatValue(values)...};
        return FormatValues(format, list);
    }
}

} // namespace Engine
