/*
 * Turns a styled text into textured quads. Collect cuts the text into words, shapes them and lists
 * their glyphs with the places to break; Break gathers these greedily into lines. FitScale and
 * Balance call Break repeatedly with other widths, and each call overwrites the same Lines. Place
 * then gives each glyph a pen position, and Setter rounds it to pixels and fetches the picture
 * from the GlyphAtlas. Up to Place, glyphs and lines are measured before best fit; its scale is
 * applied afterwards.
 */
#include "engine/draw/Font.h"

#include "engine/core/Utf8.h"
#include "engine/draw/FontFamily.h"
#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/TextMarkup.h"

namespace Engine {
namespace {

constexpr float LineHeight = 1.25f; // in font sizes
constexpr float LargestGlyph = 256; // pixels; larger letters are stretched
constexpr float ShiftedBelow = 40;  // pixels; smaller letters stand at quarters of a pixel

// Size, Advance and Offset are in the units of the style, before best fit. Face stays null for a
// newline.
struct Glyph {
    const FontFace* Face;
    uint32_t Index;
    float Size, Advance;
    Float2 Offset;
    Engine::Color Color;
    int Letter;
    bool Slanted, IsSpace, IsNewline, MayBreak, BeginsPhrase; // the last two before it
};

// The glyphs from First up to but not including End. Width leaves out spaces at the end; Size is
// that of the largest glyph and sets the height.
struct Line {
    size_t First, End;
    float Width, Size;
};

bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == U'\u3000'; }

// Chinese and Japanese break between any two characters; Korean, like Latin, between words.
bool IsIdeograph(char32_t c) {
    // 0x3130 to 0x318F is left out because Korean letters stand there.
    return (c >= 0x2E80 && c < 0xA4D0 && !(c >= 0x3130 && c < 0x3190)) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}
bool IsOneOf(char32_t c, std::u32string_view set) { return set.find(c) != set.npos; }
bool NeverBegins(char32_t c) { return IsOneOf(c, U"、。，．・：；？！）〕］｝〉》」』】”’…—～ー々,.:;?!)]}%"); }
bool NeverEnds(char32_t c) { return IsOneOf(c, U"（〔［｛〈《「『【“‘([{"); }
// "90分钟" and "3只" stay whole.
bool IsNumberWithUnit(char32_t left, char32_t right) {
    const bool isTime = (left == U'分' && right == U'钟') || (left == U'小' && right == U'时');
    return isTime || (left >= '0' && left <= '9' && IsIdeograph(right));
}

bool MayBreakBetween(char32_t left, char32_t right) {
    // Zero stands for the start of the text. Refusing a break before a space keeps the space on
    // the line that ends, so the next line begins with a letter.
    if (left == 0 || IsSpace(right)) return false;
    if (IsSpace(left)) return true;
    return (IsIdeograph(left) || IsIdeograph(right)) && !NeverEnds(left) && !NeverBegins(right) &&
           !IsNumberWithUnit(left, right);
}

// The longest piece that holds no place to break.
std::string_view TakeWord(std::string_view& rest, char32_t& first, char32_t& last) {
    const std::string_view from = rest;
    first = last = TakeCharacter(rest);
    // A newline or a space is a word by itself. In the loop next runs one character ahead of rest,
    // which catches up when that character belongs to the word: "ab 中文" gives "ab", " ", "中" and
    // "文".
    if (first != '\n' && !IsSpace(first))
        for (std::string_view next = rest; !next.empty(); rest = next) {
            const char32_t c = TakeCharacter(next);
            if (c == '\n' || IsSpace(c) || IsIdeograph(c) || IsIdeograph(last)) break;
            last = c;
        }
    return from.substr(0, from.size() - rest.size());
}

struct Collected {
    std::vector<Glyph> Glyphs;
    int Letters = 0;
};

void Collect(std::string_view text, const TextStyle& style, Collected& out) {
    static std::vector<TextSpan> spans; // kept for its memory
    spans.clear();
    const TextSpan look{text, style.Size, style.Style == FontStyle::Bold || style.Style == FontStyle::BoldAndItalic,
                        style.Style == FontStyle::Italic || style.Style == FontStyle::BoldAndItalic, style.Color};
    if (style.RichText)
        ParseMarkup(text, look, spans);
    else
        spans.push_back(look);

    FontFamily& family = FontFamily::Get(style.Font);
    char32_t before = 0, first = 0, last = 0;
    for (const TextSpan& span : spans) {
        // The last character is carried over from span to span, so that a change of colour in the
        // middle of a word opens no place to break.
        for (std::string_view rest = span.Text; !rest.empty(); before = last) {
            const std::string_view word = TakeWord(rest, first, last);
            if (first == '\r') continue;
            Glyph glyph{.Size = span.Size, .Color = span.Color, .Slanted = span.Slanted};
            glyph.IsNewline = first == '\n';
            glyph.IsSpace = IsSpace(first);
            glyph.MayBreak = MayBreakBetween(before, first);
            // A phrase begins after a space or after closing punctuation such as a comma, where
            // that is a place to break at all.
            glyph.BeginsPhrase = glyph.MayBreak && (IsSpace(before) || NeverBegins(before));
            glyph.Letter = out.Letters;
            if (glyph.IsNewline) {
                out.Glyphs.push_back(glyph);
                continue;
            }
            uint32_t byte = 0;
            for (const FontFamily::Glyph& shaped : family.Shape(first == '\t' ? "    " : word, span.Bold)) {
                // One glyph may stand for several letters. If "ffi" became a single glyph, the
                // next one starts at byte 3 and its Letter is 3 higher. The size check keeps the
                // four spaces of a tab, which is one byte, at one letter.
                for (; byte < shaped.Byte; ++byte) // continuation bytes begin no letter
                    if (byte + 1 < word.size() && (word[byte + 1] & 0xC0) != 0x80) ++glyph.Letter;
                glyph.Face = shaped.Face;
                glyph.Index = shaped.Index;
                glyph.Advance = shaped.Advance * span.Size;
                glyph.Offset = shaped.Offset * span.Size;
                out.Glyphs.push_back(glyph);
                // Shaped glyphs after the first belong to the same word, so no line may break
                // before them.
                glyph.MayBreak = glyph.BeginsPhrase = false;
            }
            // Counts the bytes that begin a character: "中" has three bytes and adds 1. Spaces
            // count, newlines don't.
            for (const char c : word) out.Letters += (c & 0xC0) != 0x80;
        }
    }
}

struct Lines {
    std::vector<Line> All;
    float Width = 0, Height = 0;
    bool CutsWords = false;
};

// Works in unscaled units. The line being filled starts at first, and place is the latest glyph in
// it at which it may break; equal to first, it means that there is none. The last parameter
// selects which flag counts as a place.
void Break(const std::vector<Glyph>& glyphs, const TextStyle& style, float width, Lines& out,
           bool Glyph::*mayBreak = &Glyph::MayBreak) {
    out.All.clear();
    out.Width = out.Height = 0;
    out.CutsWords = false;
    const auto finish = [&](size_t first, size_t end, size_t next) {
        // An empty line has no glyph to take its height from, so it gets the size of the style.
        Line line{first, end, 0, end > first ? 0 : style.Size};
        float x = 0;
        for (size_t i = first; i < end; ++i) {
            x += glyphs[i].Advance;
            if (!glyphs[i].IsSpace) line.Width = x; // spaces hang over the edge
            line.Size = std::max(line.Size, glyphs[i].Size);
        }
        out.Width = std::max(out.Width, line.Width);
        // The first line takes its plain height and the later ones are multiplied by LineSpacing:
        // two lines of size 36 at spacing 1.5 take 45 + 67.5. Place has to step down by the same
        // amounts.
        out.Height += LineHeight * line.Size * (out.All.empty() ? 1 : style.LineSpacing);
        out.All.push_back(line);
        return next;
    };

    size_t first = 0, place = 0;
    float x = 0;
    for (size_t i = 0; i < glyphs.size(); ++i) {
        const Glyph& glyph = glyphs[i];
        if (glyph.IsNewline) {
            first = place = finish(first, i, i + 1);
            x = 0;
            continue;
        }
        if (glyph.*mayBreak) place = i;
        x += glyph.Advance;
        // A line accepts its first glyph however wide it is; without that, a box narrower than one
        // letter would keep the loop from moving on.
        if (x <= width || glyph.IsSpace || i == first) continue;
        const bool cut = place == first;
        out.CutsWords |= cut;
        first = place = finish(first, cut ? i : place, cut ? i : place);
        // Goes back to the start of the new line, because the glyphs moved there have to be
        // measured again from x 0.
        i = first - 1;
        x = 0;
    }
    // Also runs for an empty text, which thus has one line.
    finish(first, glyphs.size(), 0);
}

// Lines of about one length instead of a last one with a single word. Nothing shows where Chinese words end, so that
// its lines end with phrases where that takes no more of them.
void Balance(const std::vector<Glyph>& glyphs, const TextStyle& style, float width, Lines& lines) {
    constexpr size_t longest = 4; // nobody sees it in more
    const size_t count = lines.All.size();
    if (count < 2 || count > longest || lines.CutsWords || std::isinf(width)) return;
    bool Glyph::*place = &Glyph::BeginsPhrase;
    Break(glyphs, style, width, lines, place);
    // Phrases are given up for all lines if they need another line or cut a word.
    if (lines.All.size() != count || lines.CutsWords) place = &Glyph::MayBreak;
    // Halves the range, with high as a width known to give the same number of lines. For size 36
    // and width 400 it starts at 200 to 400 and stops after five steps, when the range is 6.25,
    // under 36 / 4.
    float low = width / 2, high = width;
    while (high - low > style.Size / 4) {
        const float middle = (low + high) / 2;
        Break(glyphs, style, middle, lines, place);
        (lines.All.size() == count && !lines.CutsWords ? high : low) = middle;
    }
    // The last width tried may have been one that failed, so the lines are made once more from the
    // good one.
    Break(glyphs, style, high, lines, place);
}

// The largest size, in whole units, at which the text fits without cutting words.
float FitScale(const std::vector<Glyph>& glyphs, const TextStyle& style, Float2 box, Lines& lines) {
    const auto fits = [&](float size) {
        const float scale = size / style.Size;
        // The glyphs keep their size and the box is scaled the other way: trying size 18 for a
        // style of 36 breaks a box of 300 at 600.
        Break(glyphs, style, style.Wrap ? box.X / scale : INFINITY, lines);
        return !lines.CutsWords && lines.Width * scale <= box.X + 0.01f && lines.Height * scale <= box.Y + 0.01f;
    };
    if (fits(style.Size)) return 1;
    // MinSize is the floor and is used even if the text doesn't fit there. From 28 to 36 it tries
    // 32; if that fits, 34; if that doesn't, 33; if that fails too, the answer is 32.
    float low = std::min(style.MinSize, style.Size), high = style.Size;
    while (high - low > 1) {
        const float middle = std::floor((low + high) / 2);
        (fits(middle) ? low : high) = middle;
    }
    return low / style.Size;
}

// Glyphs stand on whole pixels, so that they are as sharp as they were drawn.
class Setter {
public:
    Setter(TextLayout& layout, float pixelsPerUnit, float scale)
        : m_Layout(layout), m_PixelsPerUnit(pixelsPerUnit), m_Scale(scale) {}

