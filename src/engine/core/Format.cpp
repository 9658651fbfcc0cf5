/*
 * Turns values into text, alone or in the places of a format such as "{0,8:F1}". FormatValues
 * finds the places, WritePlace reads each one and calls FormatValue::ToString, and Writer picks
 * the way of writing by the type held. Numbers, except integers in hexadecimal, first become a
 * Decimal, so that rounding and layout work on decimal digits instead of binary fractions. Write
 * then chooses between the plain form, the lettered ones and patterns.
 */
#include "engine/core/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

// A number as it is written by hand: 0.<digits> × 10^Point, without zeros at either end.
struct Decimal {
    bool Negative = false;
    std::string Digits;
    int Point = 0;

    // Leading zeros move Point along so that the value stays: "0075" with Point 1 becomes "75"
    // with Point -1, both 0.075. Zero ends as no digits, Point 0 and no sign, and other methods
    // test for it by the empty Digits.
    void Trim() {
        const size_t zeros = std::min(Digits.find_first_not_of('0'), Digits.size());
        Digits.erase(0, zeros);
        Point -= static_cast<int>(zeros);
        while (!Digits.empty() && Digits.back() == '0') Digits.pop_back();
        if (Digits.empty()) *this = {};
    }

    void Round(int decimals) {
        // The number of digits that stay. For 2.675 and two decimals it is 1 + 2 = 3; the digit
        // behind them is 5, so "267" becomes "268".
        const int keep = Point + decimals;
        if (keep >= static_cast<int>(Digits.size())) return;
        // The first digit lies at least one place behind the one that decides: 0.004 with one
        // decimal can only become zero.
        if (keep < 0) return void(*this = {});
        const bool up = Digits[static_cast<size_t>(keep)] >= '5';
        Digits.resize(static_cast<size_t>(keep));
        if (up) {
            // Carries through nines: 9.99 with one decimal keeps "99", which turns to "00" and
            // gets a 1 in front, and Point grows to 2, which is 10. With no digits kept, 0.06
            // becomes 0.1 the same way.
            size_t i = Digits.size();
            while (i > 0 && Digits[i - 1] == '9') Digits[--i] = '0';
            if (i > 0)
                ++Digits[i - 1];
            else
                Digits.insert(0, "1"), ++Point;
        }
        Trim();
    }

    char At(int place) const { // 0: ones, 1: tens, -1: tenths
        // For 1234.5 Point is 4, so the ones are at index 3 and the tenths at index 4. Places
        // outside the digits read as 0.
        const int index = Point - 1 - place;
        return index >= 0 && index < static_cast<int>(Digits.size()) ? Digits[static_cast<size_t>(index)] : '0';
    }
};

Decimal FromInteger(bool negative, uint64_t magnitude) {
    Decimal number{negative, std::to_string(magnitude)};
    // Set before Trim, which drops zeros at the end without touching Point: 1200 becomes "12" with
    // Point 4.
    number.Point = static_cast<int>(number.Digits.size());
    number.Trim();
    return number;
}

// Digits beyond those that are certain would show how the machine stores the value: 0.1 + 0.2 is 0.3.
Decimal FromReal(double value, int digits) {
    char text[40];
    const auto end =
        std::to_chars(text, text + sizeof text, std::fabs(value), std::chars_format::scientific, digits - 1);
    const std::string_view written(text, static_cast<size_t>(end.ptr - text));
    const size_t e = written.find('e');
    Decimal number{value < 0, std::string(written.substr(0, e))};
    std::erase(number.Digits, '.');
    // from_chars takes a minus but no plus, so a plus is stepped over. 1234.5 is written
    // "1.234500e+03"; as Point counts from before the first digit, 3 becomes 4 below.
    const char* exponent = written.data() + e + (written[e + 1] == '+' ? 2 : 1);
    std::from_chars(exponent, end.ptr, number.Point);
    ++number.Point;
    number.Trim();
    return number;
}

// Cuts off what lies behind the last decimal, so callers round first.
std::string Fixed(const Decimal& number, int decimals, bool grouped) {
    std::string text = number.Negative ? "-" : "";
    // Starts at the ones at the latest, so that 0.5 gets its leading zero.
    for (int place = std::max(number.Point, 1) - 1; place >= 0; --place) {
        text += number.At(place);
        if (grouped && place > 0 && place % 3 == 0) text += ',';
    }
    if (decimals > 0) text += '.';
    for (int place = 1; place <= decimals; ++place) text += number.At(-place);
    return text;
}

