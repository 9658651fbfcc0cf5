/*
 * Reads named shapes from XML files and writes them out as SVG text with their {values} filled in.
 * The constructor loads the documents and indexes their shapes; Draw starts from one shape,
 * Sprites from the sprite elements. Both go through DrawChildren and DrawElement, which call each
 * other down the tree and enter another shape at each "use". Values are copied on the way down, so
 * what an element sets reaches only what lies inside it. The shapes point into the loaded
 * documents, which therefore live as long as the Shapes object.
 */
#include "workshop/Shapes.h"

#include "workshop/Bake.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <pugixml.hpp>
#include <stdexcept>

namespace Workshop {
namespace {

[[noreturn]] void Fail(const fs::path& file, ptrdiff_t offset, const std::string& what) {
    const std::string text = ReadFile(file);
    const auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, static_cast<ptrdiff_t>(text.size()));
    throw std::runtime_error(file.string() + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " +
                             what);
}

std::string Fill(const fs::path& file, pugi::xml_node node, std::string_view text, const Values& values) {
    std::string filled;
    while (true) {
        const size_t open = text.find('{');
        // Without a further '{', open is npos and this takes all the rest. Filled in values are
        // not searched for braces again.
        filled += text.substr(0, open);
        if (open == text.npos) return filled;
        const size_t close = text.find('}', open);
        if (close == text.npos) Fail(file, node.offset_debug(), "'{' without '}'");
        std::string_view name = text.substr(open + 1, close - open - 1);
        text.remove_prefix(close + 1);

        // A last '-' or '+' is always read as a tone, so no value can have a name that ends in
        // one. The blank keeps back() away from an empty name.
        const char tone = name.empty() ? ' ' : name.back();
        const bool toned = tone == '-' || tone == '+';
        if (toned) name.remove_suffix(1);
        const auto value = values.find(name);
        if (value == values.end()) Fail(file, node.offset_debug(), "no value for {" + std::string(name) + "}");
        filled += toned ? Tint(value->second, tone == '-' ? 0.76f : 1.24f) : value->second;
    }
}

// The attributes of an element become values for what it holds.
void Take(const fs::path& file, pugi::xml_node node, const Values& from, Values& values) {
    // Reads "from" and writes "values", so attributes don't see each other: color="{color+}"
    // lightens the colour from outside, not itself.
    for (const pugi::xml_attribute attribute : node.attributes())
        values[attribute.name()] = Fill(file, node, attribute.value(), from);
}

// Those of a shape only fill in what its user has left out.
void TakeDefaults(const fs::path& file, pugi::xml_node shape, Values& values) {
    // Fills from the same values it adds to, so a default may use what the user gave and the
    // defaults that stand before it.
    for (const pugi::xml_attribute attribute : shape.attributes())
        if (!values.contains(attribute.name())) values[attribute.name()] = Fill(file, shape, attribute.value(), values);
}

} // namespace

Shapes::Shapes(const std::vector<fs::path>& folders) {
    std::vector<fs::path> files;
    for (const fs::path& folder : folders) std::ranges::copy(FilesBelow(folder, ".xml"), std::back_inserter(files));
    for (const fs::path& path : files) {
        // Each File has its own allocation, so the pointers that the shapes keep stay good while
        // m_Files grows.
        File& file = *m_Files.emplace_back(std::make_unique<File>(path, std::make_unique<pugi::xml_document>()));
        const pugi::xml_parse_result result = file.Document->load_file(path.c_str());
        if (!result) Fail(path, result.offset, result.description());
        // Names are shared by all folders, and a second shape of the same name fails instead of
        // replacing the first. Only shapes directly below the root element count.
        for (const pugi::xml_node shape : file.Document->document_element().children("shape"))
            if (!m_Shapes
                     .emplace(shape.attribute("name").value(), Shape{&file, std::make_unique<pugi::xml_node>(shape)})
                     .second)
                Fail(path, shape.offset_debug(),
                     std::string("a second shape named ") + shape.attribute("name").value());
    }
}

// Defined here because the header only declares the pugixml classes, and unique_ptr needs them
// complete to delete them.
Shapes::~Shapes() = default;

std::string Shapes::Draw(std::string_view name, const Values& values) const {
    const auto shape = m_Shapes.find(name);
    if (shape == m_Shapes.end()) throw std::runtime_error("no shape named " + std::string(name));
    std::string svg;
    const auto& [file, node] = shape->second;
    // Unlike Sprites, this adds no "line": a shape that uses {line} needs it from the caller or
    // from a default.
    Values all = values;
    TakeDefaults(file->Path, *node, all);
    DrawChildren(*file, *node, all, svg);
    return svg;
}

std::vector<Shapes::Sprite> Shapes::Sprites() const {
    std::vector<Sprite> sprites;
    for (const auto& file : m_Files)
        CollectSprites(*file, file->Document->document_element(), {{"line", Outline}}, sprites);
    return sprites;
}

