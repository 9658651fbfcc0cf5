/*
 * Turns words into placed glyphs, using the faces that content/fonts.json names. A family is built
 * from its row when its name is first asked for, and lives until the program ends. Shaping cuts a
 * word into runs of characters that share a face, lets that face shape each run and remembers the
 * result by word and weight. A face that is still on its way leaves a glyph without one, and such
 * a word is shaped again at the next request.
 */
#include "engine/draw/FontFamily.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Utf8.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <map>

namespace Engine {
namespace {

constexpr size_t RememberedWords = 20000; // numbers that count up would fill the memory otherwise

const nlohmann::json& Table() {
    static const nlohmann::json table = [] {
        const auto file = Files::FindContent("fonts.json");
        auto read = nlohmann::json::parse(file ? Files::Read(*file).value_or("") : "", nullptr, false);
        // Exceptions are off, so bad text gives a discarded value, which fails this test as a
        // missing file does. The row made here keeps Get("normal") from calling itself for ever.
        if (!read.is_object() || !read.contains("normal")) {
            EngineLog::Error("content/fonts.json is missing or names no font \"normal\"");
            read = {{"normal", {{"regular", ""}}}};
        }
        return read;
    }();
    return table;
}

} // namespace

FontFamily& FontFamily::Get(const std::string& name) {
    // A map never moves its elements, so references handed out stay good while families are added.
    static std::map<std::string, FontFamily> families;
    const auto known = families.find(name);
    if (known != families.end()) return known->second;
    if (!Table().contains(name)) {
        EngineLog::Warning("no font \"" + name + "\" in content/fonts.json, using \"normal\"");
        return Get("normal");
    }
    const nlohmann::json& row = Table()[name];
    const std::string regular = row.value("regular", ""), bold = row.value("bold", "");
    const int index = row.value("index", 0);
    FontFamily& family = families[name];
    if (!regular.empty()) family.m_Faces[0] = std::make_unique<FontFace>(regular, index, false);
    // Without a bold file the regular one is loaded a second time, with thickening on.
    family.m_Faces[1] = std::make_unique<FontFace>(bold.empty() ? regular : bold, index, bold.empty());
    family.m_Fallback = row.value("fallback", "");
    return family;
}

const FontFace* FontFamily::FaceOf(char32_t character, bool bold) {
    const FontFace& own = Face(bold);
    const FontFace* found = own.PartOf(character);
    if (!found || found->Has(character) || m_Fallback.empty()) return found;
    // Passes on the weight really used: a family with only a bold face asks for bold here too. The
    // fallback's own fallback isn't followed, so two families may name each other.
    const FontFace* other = Get(m_Fallback).Face(&own == m_Faces[1].get()).PartOf(character);
    return !other || other->Has(character) ? other : &own;
}

bool FontFamily::CanShow(std::string_view text) {
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        const FontFace* face = FaceOf(character, false);
        // A face on its way counts as able to show the character.
        if (face && !face->Has(character)) return false;
    }
    return true;
}

const std::vector<FontFamily::Glyph>& FontFamily::Shape(std::string_view word, bool bold) {
    auto& words = m_Words[bold];
    const auto known = words.find(word);
    // A glyph without a face makes the remembered word count as unknown.
    if (known != words.end() && std::ranges::all_of(known->second, &Glyph::Face)) return known->second;

    // This destroys what earlier calls returned, so a result must be used before the next call.
    if (words.size() >= RememberedWords) words.clear();
    std::vector<Glyph> glyphs;
    std::vector<FontFace::Glyph> run;
    for (std::string_view rest = word; !rest.empty();) {
        const std::string_view from = rest;
        const FontFace* face = FaceOf(TakeCharacter(rest), bold);
        // The rest moves on only past characters of the same face; the break leaves the first
        // different one for the next run.
        for (std::string_view next = rest; !next.empty(); rest = next)
            if (FaceOf(TakeCharacter(next), bold) != face) break;
        const auto first = static_cast<uint32_t>(from.data() - word.data());
        if (!face) {
            // One empty glyph, a font size wide, holds the place of the whole run.
            glyphs.push_back({{.Index = 0, .Advance = 1, .Offset = {}, .Byte = first}, nullptr});
            continue;
        }
        run.clear();
        face->Shape(from.substr(0, from.size() - rest.size()), run);
        for (FontFace::Glyph& glyph : run) {
            // The face counts from the start of the run: byte 2 of a run that begins at 3 is byte
            // 5 of the word.
            glyph.Byte += first;
            glyphs.push_back({glyph, face});
        }
    }
    return words.insert_or_assign(std::string(word), std::move(glyphs)).first->second;
}

} // namespace Engine
