/*
 * Turns a record and what it owns or shares into the bytes that ReadGraph understands. WriteValue
 * chooses by the kind of the type and goes down through fields, elements and pointers, adding to
 * m_Values. Names are gathered on the way and mentioned by index, so Write can put their table in
 * front only after the last value is done. What couldn't be read back, such as an undeclared class
 * or too deep a nesting, throws std::logic_error. A writer serves one graph.
 */
#include "engine/reflect/Graph.h"
#include "engine/reflect/GraphTag.h"
#include "engine/reflect/Reflect.h"
#include "engine/reflect/Value.h"

#include <cstring>
#include <stdexcept>
#include <unordered_map>

namespace Engine {
namespace {

void Append(std::string& bytes, std::uint64_t number) {
    // The cast keeps the low eight bits, seven of the number and the mark that more follow: 300
    // becomes AC 02. Zero still takes one byte.
    for (; number >= 0x80; number >>= 7) bytes += static_cast<char>(number | 0x80);
    bytes += static_cast<char>(number);
}

class GraphWriter {
public:
    std::string Write(const Type& type, const void* record) {
        WriteObject(type, record);
        std::string bytes;
        Append(bytes, m_Names.size());
        for (const std::string& name : m_Names) {
            Append(bytes, name.size());
            bytes += name;
        }
        return bytes + m_Values;
    }

private:
    void Put(GraphTag tag) { m_Values += static_cast<char>(tag); }
    void Put(GraphTag tag, std::uint64_t number) {
        Put(tag);
        Append(m_Values, number);
    }
    void PutName(const std::string& name) {
        // The index is the name's place in m_Names, so both containers must grow together.
        const auto [known, isNew] = m_NameIndices.try_emplace(name, m_Names.size());
        if (isNew) m_Names.push_back(name);
        Append(m_Values, known->second);
    }

    void WriteFields(const Type& type, const void* record) {
        Append(m_Values, type.Fields.size());
        for (const Field& field : type.Fields) {
            PutName(field.Name);
            WriteValue(field.Type(), static_cast<const char*>(record) + field.Offset);
        }
    }

    void WriteEach(const Type& element, std::size_t count, const void* elements) {
        Put(GraphTag::List, count);
        for (std::size_t i = 0; i < count; ++i)
            WriteValue(element, static_cast<const char*>(elements) + i * element.Size);
    }

    // Also moves object to the start of the whole object, from which the offsets of the exact
    // class count.
    static const Type& FindClass(const Type& declared, const void*& object) {
        if (const Type* exact = FindExact(declared, object)) return *exact;
        throw std::logic_error("a kind of " + declared.Name + " has no REFLECT line, so it can't be written");
    }

    void WriteObject(const Type& declared, const void* object) {
        const Type& exact = FindClass(declared, object);
        if (exact.Kind != Kind::Record || exact.IsAbstract())
            throw std::logic_error(exact.FullName + " can't be written, as nobody could make it again");
        Put(GraphTag::Object);
        PutName(exact.FullName);
        WriteFields(exact, object);
    }

    // Shared objects are told apart by the address of the whole, so pointers to different bases of
    // one object get the same number. The number is given out before the fields are written; a
    // cycle therefore ends in Again instead of running on.
    void WritePointer(const Type& type, const void* pointer) {
        const void* object = type.Operations.Data(pointer);
        if (!object) return Put(GraphTag::Nothing);
        if (!type.Operations.Share) return WriteObject(type.Element(), object);
        const void* whole = object;
        FindClass(type.Element(), whole);
        const auto [known, isNew] = m_Shared.try_emplace(whole, m_Shared.size());
        if (!isNew) return Put(GraphTag::Again, known->second);
        Put(GraphTag::Shared, known->second);
        WriteObject(type.Element(), object);
    }

    void WriteEntries(const Type& type, const void* container) {
        // The count goes ahead of the entries, so it must match what ForEachEntry visits. Sets
        // have no value to write.
        Put(type.Kind == Kind::Map ? GraphTag::Map : GraphTag::List, type.Operations.Size(container));
        ForEachEntry(type, container, [&](const void* key, const void* value) {
            WriteValue(type.Key(), key);
            if (value) WriteValue(type.Element(), value);
        });
    }

    void WriteValue(const Type& type, const void* value) {
        // The reader allows three times this depth, because its detours can nest deeper than the
        // writer did.
        if (++m_Depth > GraphDepth) throw std::logic_error(type.Name + " lies too deep in its graph to be written");
        const Operations& can = type.Operations;
        switch (type.Kind) {
        case Kind::Bool:
        case Kind::Signed:
        case Kind::Unsigned: {
            const std::int64_t whole = ReadInteger(type, value);
            // Folds the sign into the lowest bit, so that small negative numbers stay short: -1
            // becomes 1, 1 becomes 2, -2 becomes 3.
            Put(GraphTag::Integer, static_cast<std::uint64_t>(whole) << 1 ^ static_cast<std::uint64_t>(whole >> 63));
            break;
        }
        case Kind::Float:
            Put(type.Size == sizeof(float) ? GraphTag::Float : GraphTag::Double);
            m_Values.append(static_cast<const char*>(value), type.Size);
            break;
        case Kind::Text: {
            const auto& text = *static_cast<const std::string*>(value);
            Put(GraphTag::Text, text.size());
            m_Values += text;
            break;
        }
        case Kind::Enum:
            Put(GraphTag::Name);
            // By name, so members can be renumbered without changing what a saved graph means.
            PutName(EnumName(type, ReadInteger(type, value)));
            break;
        case Kind::Record:
            Put(GraphTag::Record);
            WriteFields(type, value);
            break;
        case Kind::Vector:
        case Kind::Array:
            WriteEach(type.Element(), type.Count, value);
            break;
        case Kind::List:
            WriteEach(type.Element(), can.Size(value), can.Data(value));
            break;
        case Kind::Set:
        case Kind::Map:
            WriteEntries(type, value);
            break;
        case Kind::Optional:
            // Content is written bare, without a mark for the optional. One that holds a null
            // pointer is therefore written like an empty one and comes back empty.
            if (const void* content = can.Data(value))
                WriteValue(type.Element(), content);
            else
                Put(GraphTag::Nothing);
            break;
        case Kind::Pointer:
            WritePointer(type, value);
            break;
        case Kind::Variant: {
            const std::uint64_t index = can.Index(value);
            Put(GraphTag::List, 2);
            // An index isn't negative, so the shift alone gives the signed form that the reader
            // expects: 2 is written as 4.
            Put(GraphTag::Integer, index << 1);
            WriteValue(can.Alternatives[index](), can.Data(value));
            break;
        }
        case Kind::Reference:
        case Kind::Asset:
            // The field's name is already written, and the reader expects a value behind each
            // name.
            Put(GraphTag::Nothing);
            break;
        }
        // The cases above leave by break, since a return would skip this and use up depth for the
        // values that follow.
        --m_Depth;
    }

    std::string m_Values;
    std::vector<std::string> m_Names;
    std::unordered_map<std::string, std::size_t> m_NameIndices;
    // From the address of a whole object to its number, counted from 0 in the order of first
    // mention.
    std::unordered_map<const void*, std::size_t> m_Shared;
    int m_Depth = 0;
};

} // namespace

std::string WriteGraph(const Type& type, const void* record) { return GraphWriter().Write(type, record); }

} // namespace Engine
