/*
 * Converts between tick counts and the calendar, and writes moments and spans as text. Years,
 * months and days are worked out from Ticks on each call, by way of std::chrono days counted from
 * 1 January of year 1, while the time of day comes from plain division. From checks its parts
 * before it builds a moment, and Parse goes through it. Both ToString methods share FillIn and
 * hand it a function that knows their letters.
 */
#include "engine/core/DateTime.h"

#include "engine/core/Math.h"
#include "engine/core/Time.h"

#include <algorithm>
#include <charconv>
#include <chrono>

namespace Engine {
namespace {

using namespace std::chrono;

constexpr int64_t TicksPerDay = 86400 * TimeSpan::TicksPerSecond;
constexpr sys_days FirstDay = year(1) / January / 1;
// The last tick of 31 December 9999: the days up to 1 January 10000 in ticks, less one.
constexpr int64_t LastTick = (sys_days(year(10000) / January / 1) - FirstDay).count() * TicksPerDay - 1;

// The division drops the time of day. It rounds down only while Ticks isn't negative; below zero
// it would give the day after.
sys_days DayOf(DateTime time) { return FirstDay + days(time.Ticks / TicksPerDay); }
year_month_day CalendarOf(DateTime time) { return DayOf(time); }

std::string Digits(int64_t value, size_t width) {
    std::string text = std::to_string(value);
    if (text.size() < width) text.insert(0, width - text.size(), '0');
    return text;
}

// Replaces each run of one letter by what `field` gives for it; whatever it doesn't know stands as it is.
template <class Field> std::string FillIn(std::string_view format, Field field) {
    std::string text;
    for (size_t i = 0; i < format.size();) {
        const char letter = format[i];
        // A backslash at the very end has nothing to protect; it falls through to the runs below
        // and stands as it is.
        if (letter == '\\' && i + 1 < format.size()) {
            text += format[i + 1];
            i += 2;
            continue;
        }
        if (letter == '\'' || letter == '"') {
            // Without a closing quote the rest of the format counts as quoted, and i = end + 1
            // then ends the loop.
            const size_t end = std::min(format.find(letter, i + 1), format.size());
            text += format.substr(i + 1, end - i - 1);
            i = end + 1;
            continue;
        }
        // "yyyy-MM" asks for ('y', 4), then ('-', 1), which no field knows and which is copied,
        // then ('M', 2).
        const size_t end = std::min(format.find_first_not_of(letter, i), format.size());
        const std::optional<std::string> value = field(letter, end - i);
        text += value ? *value : std::string(format.substr(i, end - i));
        i = end;
    }
    return text;
}

} // namespace

// Rounds before the cast, which would otherwise cut a product just under a whole tick down to the
// one below. Truncate turns NaN into 0 and stops at the ends of int64_t.
TimeSpan TimeSpan::Seconds(double seconds) { return {Truncate<int64_t>(std::round(seconds * TicksPerSecond))}; }

std::string TimeSpan::ToString(std::string_view format) const {
    const int64_t seconds = std::abs(Ticks / TicksPerSecond);
    const std::string text = FillIn(format, [&](char letter, size_t width) -> std::optional<std::string> {
        switch (letter) {
        case 'd':
            return Digits(seconds / 86400, width);
        case 'h':
            return Digits(seconds / 3600 % 24, width);
        case 'm':
            return Digits(seconds / 60 % 60, width);
        case 's':
            return Digits(seconds % 60, width);
        default:
            return {};
        }
    });
    // The fields were written without a sign, so one minus goes before the whole text. A span of
    // less than a second gets none: -0.5 s is "00:00:00", not "-00:00:00".
    return Ticks <= -TicksPerSecond ? "-" + text : text;
}

DateTime DateTime::Now() { return {Time::LocalTicks()}; }
DateTime DateTime::UtcNow() { return {Time::UtcTicks()}; }

std::optional<DateTime> DateTime::From(int year, int month, int day, int hour, int minute, int second,
                                       int millisecond) {
    const auto within = [](int value, int end) { return value >= 0 && value < end; };
    if (year < 1 || year > 9999 || month < 1 || day < 1) return {};
    const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    // ok() knows month lengths and leap years: 29 February passes in 2024 but not in 2023.
    if (!date.ok() || !within(hour, 24) || !within(minute, 60) || !within(second, 60) || !within(millisecond, 1000))
        return {};
    const int64_t seconds = (hour * 60 + minute) * 60 + second;
    return DateTime{(sys_days(date) - FirstDay).count() * TicksPerDay + seconds * TimeSpan::TicksPerSecond +
                    millisecond * (TimeSpan::TicksPerSecond / 1000)};
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    constexpr std::string_view form = "0000-00-00";
    if (text.size() != form.size()) return {};
    // Every character is checked here, so the from_chars calls below meet digits only and can't
    // fail. Whether the date exists is left to From.
    for (size_t i = 0; i < form.size(); ++i)
        if (form[i] == '0' ? text[i] < '0' || text[i] > '9' : text[i] != form[i]) return {};
    const auto number = [&](size_t from, size_t length) {
        int value = 0;
        std::from_chars(text.data() + from, text.data() + from + length, value);
        return value;
    };
    return From(number(0, 4), number(5, 2), number(8, 2));
}

int DateTime::Year() const { return static_cast<int>(CalendarOf(*this).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).day())); }
int DateTime::Hour() const { return static_cast<int>(Ticks % TicksPerDay / (3600 * TimeSpan::TicksPerSecond)); }
// The day needn't be taken off first: it is a whole number of hours, so the remainder by 60 stays
// the same.
int DateTime::Minute() const { return static_cast<int>(Ticks / (60 * TimeSpan::TicksPerSecond) % 60); }
int DateTime::Second() const { return static_cast<int>(Ticks / TimeSpan::TicksPerSecond % 60); }
int DateTime::Millisecond() const { return static_cast<int>(Ticks / (TimeSpan::TicksPerSecond / 1000) % 1000); }

