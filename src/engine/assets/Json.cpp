/*
 * Reads JSON straight into typed values, led by the type descriptions of the reflection. LoadJson
 * picks the type of a table, makes a record and calls ReadJson, which runs a JsonReader over the
 * text. Its Read chooses by kind and calls itself for elements, fields and alternatives, while one
 * position moves forward through the text. Mistakes travel as exceptions with their position, and
 * ReadJson turns them into a message with a line.
 */
#include "engine/assets/Json.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/assets/ValueMarkup.h"
#include "engine/core/Utf8.h"
#include "engine/reflect/Value.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace Engine {
namespace {

// Each counts open brackets against this: the 64th is taken, the 65th fails before the recursion
// goes deeper.
constexpr int Deepest = 64;

// The reading methods begin at m_At and leave it behind what they took. The text is only viewed,
// so it has to outlive the reader.
class JsonReader {
public:
    JsonReader(std::string_view text, JsonOrigin origin) : m_Text(text), m_IsStrict(origin == JsonOrigin::Content) {}

    void ReadAll(const Type& type, void* value) {
        Read(type, value);
        if (Peek()) Fail("there is more text behind the end");
    }

    std::string ReadClass() { // that a record names first; empty when it doesn't
        // Anything unexpected means no class here, not an error. It moves the position, so ReadAll
        // needs a fresh reader afterwards.
        try {
            return Take('{') && ReadKey() == "Class" ? ReadText() : "";
        } catch (const Mistake&) {
            return {};
        }
    }

private:
    // The position serves two ends: the line in the message, and the choice among the failed
    // alternatives of a variant.
    struct Mistake {
        std::size_t At;
        std::string What;
    };
    friend void Engine::ReadJson(const Type&, void*, std::string_view, JsonOrigin);

    [[noreturn]] void Fail(std::string what) const { throw Mistake{m_At, std::move(what)}; }

    std::string Locate(const Mistake& mistake) const {
        const auto end = m_Text.begin() + static_cast<std::ptrdiff_t>(std::min(mistake.At, m_Text.size()));
        return "line " + std::to_string(1 + std::count(m_Text.begin(), end, '\n')) + ": " + mistake.What;
    }

    // The next character that means something; 0 at the end.
    char Peek() {
        // Comments from // to the end of the line count as blank. On a last line without a line
        // break, find gives npos, which the min turns into the end of the text.
        while (m_At < m_Text.size()) {
            if (std::string_view(" \t\r\n").find(m_Text[m_At]) != std::string_view::npos)
                ++m_At;
            else if (m_Text.substr(m_At).starts_with("//"))
                m_At = std::min(m_Text.find('\n', m_At), m_Text.size());
            else
                return m_Text[m_At];
        }
        return 0;
    }
    // Blanks and comments are passed even when the answer is false, so m_At then stands on the
    // character that didn't fit.
    bool Take(char c) {
        if (Peek() != c) return false;
        ++m_At;
        return true;
    }
    void Expect(char c) {
        if (!Take(c)) Fail(std::string("expected ") + c);
    }
    bool TakeNull() {
        Peek();
        if (!m_Text.substr(m_At).starts_with("null")) return false;
        m_At += 4;
        return true;
    }
    // Calls `item` before each element or pair up to the closing bracket.
    template <class Item> void Each(char open, char close, const Item& item) {
        Expect(open);
        // A failure leaves the depth raised, which is why ReadVariant puts it back before another
        // try.
        if (++m_Depth > Deepest) Fail("nested too deeply");
        if (!Take(close)) {
            // A comma demands another item, so in "[1,]" the second call finds no value and fails.
            do item();
            while (Take(','));
            Expect(close);
        }
        --m_Depth;
    }

