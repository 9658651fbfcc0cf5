/*
 * Compares what Format writes with the exact text expected, first for numbers under many patterns,
 * then for the places themselves. A place that can't be filled stays in the text as it was
 * written, so a wrong pattern shows up instead of failing.
 */
#include "engine/core/Format.h"

#include <gtest/gtest.h>

#include <limits>

namespace Engine {
enum class LogKind { Quiet, Loud };
ENUM_NAMES(LogKind, Quiet, Loud)

namespace {

TEST(Format, WritesNumbers) {
    // Rounding goes by the decimal digits one would write, not by the binary value: 2.675 is
    // stored slightly below that and still gives 2.68. Halves go away from zero, so 0.125 as P0 is
    // 12.5 and becomes 13%. A result that rounds to zero loses its minus sign.
    const struct {
        std::string Written, Expected;
    } cases[] = {
        {Format("{0}/{1}", 3, int64_t{-9000000000}), "3/-9000000000"},
        {Format("{0} {1}", 0.1 + 0.2, 0.35f), "0.3 0.35"},
        {Format("{0} {1}", 0.0, 12345678.0f), "0 12345678"},
        {Format("{0} {1}", 1e25, -0.0000012), "1E+25 -1.2E-06"},
        {Format("{0:F1}", 99.95), "100.0"},
        {Format("{0:F2} {0:F0}", 2.675), "2.68 3"},
        {Format("{0:F1}", 0.35f), "0.4"},
        {Format("{0:F}", 1234.5), "1234.50"},
        {Format("{0:F0}", -0.4), "0"},
        {Format("{0:F0}", 0.04), "0"},
        {Format("{0:N0}", 1234567.5), "1,234,568"},
        {Format("{0:N2}", -1234), "-1,234.00"},
        {Format("{0:N0}", std::numeric_limits<int64_t>::min()), "-9,223,372,036,854,775,808"},
        {Format("{0:P0} {1:P1} {2:P}", 0.125, 1.5f, 0), "13% 150.0% 0.00%"},
        {Format("{0:#0}:{1:00}", 2, 5), "2:05"},
        {Format("{0:00}", 123.5), "124"},
        {Format("{0:##,##0}", 0), "0"},
        {Format("{0:##,##0}", 1234567.0), "1,234,567"},
        {Format("[{0:##,###}]", 0), "[]"},
        {Format("{0:0.0#} {1:0.0#}", 1.0, -1.256), "1.0 -1.26"},
        {Format("{0:0.##}", 2.0), "2"},
        {Format("{0:D3} {1:X2} {1:x}", 7, 255), "007 FF ff"},
        {Format("{0:F1} {1}", std::numeric_limits<double>::quiet_NaN(), -std::numeric_limits<double>::infinity()),
         "NaN -Infinity"},
    };
    for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(Format, FillsPlacesAndLeavesTheRestStanding) {
    const std::optional<int> nothing;
    const char* const null = nullptr;
    EXPECT_EQ(Format("{{{0}}} {1}{2}.", "a", nothing, null), "{a} .");
    // Widths count letters, not bytes: the two ideographs take six bytes in UTF-8 and still get
    // two spaces to fill four.
    EXPECT_EQ(Format("[{0,4}|{0,-4}]", "僵尸"), "[  僵尸|僵尸  ]");
    // There is no argument 1, x is no number and the last brace is never closed, so all three
    // stand.
    EXPECT_EQ(Format("{1} {x} {0", 5), "{1} {x} {0");
    EXPECT_EQ(Format("{0} {99999999999999999999} {0,} {}", 5, 6), "5 {99999999999999999999} {0,} {}");
    EXPECT_EQ(Format("{0}", LogKind::Loud), "Loud");
    EXPECT_EQ(Format("<{0:yyyy.MM.dd}>", *DateTime::Parse("2036-06-01")), "<2036.06.01>");
}

} // namespace
} // namespace Engine