std::string Plain(const Decimal& number) {
    constexpr int largest = 20, smallest = -4; // beyond, zeros would outnumber the digits
    const int count = static_cast<int>(number.Digits.size());
    // 12.5 has three digits and Point 2, so it needs one decimal; 1200 has two digits and Point 4,
    // so it needs none.
    if (number.Point <= largest && number.Point >= smallest)
        return Fixed(number, std::max(count - number.Point, 0), false);
    // One digit before the dot and an exponent of at least two digits: "15" with Point -6 is
    // "1.5E-07".
    std::string text = (number.Negative ? "-" : "") + number.Digits.substr(0, 1);
    if (count > 1) text += "." + number.Digits.substr(1);
    const int exponent = number.Point - 1;
    const std::string power = std::to_string(std::abs(exponent));
    return text + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
}

// "##,##0.0#": a 0 is always written, a # only where the number has a digit.
std::string Pattern(Decimal number, std::string_view pattern) {
    const size_t point = std::min(pattern.find('.'), pattern.size());
    const auto isPlace = [](char c) { return c == '0' || c == '#'; };
    const int places =
        static_cast<int>(std::count_if(pattern.begin(), pattern.begin() + static_cast<long>(point), isPlace));
    const int decimals =
        static_cast<int>(std::count_if(pattern.begin() + static_cast<long>(point), pattern.end(), isPlace));
    const bool grouped = pattern.substr(0, point).find(',') != std::string_view::npos;
    if (pattern.find('%') != std::string_view::npos) number.Point += 2;
    number.Round(decimals);

    int place = places - 1; // the next one to write
    bool writing = false;
    // The separator waits until a decimal is written, so "0.##" makes 3 into "3" and not "3.".
    std::string text, separator;
    const auto whole = [&](int at) {
        text += number.At(at);
        if (grouped && at > 0 && at % 3 == 0) text += ',';
        writing = true;
    };
    for (const char c : pattern) {
        if (c == '.')
            separator = ".";
        else if (c == ',')
            continue;
        else if (!isPlace(c))
            text += c;
        else if (place >= 0) {
            // Digits above the first place of the pattern aren't lost: "0" writes 1234 in full.
            if (place == places - 1)
                for (int above = number.Point - 1; above >= places; --above) whole(above);
            // "##,##0" with 12 skips the places from 4 down to 2, which are not below Point, and
            // their comma with them. Once a digit is written, all later whole places follow.
            if (writing || c == '0' || place < number.Point) whole(place);
            --place;
        } else {
            // The digits behind the point number Digits.size() - Point: 12.5 has one, so in "0.0#"
            // the # writes nothing.
            const bool needed = c == '0' || -place <= static_cast<int>(number.Digits.size()) - number.Point;
            if (needed) text += std::exchange(separator, "") + number.At(place);
            --place;
        }
    }
    // A number rounded to zero has no digits left and loses its minus: -0.04 in "0.0" is "0.0".
    return number.Negative && !number.Digits.empty() ? "-" + text : text;
}

