/*
 * Turns a reflected value into one line of JSON. WriteJson makes a JsonWriter, whose Write chooses
 * by the kind of the type and comes back to itself for elements, fields and contents, all of them
 * appending to the one string Text. Commas come from looking at the end of that string, so
 * elements, keys and fields pass through Separate before they are written. Kinds that mean
 * something only in the running game throw.
 */
#include "engine/assets/Json.h"
#include "engine/reflect/Value.h"

#include <charconv>
#include <cmath>
#include <stdexcept>

namespace Engine {
namespace {

class JsonWriter {
public:
    std::string Text;

    void Write(const Type& type, const void* value) {
        const Operations& can = type.Operations;
        switch (type.Kind) {
        case Kind::Bool:
            Text += *static_cast<const bool*>(value) ? "true" : "false";
            break;
        case Kind::Signed:
            Text += std::to_string(ReadInteger(type, value));
            break;
        case Kind::Unsigned:
            // Without the cast, a 64-bit value with its highest bit set would come out negative.
            Text += std::to_string(static_cast<std::uint64_t>(ReadInteger(type, value)));
            break;
        case Kind::Float:
            if (type.Size == sizeof(float))
                WriteReal(*static_cast<const float*>(value));
            else
                WriteReal(*static_cast<const double*>(value));
            break;
        case Kind::Text:
            WriteText(*static_cast<const std::string*>(value));
            break;
        case Kind::Enum:
            WriteText(EnumName(type, ReadInteger(type, value)));
            break;
        case Kind::Record:
            Text += '{';
            WriteFields(type, value);
            Text += '}';
            break;
        case Kind::Vector:
        case Kind::Array:
            WriteEach(type.Element(), type.Count, value);
            break;
        case Kind::List:
            WriteEach(type.Element(), can.Size(value), can.Data(value));
            break;
        case Kind::Set:
            Text += '[';
            ForEachEntry(type, value, [&](const void* element, const void*) { WriteNext(type.Element(), element); });
            Text += ']';
            break;
        case Kind::Map:
            Text += '{';
            ForEachEntry(type, value, [&](const void* key, const void* content) {
                WriteKey(type.Key(), key);
                Write(type.Element(), content);
            });
            Text += '}';
            break;
        case Kind::Optional:
            if (const void* content = can.Data(value))
                Write(type.Element(), content);
            else
                Text += "null";
            break;
        case Kind::Pointer:
            WriteObject(type.Element(), can.Data(value));
            break;
        case Kind::Variant:
            // Nothing in the text says which alternative this was; the reader finds it by what
            // fits.
            Write(can.Alternatives[can.Index(value)](), can.Data(value));
            break;
        case Kind::Reference:
        case Kind::Asset:
            throw std::logic_error(type.Name + " means nothing outside the running game");
        }
    }

private:
    // An opening bracket at the end means that this is the first item. Brackets inside a text
    // can't mislead it, as a written text ends with its quote.
    void Separate() {
        if (!Text.ends_with('{') && !Text.ends_with('[')) Text += ',';
    }
    void WriteNext(const Type& type, const void* value) {
        Separate();
        Write(type, value);
    }
    void WriteEach(const Type& element, std::size_t count, const void* elements) {
        Text += '[';
        for (std::size_t i = 0; i < count; ++i)
            WriteNext(element, static_cast<const char*>(elements) + i * element.Size);
        Text += ']';
    }
    void WriteFields(const Type& type, const void* record) {
        for (const Field& field : type.Fields) {
            Separate();
            WriteText(field.Name);
            Text += ':';
            Write(field.Type(), static_cast<const char*>(record) + field.Offset);
        }
    }

    // The reader takes keys of any type as texts, and vectors in them as "1,2".
    void WriteKey(const Type& type, const void* key) {
        Separate();
        // The key starts here, behind the comma, and is made a text afterwards: the brackets of
        // the vector [1,2] are overwritten to give "1,2", the number 5 gets quotes around it, and
        // texts and enums have theirs already.
        const std::size_t start = Text.size();
        Write(type, key);
        if (type.Kind == Kind::Vector)
            Text[start] = Text.back() = '"';
        else if (Text[start] != '"')
            Text.insert(start, 1, '"') += '"';
        Text += ':';
    }

    void WriteObject(const Type& declared, const void* object) {
        if (!object) {
            Text += "null";
            return;
        }
        // The object may be of a type derived from the declared one, whose further fields would be
        // lost if the declared type were written.
        const Type* exact = FindExact(declared, object);
        if (!exact) throw std::logic_error("a kind of " + declared.Name + " has no REFLECT line");
        Text += "{\"Class\":";
        WriteText(exact->FullName);
        // Text ends with the quote of the class name, so the first field gets its comma too.
        WriteFields(*exact, object);
        Text += '}';
    }

    // to_chars gives the shortest digits that read back as the same T, so float and double are
    // kept apart: 0.1f becomes 0.1, but widened to double it would be 0.10000000149011612.
    template <class T> void WriteReal(T value) {
        char digits[32];
        if (!std::isfinite(value)) value = 0; // which JSON has no word for
        Text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
    }

    void WriteText(std::string_view text) {
        Text += '"';
        for (const char c : text) {
            // The two strings run in parallel: a newline is at index 2 of special, where letters
            // has the n.
            constexpr std::string_view special = "\"\\\n\r\t", letters = "\"\\nrt";
            if (const auto i = special.find(c); i != special.npos)
                Text.append({'\\', letters[i]});
            else if (static_cast<unsigned char>(c) < ' ')
                Text.append({'\\', 'u', '0', '0', static_cast<char>('0' + c / 16), "0123456789abcdef"[c % 16]});
            else
                Text += c;
        }
        Text += '"';
    }
};

} // namespace

std::string WriteJson(const Type& type, const void* value) {
    JsonWriter writer;
    writer.Write(type, value);
    return std::move(writer.Text);
}

} // namespace Engine
