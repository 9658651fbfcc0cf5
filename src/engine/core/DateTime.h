#pragma once

#include "engine/reflect/Reflect.h"

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

struct TimeSpan {
    static constexpr int64_t TicksPerSecond = 10'000'000;
    int64_t Ticks = 0; // of 100 ns

    static TimeSpan Seconds(double seconds);
    static TimeSpan Minutes(double minutes) { return Seconds(minutes * 60); }
    static TimeSpan Hours(double hours) { return Seconds(hours * 3600); }
    static TimeSpan Days(double days) { return Seconds(days * 86400); }

    double TotalSeconds() const { return static_cast<double>(Ticks) / TicksPerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalDays() const { return TotalSeconds() / 86400; }

    // "hh\:mm\:ss": the hours left after whole days ("d"), the minutes, the seconds.
    std::string ToString(std::string_view format = "hh:mm:ss") const;

    friend TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.Ticks + b.Ticks}; }
    friend TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.Ticks - b.Ticks}; }
    friend auto operator<=>(TimeSpan, TimeSpan) = default;
};
REFLECT(TimeSpan, Ticks)

// A moment between the years 1 and 9999, in ticks since the first midnight. That first midnight stands for "never".
// Sums that leave the calendar stop at its ends.
struct DateTime {
    int64_t Ticks = 0;

    static DateTime Now(); // on the local clock
    static DateTime UtcNow();
    static std::optional<DateTime> From(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                                        int millisecond = 0);
    static std::optional<DateTime> Parse(std::string_view text); // exactly "yyyy-MM-dd"

    bool IsNever() const { return Ticks == 0; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const;
    int Minute() const;
    int Second() const;
    int Millisecond() const;
    int DayOfYear() const;  // from 1
    int WeekOfYear() const; // week 1 begins on 1 January, the later ones on Mondays
    DateTime Date() const;  // its midnight

    // Years "yyyy", months "MM", days "dd", hours "HH" or on the 12-hour clock "hh", minutes "mm", seconds "ss"; one
    // letter alone leaves out the leading zero. Quoted text and letters behind a backslash stand as they are.
    std::string ToString(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;

    friend DateTime operator+(DateTime time, TimeSpan span);
    friend DateTime operator-(DateTime time, TimeSpan span) { return time + TimeSpan{-span.Ticks}; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return {a.Ticks - b.Ticks}; }
    friend auto operator<=>(DateTime, DateTime) = default;
};
REFLECT(DateTime, Ticks)

} // namespace Engine
