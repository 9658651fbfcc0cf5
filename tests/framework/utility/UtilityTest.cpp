/*
 * Checks the small helpers for numbers, text, chance, colours, vectors and coroutines. Most tests
 * are tables or direct calls with known results, and those on chance use wide tolerances. The
 * coroutine test shares one running instance with the rest of the process and therefore takes it
 * down at its end.
 */
#include "engine/scene/Frames.h"
#include "engine/ui/Image.h"
#include "framework/utility/Color.h"
#include "framework/utility/Coroutine.h"
#include "framework/utility/Extension.h"
#include "framework/utility/Math.h"
#include "framework/utility/Random.h"
#include "framework/utility/Text.h"
#include "framework/utility/Vector2Int.h"

#include <gtest/gtest.h>
#include <limits>
#include <map>
#include <numeric>
#include <set>

using namespace KorvaneFramework::Runtime;
using Engine::DateTime;

TEST(GetDoubleString, IsShortAndRoundedAsPlayersExpect) {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    // From 1000 on, the value is divided by powers of 1000 and shown with about three digits. The
    // number of decimals is chosen before rounding, so 99.95 becomes 100.0K, while values without
    // decimals are cut, so 999.999 stays 999K. After T come AA to ZZ, AAA to ZZZ, then a letter
    // with a count: 1e308 is 100 × 1e306, and 1e306 lies 19 steps of 1000 after A5, which gives
    // T5.
    const std::pair<double, const char*> cases[] = {
        {0, "0"},           {0.5, "0"},         {999.9, "999"},        {1000, "1.00K"},
        {1234.5, "1.23K"},  {9999, "10.00K"},   {12345, "12.3K"},      {99950, "100.0K"},
        {123456, "123K"},   {999999, "999K"},   {1e6, "1.00M"},        {2.5e9, "2.50B"},
        {1e12, "1.00T"},    {1.5e15, "1.50AA"}, {1e90, "1.00ZZ"},      {1e93, "1.00AAA"},
        {1e168, "1.00ZZZ"}, {1e171, "1.00A4"},  {1.5e249, "1.50A5"},   {1e308, "100.0T5"},
        {-0.5, "0"},        {-1.5, "-1"},       {-2.999996, "-3"},     {-1500, "-1.50K"},
        {infinity, "INF"},  {-infinity, "INF"}, {std::nan(""), "NaN"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(Utility::Math::GetDoubleString(value), text) << value;
    EXPECT_EQ(Utility::Math::ClassicNotation(5.5), "5.50");
}

TEST(Text, SplitsAtEveryKindOfLineBreak) {
    using Lines = std::vector<std::string_view>;
    // A carriage return with its line feed is one break, and a break at the very end opens no
    // further line.
    const std::pair<const char*, Lines> cases[] = {
        {"", {}},
        {"a", {"a"}},
        {"a\r\nb", {"a", "b"}},
        {"a\nb", {"a", "b"}},
        {"a\rb", {"a", "b"}},
        {"a\n\nb\n", {"a", "", "b"}},
        {"\n", {""}},
    };
    for (const auto& [text, lines] : cases) EXPECT_EQ(Utility::Text::SplitToLines(text), lines) << text;
}

TEST(Text, NamesFieldsAndTypesReadably) {
    // The prefix m_ goes, and a run of capitals stays together up to the one that begins the next
    // word.
    EXPECT_EQ(Utility::Text::FieldNameForDisplay("m_MaxHPValue"), "Max HP Value");
    EXPECT_EQ(Utility::Text::FieldNameForDisplay("HPBar"), "HP Bar");
    EXPECT_EQ(Utility::Text::GetFullName<Engine::Component>(), "Engine.Component");
    EXPECT_EQ(Utility::Text::GetFullName<Engine::Component>("Pool"), "Engine.Component.Pool");
}

TEST(Random, PicksByWeight) {
    std::vector<int> items{0, 1, 2};
    const auto picked = [&](std::vector<int> weights) {
        std::vector<int> counts(3);
        for (int i = 0; i < 1000; ++i)
            ++counts[Utility::Random::GetRandom(items, [&](int item) { return weights[item]; })];
        return counts;
    };
    EXPECT_EQ(picked({0, 4, 0}), (std::vector<int>{0, 1000, 0}));
    // With no weight at all the last item is taken.
    EXPECT_EQ(picked({0, 0, 0}), (std::vector<int>{0, 0, 1000}));
    const auto counts = picked({5, 3, 2});
    // The share is 5 of 10, so about 500 with a standard deviation near 16; a tolerance of 80 is
    // five times that.
    EXPECT_NEAR(counts[0], 500, 80);
    EXPECT_NEAR(counts[2], 200, 80);
}

TEST(Random, KeepsItsBounds) {
    std::vector<int> shuffled(10);
    std::iota(shuffled.begin(), shuffled.end(), 0);
    Utility::Random::RealRandomList(shuffled);
    std::vector<bool> seen(3);
    const std::vector<int> empty;
    for (int i = 0; i < 1000; ++i) {
        // Whole numbers are per cent and fractions are parts of one, so the type of the argument
        // decides what is meant.
        EXPECT_TRUE(Utility::Random::Probability(100) && !Utility::Random::Probability(0));
        EXPECT_TRUE(Utility::Random::Probability(1.0) && !Utility::Random::Probability(0.0));
        EXPECT_EQ(Utility::Random::GetRandomInclusive(3, 3), 3);
        // The bounds may come in either order; the lower one belongs to the range and the upper
        // one doesn't, which leaves 2, 3 and 4.
        const int inRange = Utility::Random::GetRandomInRange(5, 2);
        // It has to be an ASSERT, because a value out of range would index past the end of seen.
        ASSERT_TRUE(Extension::IsInRange(Engine::Int2{2, 4}, inRange));
        seen[inRange - 2] = true;
    }
    EXPECT_EQ(seen, std::vector<bool>(3, true));
    // Unlike GetRandomInRange, this one refuses reversed bounds.
    EXPECT_THROW(Utility::Random::GetRandom(5, 2), std::out_of_range);
    EXPECT_THROW(Utility::Random::GetRandom(empty), std::out_of_range);
    // Ten items stay in order by chance once in 3,628,800 shuffles.
    EXPECT_FALSE(std::is_sorted(shuffled.begin(), shuffled.end()));
    std::sort(shuffled.begin(), shuffled.end());
    EXPECT_EQ(shuffled.front() + 9, shuffled.back());
}

TEST(Random, DrawsWhatLooksTheSameTwice) {
    using namespace Utility::Random;
    std::vector<int> first, again;
    for (int i = 0; i < 100; ++i) first.push_back(GetSequenceValue(i));
    // The sequence repeats after 100 indices, so 100 to 199 give the values of 0 to 99 until
    // RandomSequence draws a new one.
    for (int i = 100; i < 200; ++i) again.push_back(GetSequenceValue(i));
    EXPECT_EQ(first, again);
    RandomSequence();
    for (int i = 0; i < 100; ++i) again[i] = GetSequenceValue(i);
    EXPECT_NE(first, again);

    // This bound doesn't fit into 32 bits, so a draw cut to an int could not come near half of it.
    constexpr int64_t large = int64_t{1} << 40;
    std::set<Engine::FillOrigin> edges, corners;
    std::array<uint8_t, 64> bytes{};
    GetRandomBytes(bytes);
    // 64 random bytes hold about 57 different values on average, so 30 leaves much room.
    EXPECT_GT(std::set(bytes.begin(), bytes.end()).size(), 30u);
    int64_t largest = 0;
    for (int i = 0; i < 200; ++i) {
        largest = std::max(largest, GetRandom(large));
        EXPECT_EQ(GetRandomInclusive(large, large), large);
        edges.insert(GetRandomFillOrigin(Engine::FillMethod::Vertical));
        corners.insert(GetRandomFillOrigin(Engine::FillMethod::Radial90));
    }
    EXPECT_TRUE(largest < large && largest > large / 2);
    EXPECT_EQ(edges, (std::set{Engine::FillOrigin::Bottom, Engine::FillOrigin::Top}));
    EXPECT_EQ(corners.size(), 4u);

    Engine::Random battle;
    int ints = 0, floats = 0;
    for (int i = 0; i < 1000; ++i) {
        ints += EcsExtension::IntProbability(battle, 25);
        floats += EcsExtension::FloatProbability(battle, 0.25);
    }
    // 25 per cent and 0.25 are the same chance, about 250 hits in 1000, give or take 14.
    EXPECT_NEAR(ints, 250, 60);
    EXPECT_NEAR(floats, 250, 60);
}

TEST(Math, OrdersAndLimits) {
    int numbers[] = {3, -1, 2, 2, 7};
    EXPECT_TRUE(std::ranges::is_sorted(Utility::Math::BubbleSort(numbers)));
    // The array itself is sorted, not a copy of it.
    EXPECT_EQ(numbers[4], 7);
    for (const auto& [value, limited] : {std::pair(-5, 1), std::pair(3, 3), std::pair(9, 4)})
        EXPECT_EQ(Utility::Math::MinMaxControl(value, 1, 4), limited);
    EXPECT_EQ(Utility::Math::MinMaxControl(0.5f, 1.0f, 4.0f), 1);
}

TEST(Extension, CountsAndPicks) {
    std::map<std::string, int> counts;
    Extension::Append(counts, "kills", 3);
    Extension::Append(counts, "kills", 2);
    EXPECT_EQ(counts, (std::map<std::string, int>{{"kills", 5}}));
    const std::vector<int> three{1, 2, 3};
    // The number is wrapped to the length of the list: 7 % 3 is 1, and index 1 holds 2.
    EXPECT_EQ(Extension::GetRandom(three, 7), 2);
    EXPECT_EQ(Extension::Random(Engine::Int2{10, 20}, 50), 15);
    // The second argument is per cent of the way: 99% of 10 is 9.9, cut to 9, so the upper bound
    // isn't reached.
    EXPECT_EQ(Extension::Random(Engine::Int2{10, 20}, 99), 19);

    Engine::TestScene scene;
    Engine::Object& object = scene.Top.AddChild("Panel");
    auto& image = EngineExtension::GetOrAddComponent<Engine::Image>(object);
    EXPECT_EQ(&EngineExtension::GetOrAddComponent<Engine::Image>(object), &image);
    Extension::IphoneXAdapt(*object.Rectangle, 80);
    EXPECT_EQ(object.Rectangle->AnchoredPosition, (Engine::Float2{80, 0}));
    // The image is second on purpose: components of another type are skipped and don't end the
    // search, as the name might suggest.
    const std::vector<Engine::Component*> components{object.Rectangle, &image, object.Rectangle};
    int images = 0;
    for (const Engine::Image* found : Extension::TakeWhileType<Engine::Image>(components)) images += found == &image;
    EXPECT_EQ(images, 1);
}

TEST(Extension, YesterdayIsAnyEarlierDay) {
    const auto day = [](const char* text) { return *DateTime::Parse(text); };
    EXPECT_TRUE(Extension::IsYesterday(day("2024-01-01"), day("2023-12-31")));
    EXPECT_TRUE(Extension::IsYesterday(day("2024-03-05"), day("2024-03-01")));
    // Calendar days are compared, not spans of 24 hours, so a later hour of the same day doesn't
    // count.
    EXPECT_FALSE(Extension::IsYesterday(day("2024-03-05"), *DateTime::From(2024, 3, 5, 23, 59)));
    EXPECT_FALSE(Extension::IsYesterday(day("2024-03-05"), day("2024-03-06")));
    EXPECT_EQ(Extension::DateTimeParseYYYY_MM_DD("2024-02-29"), day("2024-02-29"));
    for (const char* wrong : {"2023-02-29", "2024-2-29", ""})
        EXPECT_THROW(Extension::DateTimeParseYYYY_MM_DD(wrong), std::invalid_argument) << wrong;
}

TEST(Extension, WritesColoursForMarkup) {
    // 0.5 × 255 is 127.5, rounded to 128, which is 80 in hex; alpha is left out.
    EXPECT_EQ(Extension::ToHex({1, 0.5f, 0, 1}), "#ff8000");
    // Channels are limited to 0 to 1 first: 0.02 × 255 gives 05, -1 gives 00 and 9 gives ff.
    EXPECT_EQ(Extension::ToHex({0.02f, -1, 9, 0}), "#0500ff");
}

TEST(Coroutine, RoutinesStopByTheirKey) {
    using Utility::Coroutine;
    std::string ran;
    const auto say = [&](const char* word) { return [&ran, word] { ran += word; }; };
    Coroutine::Run(Coroutine::DelayFrameMethod(0, say("now ")));
    Coroutine::Run(Coroutine::DelaySecondMethod(0, say("too ")));
    EXPECT_EQ(ran, "now too ");
    Coroutine::Run(Coroutine::DelayFrameMethod(2, say("unheard ")));
    Coroutine::Run("Rain", Coroutine::DelayFrameMethod(2, say("rain ")));
    // With 0.0f it isn't heard at once, as it was with a plain 0 above, but when frames run, and
    // still before the one that waits two.
    Coroutine::Run("Rain", Coroutine::DelaySecondMethod(0.0f, say("drop ")));
    Coroutine::Run("Wind", Coroutine::DelayFrameMethod(2, say("unheard ")));
    EXPECT_EQ(ran, "now too ");
    // Without a key this stops just the routines started without one, so Rain goes on.
    Coroutine::StopAll();
    Coroutine::StopAll("Wind");
    Coroutine::StopAll("never used");
    Engine::RunFrames(3);
    EXPECT_EQ(ran, "now too drop rain ");
    Coroutine::Run("Rain", Coroutine::DelayFrameMethod(2, say("unheard ")));
    // This one stops routines with a key too.
    Coroutine::StopAllCo();
    Engine::RunFrames(3);
    EXPECT_EQ(ran, "now too drop rain ");
    // The runner outlives a test, so it is destroyed here, and the end of the frame carries that
    // out.
    Coroutine::Instance().Owner().Destroy();
    Engine::SceneLoop::EndOfFrame();
}

TEST(Vector2Int, NeverTraps) {
    using Utility::Vector2Int;
    constexpr int least = std::numeric_limits<int>::min();
    EXPECT_EQ(Vector2Int(7, -7) / 2, Vector2Int(3, -3));
    // Division by zero gives zero instead of a trap.
    EXPECT_EQ(Vector2Int(7, -7) / 0, Vector2Int(0, 0));
    // The true quotient, 2147483648, is one more than an int can hold, so it wraps round to the
    // least value.
    EXPECT_EQ(Vector2Int(least, 4) / -1, Vector2Int(least, -4));
    EXPECT_EQ(-Vector2Int(least, 4), Vector2Int(least, -4));
    // 65536 squared is 2 to the 32nd, which wraps to 0 in an int and leaves 3 × 3.
    EXPECT_EQ(Vector2Int(65536, 3).sqrMagnitude(), 9);
    // The length must not be taken from such a wrapped square: the sum here is 250,000,000,000.
    EXPECT_EQ(Vector2Int(300000, 400000).magnitude(), 500000);
    EXPECT_EQ(Vector2Int(1, -2).ToString(), "(1, -2)");
}

TEST(Color, ConvertsToHueAndBack) {
    using Utility::Color;
    // Hue is a part of the full circle. For the last colour the channels span 0.4 - 0.2 = 0.2, so
    // the hue is (2 + (0.3 - 0.2) / 0.2) / 6 = 5/12, the saturation 0.2 / 0.4 and the value 0.4.
    const struct {
        Color Rgb;
        float H, S, V;
    } cases[] = {{Color::red, 0, 1, 1},
                 {Color::blue, 2 / 3.0f, 1, 1},
                 {Color::green, 1 / 3.0f, 1, 1},
                 {Color::magenta, 5 / 6.0f, 1, 1},
                 {Color::gray, 0, 0, 0.5f},
                 {Color::black, 0, 0, 0},
                 {{0.2f, 0.4f, 0.3f}, 5 / 12.0f, 0.5f, 0.4f}};
    for (const auto& [rgb, h, s, v] : cases) {
        float H, S, V;
        Color::RGBToHSV(rgb, H, S, V);
        EXPECT_NEAR(H, h, 1e-6) << rgb.ToString();
        EXPECT_NEAR(S, s, 1e-6) << rgb.ToString();
        EXPECT_NEAR(V, v, 1e-6) << rgb.ToString();
        EXPECT_EQ(Color::HSVToRGB(H, S, V), rgb) << Color::HSVToRGB(H, S, V).ToString();
        EXPECT_EQ(rgb.linear().gamma(), rgb);
    }
    EXPECT_EQ(Color::yellow.ToString(), "RGBA(1.000, 0.922, 0.016, 1.000)");
    // NaN equals itself here, unlike with the operator == for floats.
    EXPECT_TRUE(Color(NAN, 0, 1).Equals({NAN, 0, 1}) && !Color(NAN, 0, 1).Equals({0, 0, 1}));
    EXPECT_THROW(Color::red[4], std::out_of_range);
}
