/*
 * Lays out short texts and checks the lines, sizes and quads that come back, without drawing them.
 * Quads hold visible letters only, in the order of the text and with outlines first, and Y grows
 * upwards, so a lower line has a smaller Y. Many numbers rest on a font size of 40, where an
 * ideograph is about 40 wide; the margins leave room for the shapes of single glyphs.
 */
#include "engine/draw/Font.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TextLayout Layout(std::string_view text, TextStyle style = {}, Float2 box = {300, 400}) {
    return LayoutText(text, style, box, 1);
}

TEST(Text, BreaksWhereItsScriptAllows) {
    // A width of 85 holds two ideographs but not three, so "大脑大脑" breaks in the middle.
    const TextStyle style{.Size = 40};
    struct {
        const char* Text;
        float Width;
        int Lines;
        const char* Why;
    } const cases[] = {
        {"aaaa bbbb", 100, 2, "between words"},
        {"aaaa bbbb", 0, 1, "a box without width doesn't wrap"},
        {"aaaa\u00A0b", 110, 2, "a word too long for its line is cut"},
        {"大脑大脑", 85, 2, "between any two ideographs"},
        {"大脑。", 85, 2, "but a full stop begins no line"},
        {"좀비 무리", 85, 2, "Korean between words"},
        {"a\n\nb", 100, 3, "empty lines count"},
        {"", 100, 1, "no text takes a line"},
    };
    for (const auto& c : cases) EXPECT_EQ(Layout(c.Text, style, {c.Width, 100}).Lines, c.Lines) << c.Why;

    // "脑" comes down with the full stop instead of leaving it alone.
    const TextLayout stop = Layout("大脑。", {.Size = 40, .Align = TextAlign::TopLeft}, {85, 100});
    EXPECT_LT(stop.Quads[1].Place.Y, stop.Quads[0].Place.Y - 30);
}

TEST(Text, KeepsNumbersAndPhrasesOfChineseWhole) {
    const struct {
        const char* Text;
        float Width;
        // Counted from 0. In the first text the number goes down together with its unit, so the
        // line begins at the 9. In the second, 200 would hold about five signs, but the line ends
        // after the comma, which is the third.
        size_t BeginsLine; // this letter
    } cases[] = {{"用了90分钟", 150, 2}, {"大脑，大脑大脑", 200, 3}};
    for (const auto& [text, width, letter] : cases) {
        const TextLayout layout = Layout(text, {.Size = 40, .Align = TextAlign::TopLeft}, {width, 100});
        EXPECT_EQ(layout.Lines, 2) << text;
        EXPECT_GT(layout.Quads[letter - 1].Place.Y, layout.Quads[letter].Place.Y + 30) << text;
        // Glyphs of one line differ a little in height, so 15 still counts as the same line, while
        // 30 above means another.
        EXPECT_NEAR(layout.Quads[letter].Place.Y, layout.Quads.back().Place.Y, 15) << text;
    }
}

TEST(Text, LeavesNoWordAloneOnItsLastLine) {
    const TextStyle style{.Size = 40, .Align = TextAlign::TopLeft};
    // A width of 0 turns wrapping off and gives the length of the whole text.
    const TextLayout whole = Layout("one two three four five", style, {0, 400});
    // Only the last word is too much for this box. Filling the first line would leave "five" alone
    // below, so the words have to be shared out, which makes both lines much shorter than the box.
    const TextLayout broken = Layout("one two three four five", style, {whole.Size.X - 10, 400});
    EXPECT_EQ(broken.Lines, 2);
    EXPECT_LT(broken.Size.X, whole.Size.X * 0.7f);
    EXPECT_EQ(Layout("one two three four five", style, {broken.Size.X, 400}).Lines, 2) << "a box made to measure";
}

TEST(Text, TagsChangeTheLookAndUnknownOnesAreShown) {
    const TextLayout plain = Layout("ab"), tagged = Layout("<color=#FF000080>a</color><b>b</b>");
    ASSERT_EQ(tagged.Quads.size(), 2u);
    EXPECT_EQ(tagged.Quads[0].Color.X, 1);
    EXPECT_EQ(tagged.Quads[0].Color.Y, 0);
    // The last two digits are the alpha: 0x80 / 255 is about 0.5.
    EXPECT_NEAR(tagged.Quads[0].Color.W, 0.5f, 0.01f);
    EXPECT_EQ(tagged.Quads[1].Color, White);
    EXPECT_GT(tagged.Quads[1].Place.Width, plain.Quads[1].Place.Width);
    EXPECT_GT(Layout("<size=72>a</size>").Size.Y, plain.Size.Y * 1.9f);

    // A tag that is unknown, malformed or closes nothing is text like any other. All of these are
    // ASCII, so the number of bytes is the number of letters.
    for (const char* text : {"<who>", "</b>", "<size=big>", "<color=red>", "a < b", "<color=#12345>"})
        EXPECT_EQ(Layout(text).Letters, static_cast<int>(std::string_view(text).size())) << text;
    EXPECT_EQ(Layout("<b>x</b>", {.RichText = false}).Letters, 8);
}

