/*
 * Checks dates against known points of the calendar, through arithmetic, the local zone, week
 * numbers, parsing and writing. Most tests build their dates with At, which insists on a date that
 * exists.
 */
#include "engine/core/DateTime.h"

#include "engine/core/TimeZone.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

DateTime At(int year, int month, int day, int hour = 0, int minute = 0) {
    return DateTime::From(year, month, day, hour, minute).value();
}

TEST(DateTime, KnowsTheCalendar) {
    EXPECT_TRUE(DateTime().IsNever());
    // 719,162 days since 1 January of year 1, at 864,000,000,000 ticks a day.
    EXPECT_EQ(At(1970, 1, 1).Ticks, 621'355'968'000'000'000);
    const DateTime time = At(2024, 12, 31, 23, 59);
    EXPECT_EQ(time.DayOfYear(), 366);
    EXPECT_EQ((time + TimeSpan::Minutes(1)).Year(), 2025);
    EXPECT_DOUBLE_EQ((time - At(2024, 12, 30)).TotalHours(), 47 + 59 / 60.0);
    EXPECT_EQ(time.Date(), At(2024, 12, 31));
    // Sums stop at the ends of the range instead of overflowing: nothing comes before the default
    // time, and a billion days lead no further than the year 9999.
    EXPECT_EQ(DateTime() - TimeSpan::Days(1), DateTime());
    EXPECT_EQ((time + TimeSpan::Days(1e9)).Year(), 9999);
}

TEST(DateTime, TravelsWithTheDevice) {
    // The sign in TZ is the reverse of the usual one: "EAST-9" is nine hours ahead of UTC.
    for (const auto& [name, hours] : {std::pair("EAST-9", 9), {"WEST+8", -8}}) {
        const TimeZone zone(name);
        EXPECT_NEAR((DateTime::Now() - DateTime::UtcNow()).TotalHours(), hours, 0.1);
    }
}

TEST(DateTime, CountsWeeksFromNewYearAndMondays) {
    EXPECT_EQ(At(2024, 1, 1).WeekOfYear(), 1); // a Monday
    EXPECT_EQ(At(2024, 1, 8).WeekOfYear(), 2);
    EXPECT_EQ(At(2023, 1, 1).WeekOfYear(), 1); // a Sunday
    EXPECT_EQ(At(2023, 1, 2).WeekOfYear(), 2);
    // Week 1 of 2023 is a lone Sunday, so day 2 begins week 2 and day 365 falls into week 2 + 363
    // / 7 = 53.
    EXPECT_EQ(At(2023, 12, 31).WeekOfYear(), 53);
}

TEST(DateTime, ReadsOnlyExactDates) {
    EXPECT_EQ(DateTime::Parse("2024-02-29"), At(2024, 2, 29));
    for (const char* wrong : {"2023-02-29", "2024-2-29", "2024/02/29", "2024-02-29 ", "0000-01-01", "+024-02-09", ""})
        EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
}

TEST(DateTime, IsWritten) {
    const DateTime time = At(2024, 3, 5, 0, 30);
    EXPECT_EQ(time.ToString("yyyy.MM.dd"), "2024.03.05");
    EXPECT_EQ(time.ToString("yyyy/MM/dd H:mm"), "2024/03/05 0:30");
    EXPECT_EQ(time.ToString("hh:mm"), "12:30");
    EXPECT_EQ((time + TimeSpan::Hours(13)).ToString("hh:mm 'h' \\d"), "01:30 h d");
    // The whole day is left out: 3725 seconds remain, which are 1:02:05.
    EXPECT_EQ(TimeSpan::Seconds(86400 + 3725).ToString("hh\\:mm\\:ss"), "01:02:05");
}

} // namespace
} // namespace Engine