std::string Hex(uint64_t value, size_t width, bool capitals) {
    char digits[16];
    std::string text(digits, std::to_chars(digits, digits + sizeof digits, value, 16).ptr);
    if (capitals)
        for (char& c : text) c = static_cast<char>(std::toupper(c));
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

std::string Write(Decimal number, std::string_view format) {
    if (format.empty()) return Plain(number);
    int digits = -1;
    const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    // One letter, perhaps with a number, and nothing behind it; anything else is a pattern. "F"
    // alone leaves digits at -1, which means two decimals.
    const bool isStandard = std::isalpha(static_cast<unsigned char>(format[0])) && end == format.data() + format.size();
    if (!isStandard) return Pattern(std::move(number), format);
    const int decimals = std::clamp(digits < 0 ? 2 : digits, 0, 99);
    switch (std::toupper(format[0])) {
    case 'F':
        number.Round(decimals);
        return Fixed(number, decimals, false);
    case 'N':
        number.Round(decimals);
        return Fixed(number, decimals, true);
    case 'P':
        // Zero must keep Point 0, or Fixed would write two whole digits for it.
        if (!number.Digits.empty()) number.Point += 2;
        number.Round(decimals);
        return Fixed(number, decimals, true) + "%";
    case 'D':
        // D3 becomes the pattern "000", which pads 7 to "007" and still writes 12345 in full.
        return Pattern(std::move(number), std::string(static_cast<size_t>(std::clamp(digits, 1, 99)), '0'));
    default:
        return Plain(number);
    }
}

std::string WriteReal(double value, int certainDigits, std::string_view format) {
    // These have no digits that FromReal could take apart, so they are settled first and ignore
    // the format.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return Write(FromReal(value, certainDigits), format);
}

struct Writer {
    std::string_view Format;

    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(int64_t value) const {
        // Negative integers show their 64-bit two's complement: -1 is sixteen F's, however narrow
        // its type was.
        if (IsHex()) return operator()(static_cast<uint64_t>(value));
        return Write(
            FromInteger(value < 0, value < 0 ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value)),
            Format);
    }
    std::string operator()(uint64_t value) const {
        if (!IsHex()) return Write(FromInteger(false, value), Format);
        size_t width = 0;
        std::from_chars(Format.data() + 1, Format.data() + Format.size(), width);
        return Hex(value, std::min<size_t>(width, 99), Format[0] == 'X');
    }
    std::string operator()(float value) const {
        // With seven digits throughout, 16777216 would come out as 16777220.
        return WriteReal(value, std::fabs(value) < 1e7f ? 7 : 15, Format); // from there on floats are whole numbers
    }
    std::string operator()(double value) const { return WriteReal(value, 15, Format); }
    std::string operator()(std::string_view text) const { return std::string(text); }
    std::string operator()(char letter) const { return std::string(1, letter); }
    std::string operator()(FormatValue::Member member) const { return EnumName(*member.Of, member.Value); }
    std::string operator()(DateTime time) const { return Format.empty() ? time.ToString() : time.ToString(Format); }
    std::string operator()(TimeSpan span) const { return Format.empty() ? span.ToString() : span.ToString(Format); }

private:
    bool IsHex() const { return !Format.empty() && (Format[0] == 'X' || Format[0] == 'x'); }
};

std::string Align(std::string text, int width) {
    const auto isLetter = [](char c) { return (c & 0xC0) != 0x80; }; // UTF-8 continues letters with 10xxxxxx
    const auto letters = std::count_if(text.begin(), text.end(), isLetter);
    // Caps the width at 1000, so that a wrong number in a format can't ask for an enormous text.
    const long missing = std::min(std::abs(static_cast<long>(width)), 1000L) - letters;
    if (missing > 0) text.insert(width > 0 ? 0 : text.size(), static_cast<size_t>(missing), ' ');
    return text;
}

// The inside of "{index,width:format}", or nothing when it isn't that or names no value.
std::optional<std::string> WritePlace(std::string_view place, std::span<const FormatValue> values) {
    // Only the first colon separates; later ones belong to the format, as in "{0:hh:mm}".
    const size_t colon = std::min(place.find(':'), place.size());
    const std::string_view format = colon < place.size() ? place.substr(colon + 1) : std::string_view();
    const char* const end = place.data() + colon;
    size_t index = 0;
    int width = 0;
    auto [at, error] = std::from_chars(place.data(), end, index);
    if (error != std::errc() || index >= values.size()) return {};
    if (at != end && *at == ',') {
        do ++at;
        while (at != end && *at == ' ');
        const auto parsed = std::from_chars(at, end, width);
        if (parsed.ec != std::errc()) return {};
        at = parsed.ptr;
    }
    // Anything left unread, as in "0x" or "0,8 ", makes the place malformed.
    if (at != end) return {};
    return Align(values[index].ToString(format), width);
}

} // namespace

std::string FormatValue::ToString(std::string_view format) const { return std::visit(Writer{format}, m_Value); }

std::string FormatValues(std::string_view format, std::span<const FormatValue> values) {
    std::string text;
    for (size_t i = 0; i < format.size();) {
        const char c = format[i];
        if ((c == '{' || c == '}') && i + 1 < format.size() && format[i + 1] == c) {
            text += c;
            i += 2;
            continue;
        }
        const size_t close = c == '{' ? format.find('}', i) : std::string_view::npos;
        const auto written = close != std::string_view::npos ? WritePlace(format.substr(i + 1, close - i - 1), values)
                                                             : std::optional<std::string>();
        // When a place fails, only its brace is copied and reading goes on right behind it, so in
        // "{a{0}" the inner {0} is still filled in.
        text += written ? *written : std::string(1, c);
        i = written ? close + 1 : i + 1;
    }
    return text;
}

} // namespace Engine