TEST(Text, LettersAreCountedSoThatTextsCanBeTypedOut) {
    const TextLayout layout = Layout("é <b>大</b>x", {.OutlineColor = {0, 0, 0, 1}, .OutlineWidth = 2});
    // The space counts as letter 1 though it has no quad, and tags don't count, so the quads carry
    // 0, 2 and 3.
    EXPECT_EQ(layout.Letters, 4);
    ASSERT_EQ(layout.Quads.size(), 6u); // three outlines below three letters
    const int letters[] = {0, 2, 3, 0, 2, 3};
    for (size_t i = 0; i < 6; ++i) EXPECT_EQ(layout.Quads[i].Letter, letters[i]);
    EXPECT_GT(layout.Quads[0].Place.Width, layout.Quads[3].Place.Width + 2);
}

TEST(Text, BestFitShrinksUntilTheBoxHoldsItAndNoFurtherThanAllowed) {
    TextStyle style{.Size = 60, .BestFit = true, .MinSize = 20};
    const char* text = "a text that is too long for its box";
    const TextLayout fitted = Layout(text, style, {300, 100});
    EXPECT_LT(fitted.FontSize, 60);
    EXPECT_GT(fitted.FontSize, 20);
    EXPECT_LE(fitted.Size.X, 300.1f);
    EXPECT_LE(fitted.Size.Y, 100.1f);
    EXPECT_EQ(Layout("ab", style, {300, 100}).FontSize, 60);
    // Even the smallest size is too large for this box; the text then runs over rather than
    // shrinking below MinSize.
    EXPECT_EQ(Layout(text, style, {60, 20}).FontSize, 20);
    style.Wrap = false;
    // Without wrapping, the size has to shrink until the whole text fits the width on one line.
    EXPECT_EQ(Layout(text, style, {500, 100}).Lines, 1);
    EXPECT_LE(Layout(text, style, {500, 100}).Size.X, 500.1f);
}

TEST(Text, StandsWhereItIsAligned) {
    const Float2 box{400, 300};
    const auto first = [&](TextAlign align) { return Layout("H", {.Size = 40, .Align = align}, box).Quads[0].Place; };
    const Rect middle = first(TextAlign::Center);
    EXPECT_NEAR(middle.Center().X, 200, 1.5f);
    EXPECT_NEAR(middle.Center().Y, 150, 1.5f); // capitals look centred, as on a button
    EXPECT_LT(first(TextAlign::BottomLeft).X, 6);
    EXPECT_LT(first(TextAlign::BottomLeft).Y, 20);
    EXPECT_GT(first(TextAlign::TopRight).Max().X, 390);
    EXPECT_GT(first(TextAlign::TopRight).Max().Y, 285);
}

TEST(Text, LooksTheSameAtEveryWindowSize) {
    const char* text = "The mill has been quiet for thirty days.";
    // Only the scale of the window differs, by a factor of six; the layout itself must not notice.
    const TextLayout small = LayoutText(text, {}, {300, 400}, 0.5f), large = LayoutText(text, {}, {300, 400}, 3);
    EXPECT_EQ(small.Size, large.Size);
    EXPECT_EQ(small.Lines, large.Lines);
    EXPECT_GT(large.Quads[0].Uv.X, small.Quads[0].Uv.X * 4); // but its letters are drawn for the window
}

TEST(Text, ALongPageOfNewLettersNeverMixesTwoTextures) {
    std::string page;
    for (int c = 0; c < 3000; ++c) {
        const int character = 0x4E00 + c;
        // UTF-8 in three bytes: 0x4E00 becomes E4 B8 80. At three bytes each, the cut at 4500
        // below falls between two characters.
        page += {static_cast<char>(0xE0 | character >> 12), static_cast<char>(0x80 | (character >> 6 & 0x3F)),
                 static_cast<char>(0x80 | (character & 0x3F))};
    }
    const TextLayout before = Layout("a"); // keeps its texture while others fill the next
    const TextLayout first = Layout(page.substr(0, 4500)), second = Layout(page.substr(4500));
    EXPECT_NE(before.Glyphs, second.Glyphs);
    // The same letter now comes from the newer texture, while the earlier layout goes on holding
    // the one it was made with.
    EXPECT_EQ(Layout("a").Glyphs, second.Glyphs);
    for (size_t i = 1; i < second.Quads.size(); ++i)
        ASSERT_NE(second.Quads[i].Uv, second.Quads[i - 1].Uv); // each glyph has a place of its own
}

} // namespace