    // Of the list that starts here, so that its elements can be made at once and stay in place.
    std::size_t CountElements() {
        if (Peek() != '[') return 0;
        // In [1, [2, 3], "a,b"] the count starts at 1 because the list isn't empty. The commas
        // behind 1 and behind the inner list stand at depth 1 and make it 3; those in the inner
        // list and in the text don't count.
        const std::size_t start = m_At++;
        std::size_t count = Peek() != ']';
        for (int depth = 1; depth > 0 && Peek(); ++m_At) {
            const char c = m_Text[m_At];
            // Passes over a text as a whole. A backslash takes the next character with it, so \"
            // doesn't end the text.
            if (c == '"')
                while (++m_At < m_Text.size() && m_Text[m_At] != '"') m_At += m_Text[m_At] == '\\';
            // Kinds of brackets aren't told apart here; the real reading that follows finds a
            // wrong pair.
            depth += c == '[' || c == '{';
            depth -= c == ']' || c == '}';
            count += c == ',' && depth == 1;
        }
        m_At = start;
        return count;
    }

    std::string ReadText() {
        Expect('"');
        std::string text;
        while (m_At < m_Text.size() && m_Text[m_At] != '"') {
            const char c = m_Text[m_At++];
            // A raw line break is refused, so that a forgotten quote doesn't swallow the lines
            // below.
            if (c == '\n') Fail("a text has no end");
            if (c != '\\')
                text += c;
            else
                ReadEscape(text);
        }
        // Also steps over the closing quote.
        if (m_At++ >= m_Text.size()) Fail("a text has no end");
        return text;
    }
    void ReadEscape(std::string& text) {
        // Letter and meaning share an index: t is at 2 in the first, and the tab at 2 in the
        // second. At the end of the text the letter is 0, which isn't found and fails.
        constexpr std::string_view letters = "nrtbf\"\\/", meanings = "\n\r\t\b\f\"\\/";
        const char letter = m_At < m_Text.size() ? m_Text[m_At++] : 0;
        if (letter == 'u') return AppendCharacter(text, ReadCodePoint());
        const auto meaning = letters.find(letter);
        if (meaning == letters.npos) Fail("an unknown escape");
        text += meanings[meaning];
    }
    char32_t ReadCodePoint() {
        const char32_t first = ReadHex();
        if (first < 0xD800 || first >= 0xE000) return first;
        // Characters beyond the first 65536 come in two halves.
        if (first >= 0xDC00 || !m_Text.substr(m_At).starts_with("\\u")) return U'\uFFFD';
        m_At += 2;
        const char32_t second = ReadHex();
        return second >= 0xDC00 && second < 0xE000 ? 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00) : U'\uFFFD';
    }
    char32_t ReadHex() {
        const std::string_view digits = m_Text.substr(m_At, 4);
        unsigned value = 0;
        const char* end = digits.data() + digits.size();
        // Four digits, no fewer: from_chars stops at the first character that is no hex digit, so
        // "12G4" doesn't reach the end.
        if (digits.size() < 4 || std::from_chars(digits.data(), end, value, 16).ptr != end) Fail("an unknown escape");
        m_At += 4;
        return value;
    }
    std::string ReadKey() {
        std::string key = ReadText();
        Expect(':');
        return key;
    }

    // A number or a word, as it stands.
    std::string_view ReadWord() {
        Peek();
        const std::size_t start = m_At;
        while (m_At < m_Text.size() && (std::isalnum(static_cast<unsigned char>(m_Text[m_At])) ||
                                        std::string_view("+-.").find(m_Text[m_At]) != std::string_view::npos))
            ++m_At;
        return m_Text.substr(start, m_At - start);
    }

    void ReadSimple(const Type& type, void* value) {
        const std::size_t start = m_At;
        const bool quoted = Peek() == '"';
        // Strict content must quote texts, enums and vectors and nothing else that comes here.
        // Otherwise both forms are taken, such as "5" for a number.
        if (m_IsStrict && quoted != (type.Kind == Kind::Text || type.Kind == Kind::Enum || type.Kind == Kind::Vector))
            Fail(quoted ? "expected a number or true or false" : "expected a text in quotes");
        const std::string text = quoted ? ReadText() : std::string(ReadWord());
        // An empty text in quotes is a value; an empty word means that no value stands here.
        if ((quoted || !text.empty()) && ReadMarkup(type, value, text)) return;
        // Back to the start of the value, so that the mistake is placed there and not behind it.
        m_At = start;
        Peek();
        Fail("\"" + text + "\" doesn't fit " + type.Name);
    }