void Shapes::CollectSprites(const File& file, pugi::xml_node parent, const Values& values,
                            std::vector<Sprite>& sprites) const {
    // Only "sprite" and "each" matter here; others, such as "shape", are passed over with all they
    // hold.
    for (const pugi::xml_node node : parent.children()) {
        const std::string_view kind = node.name();
        if (kind == "sprite") {
            Sprite sprite;
            Take(file.Path, node, values, sprite.Values);
            sprite.Name = sprite.Values["name"];
            sprite.File = file.Path.stem();
            Values all = values;
            // insert keeps names that are already there. With name="icon/{name}" inside an "each",
            // the sprite is called icon/a, but {name} in its drawing is still a.
            all.insert(sprite.Values.begin(), sprite.Values.end());
            DrawChildren(file, node, all, sprite.Elements);
            sprites.push_back(std::move(sprite));
        } else if (kind == "each") {
            // The first attribute sets the number of rounds, and a list that is shorter fails. An
            // "each" of 2 inside one of 3 makes 6 sprites.
            const size_t count = Words(node.first_attribute().value()).size();
            for (size_t i = 0; i < count; i++) {
                Values all = values;
                for (const pugi::xml_attribute attribute : node.attributes()) {
                    const std::vector<std::string> words = Words(attribute.value());
                    if (i >= words.size()) Fail(file.Path, node.offset_debug(), "lists of different lengths");
                    // Split first and filled afterwards, from the outer values, so a value with
                    // spaces in it still counts as one word.
                    all[attribute.name()] = Fill(file.Path, node, words[i], values);
                }
                CollectSprites(file, node, all, sprites);
            }
        }
    }
}

void Shapes::DrawChildren(const File& file, pugi::xml_node node, const Values& values, std::string& svg) const {
    for (const pugi::xml_node child : node.children())
        if (child.type() == pugi::node_element) DrawElement(file, child, values, svg);
}

void Shapes::DrawElement(const File& file, pugi::xml_node node, const Values& values, std::string& svg) const {
    const auto value = [&](const char* name, const char* otherwise) {
        const pugi::xml_attribute attribute = node.attribute(name);
        return attribute ? Fill(file.Path, node, attribute.value(), values) : otherwise;
    };
    if (std::string_view(node.name()) == "use") {
        const std::string shape = value("shape", "");
        const auto found = m_Shapes.find(shape);
        if (found == m_Shapes.end()) Fail(file.Path, node.offset_debug(), "no shape named " + shape);
        const auto& [from, body] = found->second;
        // The shape sees all values from around the "use", then the attributes of the "use" over
        // them. Its own defaults come last and count only for names that neither has given.
        Values all = values;
        Take(file.Path, node, values, all);
        TakeDefaults(from->Path, *body, all);
        // SVG applies these from right to left. With scale 2, turn 90 and at 10,0 the point 3,0
        // goes to 6,0, then 0,6, then 10,6.
        svg += "<g transform=\"translate(" + value("at", "0,0") + ") rotate(" + value("turn", "0") + ") scale(" +
               value("scale", "1") + ")\">";
        DrawChildren(*from, *body, all, svg);
        svg += "</g>";
        return;
    }
    svg += std::string("<") + node.name();
    for (const pugi::xml_attribute attribute : node.attributes()) {
        const std::string_view name = attribute.name();
        const std::string text = Fill(file.Path, node, attribute.value(), values);
        // A tone becomes fill and stroke attributes of its own, so its element should not bring
        // these too: XML allows each only once.
        if (name != "tone")
            svg.append(" ").append(name).append("=\"").append(text).append("\"");
        else if (text == "shade")
            svg += " fill=\"#0a0c1c\" fill-opacity=\".2\" stroke=\"none\"";
        else if (text == "light")
            svg += " fill=\"#fff\" fill-opacity=\".2\" stroke=\"none\"";
        else
            Fail(file.Path, node.offset_debug(), "no tone named " + text);
    }
    svg += ">";
    DrawChildren(file, node, values, svg);
    svg.append("</").append(node.name()).append(">");
}

std::string Tint(const std::string& color, float brightness) {
    if (color.size() != 7 || color[0] != '#') throw std::runtime_error("'" + color + "' is no colour like #a0b1c2");
    std::string tinted = "#";
    for (int i = 1; i < 7; i += 2) {
        const float part = static_cast<float>(std::strtol(color.substr(i, 2).c_str(), nullptr, 16));
        // Below 1 a part shrinks towards 0, above 1 the distance to 255 shrinks. From 160, 0.76
        // gives 122 and 1.24 gives 183.
        const float result = brightness <= 1 ? part * brightness : part + (255 - part) * (brightness - 1);
        char hex[3];
        // The clamp keeps the number to two digits, which fill "hex" together with the closing
        // zero.
        std::snprintf(hex, sizeof hex, "%02x", std::clamp(static_cast<int>(result + 0.5f), 0, 255));
        tinted += hex;
    }
    return tinted;
}

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words;
    for (size_t at = 0; (at = text.find_first_not_of(" \t\r\n", at)) != text.npos;) {
        // The last word has no space after it; min turns npos into the end of the text.
        const size_t end = std::min(text.find_first_of(" \t\r\n", at), text.size());
        words.emplace_back(text.substr(at, end - at));
        at = end;
    }
    return words;
}

std::vector<float> Numbers(std::string_view text) {
    std::string spaced(text);
    // Commas become spaces first, so "1, 2" gives two numbers with nothing empty between them.
    std::ranges::replace(spaced, ',', ' ');
    std::vector<float> numbers;
    for (const std::string& word : Words(spaced)) {
        char* end = nullptr;
        numbers.push_back(std::strtof(word.c_str(), &end));
        // The whole word has to be used up: "12px" fails instead of counting as 12.
        if (*end) throw std::runtime_error("'" + word + "' is no number");
    }
    return numbers;
}

} // namespace Workshop