    void Add(const Glyph& glyph, Float2 pen, float outline, Color color, Float2 shift) {
        const float wanted = glyph.Size * m_Scale * m_PixelsPerUnit;
        // Rounded to quarters of a pixel, so that nearly equal sizes ask the atlas for the same
        // look. A letter of 512 pixels is drawn at 256 and stretched by 2.
        const float size = std::clamp(std::round(wanted * 4) / 4, 1.0f, LargestGlyph);
        const float stretch = wanted > LargestGlyph ? wanted / LargestGlyph : 1;
        const Float2 at = (pen + glyph.Offset * m_Scale + shift) * m_PixelsPerUnit;
        const float steps = size < ShiftedBelow ? 4 : 1;
        // A small letter at 10.3 goes to 10.25: the quad stands at pixel 10 and the picture is
        // drawn with a shift of 0.25. A large one goes to 10 with no shift.
        const float x = std::round(at.X * steps) / steps, whole = std::floor(x);
        // The outline is divided by the stretch because the quad will enlarge it together with the
        // letter.
        const GlyphStyle look{size, std::round(outline * m_PixelsPerUnit / stretch * 8) / 8, x - whole, glyph.Slanted};
        const GlyphAtlas::Entry entry = GlyphAtlas::Instance().Find(*glyph.Face, glyph.Index, look);
        if (entry.Size == Int2{}) return;
        const float unit = stretch / m_PixelsPerUnit;
        m_Layout.Quads.push_back({{whole / m_PixelsPerUnit + static_cast<float>(entry.Offset.X) * unit,
                                   std::round(at.Y) / m_PixelsPerUnit + static_cast<float>(entry.Offset.Y) * unit,
                                   static_cast<float>(entry.Size.X) * unit, static_cast<float>(entry.Size.Y) * unit},
                                  entry.Uv,
                                  color,
                                  glyph.Letter});
    }

private:
    TextLayout& m_Layout;
    float m_PixelsPerUnit, m_Scale;
};

Color Fade(Color color, float alpha) { return {color.X, color.Y, color.Z, color.W * alpha}; }

void Place(const std::vector<Glyph>& glyphs, const Lines& lines, const TextStyle& style, Float2 box, float scale,
           float pixelsPerUnit, TextLayout& layout) {
    static std::vector<Float2> pens;
    pens.assign(glyphs.size(), {});
    // Relies on the order of TextAlign, three columns to a row: BottomLeft is 6, so column 0 and
    // row 2.
    const int column = static_cast<int>(style.Align) % 3, row = static_cast<int>(style.Align) / 3;
    const float middle = FontFamily::Get(style.Font).CapitalHeight() / 2; // of the line, above its foot
    float top = box.Y - (box.Y - lines.Height * scale) * static_cast<float>(row) / 2;
    for (const Line& line : lines.All) {
        const float height = LineHeight * line.Size * scale;
        if (&line != &lines.All.front()) top -= height * (style.LineSpacing - 1);
        float x = (box.X - line.Width * scale) * static_cast<float>(column) / 2;
        // Puts the middle of the capital letters, not of the whole font, at the middle of the
        // line.
        const float y = top - height / 2 - middle * line.Size * scale;
        for (size_t i = line.First; i < line.End; ++i) {
            pens[i] = {x, y};
            x += glyphs[i].Advance * scale;
        }
        top -= height;
    }

    Setter setter(layout, pixelsPerUnit, scale);
    const auto all = [&](float outline, const Color* color, Float2 shift) {
        for (size_t i = 0; i < glyphs.size(); ++i) {
            const Glyph& glyph = glyphs[i];
            if (glyph.IsSpace || !glyph.Face) continue;
            // Shadow and outline take on the opacity of their letter, so that a half transparent
            // letter has a half transparent shadow.
            setter.Add(glyph, pens[i], outline, color ? Fade(*color, glyph.Color.W) : glyph.Color, shift);
        }
    };
    const float outline = style.OutlineColor.W > 0 ? style.OutlineWidth : 0;
    // The order is that of drawing: shadows for the whole text come first, so that no shadow falls
    // on a neighbouring letter.
    if (style.ShadowColor.W > 0) all(outline, &style.ShadowColor, style.ShadowOffset);
    if (outline > 0) all(outline, &style.OutlineColor, {});
    all(0, nullptr, {});
}

} // namespace