    void ReadVector(const Type& type, void* value) {
        // In quotes a vector is read as markup in one piece, otherwise as a list of exactly Count
        // numbers.
        if (Peek() == '"') return ReadSimple(type, value);
        std::size_t count = 0;
        const Type& number = type.Element();
        Each('[', ']', [&] {
            // Tested before the number is written, as one more would land behind the vector.
            if (count == type.Count) Fail("too many numbers");
            ReadSimple(number, static_cast<char*>(value) + number.Size * count++);
        });
        if (count != type.Count) Fail("expected " + std::to_string(type.Count) + " numbers");
    }

    void ReadField(const Type& type, void* record, const std::string& name) {
        const Field* field = type.FindField(name);
        // "Class" is let through when it repeats the record's own type. A real field of that name
        // comes first.
        if (!field && name == "Class" && ReadText() == type.Name) return;
        // Strict content fails on an unknown name, which catches misspelt fields; other text may
        // carry fields that the type doesn't have.
        if (!field && !m_IsStrict) return Skip();
        if (!field) Fail(type.Name + " has no field " + name);
        Read(field->Type(), static_cast<char*>(record) + field->Offset);
    }

    void ReadPointer(const Type& type, void* pointer) {
        const Type* exact = &type.Element();
        if (TakeNull()) return type.Operations.Adopt(pointer, nullptr);

        Expect('{');
        std::string first;
        const bool isEmpty = Take('}');
        if (!isEmpty) first = ReadKey();
        // The class counts only as the first key, because the record must exist before a field can
        // be read into it. Without it the pointer's own element type is made, also for {}.
        if (first == "Class") {
            const std::string name = ReadText();
            exact = FindType(name);
            if (!exact || !exact->IsA(type.Element())) Fail(name + " is no " + type.Element().Name);
        }
        if (exact->IsAbstract()) Fail("expected \"Class\" and a kind of " + exact->Name);
        void* record = exact->Operations.New();
        // Handed over before its fields are read, so that a mistake among them doesn't leave the
        // record without an owner.
        type.Operations.Adopt(pointer, exact->Upcast(record, type.Element()));
        if (isEmpty) return;
        // Fields go through the address of the whole record, not the upcast one, since their
        // offsets count from the exact type.
        if (first != "Class") ReadField(*exact, record, first);
        while (Take(',')) {
            const std::string name = ReadKey();
            ReadField(*exact, record, name);
        }
        Expect('}');
    }

    void ReadVariant(const Type& type, void* variant) {
        const std::size_t start = m_At;
        const int depth = m_Depth;
        Mistake nearest{start, "nothing fits here"};
        // The first alternative that reads without a mistake wins, so their order matters where a
        // value fits several.
        for (std::size_t i = 0; i < type.Count; ++i) {
            // A failed try may have moved the position and left brackets open, so each one starts
            // from the same state.
            m_At = start;
            m_Depth = depth;
            type.Operations.Resize(variant, i);
            try {
                return Read(type.Operations.Alternatives[i](), type.Operations.Data(variant));
            } catch (const Mistake& mistake) {
                // The try that got furthest most likely meant the right kind, so its message is
                // kept; on a tie the earlier one stays.
                if (mistake.At > nearest.At) nearest = mistake;
            }
        }
        throw nearest;
    }

    void ReadKeyed(const Type& type, void* container) {
        // What the container held before goes, so entries aren't mixed with defaults.
        type.Operations.Clear(container);
        if (type.Kind == Kind::Set)
            return Each('[', ']', [&] {
                AddEntry(type, container, [&](void* key) {
                    Read(type.Key(), key);
                    return true;
                });
            });
        Each('{', '}', [&] {
            void* value = AddEntry(type, container, [&](void* key) {
                // Keys of a map stand in quotes whatever their type, so a number is written as
                // {"3": ...} and converted from its text.
                const std::string text = ReadText();
                if (!ReadMarkup(type.Key(), key, text)) Fail("\"" + text + "\" is no " + type.Key().Name);
                return true;
            });
            Expect(':');
            Read(type.Element(), value);
        });
    }

