/*
 * Splits marked-up text into spans of one look each, in a single pass. ParseMarkup hands what
 * stands between angle brackets to Apply, which changes a copy of the look and keeps a stack of
 * open tags, each with the look to return to. The spans are added to those already in the vector
 * and point into the text, which must outlive them.
 */
#include "engine/draw/TextMarkup.h"

#include <charconv>
#include <fast_float/fast_float.h>

namespace Engine {
namespace {

struct OpenTag {
    std::string_view Name;
    TextSpan Before;
};

bool ParseColor(std::string_view text, Color& color) {
    if (text.starts_with('"') && text.ends_with('"') && text.size() > 1) text = text.substr(1, text.size() - 2);
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // Six digits are opaque: C28850 becomes C28850FF.
    if (text.size() == 7) value = value << 8 | 0xFF;
    const auto channel = [&](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
    color = {channel(24), channel(16), channel(8), channel(0)};
    return true;
}

// What stands between '<' and '>'. False when it is no tag that we know.
bool Apply(std::string_view tag, TextSpan& look, std::vector<OpenTag>& open) {
    if (tag.starts_with('/')) {
        // Only the innermost tag can be closed: in <b><i></b> the last one stays text.
        if (open.empty() || open.back().Name != tag.substr(1)) return false;
        look = open.back().Before;
        open.pop_back();
        return true;
    }
    const TextSpan before = look;
    const size_t equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    const std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (tag == "b")
        look.Bold = true;
    else if (tag == "i")
        look.Slanted = true;
    else if (name == "size") {
        float size = 0;
        const auto [end, error] = fast_float::from_chars(value.data(), value.data() + value.size(), size);
        // Written this way round, the comparison turns down NaN too.
        if (error != std::errc() || end != value.data() + value.size() || !(size > 0)) return false;
        look.Size = size;
    } else if (name != "color" || !ParseColor(value, look.Color))
        return false;
    open.push_back({name, before});
    return true;
}

} // namespace

void ParseMarkup(std::string_view text, const TextSpan& look, std::vector<TextSpan>& spans) {
    TextSpan current = look;
    std::vector<OpenTag> open;
    size_t from = 0;
    const auto finish = [&](size_t to) {
        current.Text = text.substr(from, to - from);
        if (!current.Text.empty()) spans.push_back(current);
    };
    // After an unknown tag the search goes on just behind its '<', so "a < b <b>" still finds the
    // <b>.
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const size_t end = text.find('>', at);
        if (end == text.npos) break;
        TextSpan next = current;
        if (!Apply(text.substr(at + 1, end - at - 1), next, open)) continue;
        // The text before the tag must go out before the look changes.
        finish(at);
        current = next;
        from = end + 1;
        at = end;
    }
    finish(text.size());
}

} // namespace Engine