// The glyphs, lines, spans and pens live in static storage, so calls must not overlap, neither
// from two threads nor nested.
TextLayout LayoutText(std::string_view text, const TextStyle& style, Float2 box, float pixelsPerUnit) {
    static Collected collected;
    static Lines lines;
    collected.Glyphs.clear();
    collected.Letters = 0;
    Collect(text, style, collected);

    // The small slack keeps rounding from breaking a text that fits exactly. A box without width
    // doesn't wrap.
    const float width = style.Wrap && box.X > 0 ? box.X + 0.01f : INFINITY;
    const float scale = style.BestFit ? FitScale(collected.Glyphs, style, box, lines) : 1;
    // Needed after FitScale too, which leaves the lines of the last size it tried, not of the one
    // it chose.
    Break(collected.Glyphs, style, width / scale, lines);
    Balance(collected.Glyphs, style, width / scale, lines);

    TextLayout layout;
    layout.Size = Float2{lines.Width, lines.Height} * scale;
    layout.FontSize = style.Size * scale;
    layout.Lines = static_cast<int>(lines.All.size());
    layout.Letters = collected.Letters;
    layout.IsWhole =
        std::ranges::all_of(collected.Glyphs, [](const Glyph& glyph) { return glyph.Face || glyph.IsNewline; });
    for (int attempt = 0; attempt < 2 && layout.Glyphs != GlyphAtlas::Instance().Texture(); ++attempt) {
        // A second time when the texture was full and a new one was begun half way.
        layout.Glyphs = GlyphAtlas::Instance().Texture();
        // Quads of the first pass may refer to the texture that was replaced, so all are made
        // again.
        layout.Quads.clear();
        Place(collected.Glyphs, lines, style, box, scale, std::max(pixelsPerUnit, 0.001f), layout);
    }
    return layout;
}

} // namespace Engine