    // Still checks brackets, quotes and depth of what it passes over, since the reading has to go
    // on right behind it.
    void Skip() {
        const char first = Peek();
        if (first == '"') {
            ReadText();
        } else if (first == '[') {
            Each('[', ']', [&] { Skip(); });
        } else if (first == '{') {
            Each('{', '}', [&] {
                ReadKey();
                Skip();
            });
        } else if (ReadWord().empty()) {
            Fail("expected a value");
        }
    }

    void Read(const Type& type, void* value) {
        const bool mayBeNull = type.Kind == Kind::Optional || type.Kind == Kind::Pointer;
        // In lenient text null leaves the value as it was. Optionals and pointers are left out
        // because null means empty to them.
        if (!m_IsStrict && !mayBeNull && TakeNull()) return;
        const Operations& operations = type.Operations;
        switch (type.Kind) {
        case Kind::Bool:
        case Kind::Signed:
        case Kind::Unsigned:
        case Kind::Float:
        case Kind::Text:
        case Kind::Enum:
            return ReadSimple(type, value);
        case Kind::Vector:
            return ReadVector(type, value);
        case Kind::Record:
            return Each('{', '}', [&] {
                const std::string name = ReadKey();
                ReadField(type, value, name);
            });
        case Kind::List: {
            // All elements are made first and then filled in a row. CountElements and Each must
            // therefore agree on what parts two elements, or the pointer would run past the last
            // one.
            char* element = MakeElements(type, value, CountElements());
            return Each('[', ']', [&] {
                Read(type.Element(), element);
                element += type.Element().Size;
            });
        }
        case Kind::Array: {
            std::size_t count = 0;
            return Each('[', ']', [&] {
                // Tested before the write. Fewer elements are accepted, and the others keep what
                // they had.
                if (count == type.Count) Fail("too many elements");
                Read(type.Element(), static_cast<char*>(value) + type.Element().Size * count++);
            });
        }
        case Kind::Set:
        case Kind::Map:
            return ReadKeyed(type, value);
        case Kind::Optional:
            if (TakeNull()) return operations.Resize(value, 0);
            operations.Resize(value, 1);
            return Read(type.Element(), operations.Data(value));
        case Kind::Pointer:
            return ReadPointer(type, value);
        case Kind::Variant:
            return ReadVariant(type, value);
        case Kind::Asset: {
            // The named content is loaded within this call, so a table is ready only with all it
            // refers to. An empty name gives an empty pointer and is no mistake.
            const std::string name = ReadText();
            if (!AssetStore::Assign(type, value, name)) Fail("there is no " + type.Element().Name + " " + name);
            return;
        }
        case Kind::Reference:
            Fail("a reference to the scene can't stand in a table");
        }
    }

    std::string_view m_Text;
    std::size_t m_At = 0;
    int m_Depth = 0;
    bool m_IsStrict;
};

Asset LoadJson(const std::filesystem::path& file) {
    const std::string text = Files::Read(file).value_or("");
    // The file name comes first: Prices.json is read as the type Prices if there is one, and only
    // otherwise is the text asked for its class.
    const Type* type = FindType(file.stem().string());
    if (!type) type = FindType(JsonReader(text, JsonOrigin::Content).ReadClass());
    if (!type || type->Kind != Kind::Record || type->IsAbstract())
        throw std::runtime_error("neither its name nor a \"Class\" at its start is that of a type");
    // Owned before the reading, which may throw. The type's own Delete is passed along because a
    // pointer to void doesn't know how to destroy the record.
    const std::shared_ptr<void> record(type->Operations.New(), type->Operations.Delete);
    ReadJson(*type, record.get(), text);
    // Carries the exact type, by which Asset::As compares. AssetStore fills in the address.
    return {record, &type->Info, {}};
}

const AssetLoader loader(".json", LoadJson);

} // namespace

void ReadJson(const Type& type, void* value, std::string_view text, JsonOrigin origin) {
    // Stands outside the try, since the handler needs its text to find the line. After a mistake
    // the value keeps what was read up to there.
    JsonReader reader(text, origin);
    try {
        reader.ReadAll(type, value);
    } catch (const JsonReader::Mistake& mistake) {
        throw std::runtime_error(reader.Locate(mistake));
    }
}

} // namespace Engine