int DateTime::DayOfYear() const {
    return static_cast<int>((DayOf(*this) - sys_days(CalendarOf(*this).year() / January / 1)).count()) + 1;
}

int DateTime::WeekOfYear() const {
    const weekday first{sys_days(CalendarOf(*this).year() / January / 1)};
    const int daysBefore = static_cast<int>((first - Monday).count()); // of the first week, in the old year
    // With 1 January on a Thursday daysBefore is 3: Sunday the 4th gives (3 + 3) / 7 + 1 = 1,
    // Monday the 5th (4 + 3) / 7 + 1 = 2.
    return (DayOfYear() - 1 + daysBefore) / 7 + 1;
}

DateTime DateTime::Date() const { return {Ticks - Ticks % TicksPerDay}; }

DateTime operator+(DateTime time, TimeSpan span) {
    // Compared by subtraction because the sum could overflow for a long span. A sum below zero
    // stops at 0, which then counts as never.
    if (span.Ticks > LastTick - time.Ticks) return {LastTick};
    return {std::max<int64_t>(time.Ticks + span.Ticks, 0)};
}

std::string DateTime::ToString(std::string_view format) const {
    return FillIn(format, [&](char letter, size_t width) -> std::optional<std::string> {
        switch (letter) {
        case 'y':
            return Digits(width < 3 ? Year() % 100 : Year(), width);
        case 'M':
            return Digits(Month(), width);
        case 'd':
            return Digits(Day(), width);
        case 'H':
            return Digits(Hour(), width);
        case 'h':
            // Hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 % 12 + 1 = 12 and hour 13 gives 24 %
            // 12 + 1 = 1.
            return Digits((Hour() + 11) % 12 + 1, width);
        case 'm':
            return Digits(Minute(), width);
        case 's':
            return Digits(Second(), width);
        default:
            return {};
        }
    });
}

} // namespace Engine
