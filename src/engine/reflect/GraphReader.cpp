/*
 * Builds a new object from the bytes of a graph. The constructor takes in the table of names,
 * ReadRoot makes the outermost object, and from there ReadFields, Read and ReadFitting call one
 * another down through the values. The declared type says what a place can hold and the tag what
 * the bytes offer; where the two don't agree, Skip passes over the value. Either way m_At ends
 * just behind it, which everything that follows relies on. Malformed bytes end in Fail, whose
 * exception gives up the whole reading. A reader serves one graph, as its names, shared objects
 * and memory allowance belong to that graph.
 */
#include "engine/core/Log.h"
#include "engine/reflect/Graph.h"
#include "engine/reflect/GraphTag.h"
#include "engine/reflect/Reflect.h"
#include "engine/reflect/Value.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <unordered_map>

namespace Engine {
namespace {

constexpr std::size_t MostMemory = 256u << 20; // far more than any graph of the game takes; forged ones end there

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error("broken object graph: " + what); }

struct Number {
    bool IsWhole;
    std::int64_t Whole;
    double Real;

    // Converts between whole and real numbers as the field needs, so a field that was an int when
    // written can be read as a float.
    void Store(const Type& type, void* value) const {
        if (type.Kind == Kind::Float) {
            const double real = IsWhole ? static_cast<double>(Whole) : Real;
            const float single = static_cast<float>(real);
            if (type.Size == sizeof single)
                std::memcpy(value, &single, sizeof single);
            else
                std::memcpy(value, &real, sizeof real);
            return;
        }
        std::int64_t whole = IsWhole ? Whole : Truncate<std::int64_t>(Real);
        if (type.Kind == Kind::Bool)
            whole = whole != 0;
        else if (type.Size < sizeof whole) { // the nearest one that the field can hold
            // A signed field of one byte has 256 values from -128 to 127, so 300 becomes 127; in
            // an unsigned one -5 becomes 0. Fields of eight bytes don't come here, as shifting by
            // 64 would be undefined; they take the bits as they are.
            const std::int64_t values = std::int64_t{1} << (8 * type.Size);
            const std::int64_t least = type.Kind == Kind::Signed ? -values / 2 : 0;
            whole = std::clamp(whole, least, least + values - 1);
        }
        // Copies the low bytes, which stand first on a little-endian machine.
        std::memcpy(value, &whole, type.Size);
    }
};

class GraphReader {
public:
    // The names are views into the bytes, not copies, so the bytes must outlive the reader.
    explicit GraphReader(std::string_view bytes) : m_Bytes(bytes) {
        m_Names.resize(TakeCount());
        for (std::string_view& name : m_Names) name = TakeText();
    }

    void* ReadRoot(const Type& type) {
        if (TakeTag() != GraphTag::Object) Fail("it doesn't begin with an object");
        const Type* exact = TakeClass(type);
        if (!exact) Fail("it is no " + type.FullName);
        // Held with the Delete of its own class, so that the object is freed when a field throws.
        // It is released at the very end, and the caller then owns what is returned.
        std::unique_ptr<void, void (*)(void*)> object(exact->Operations.New(), exact->Operations.Delete);
        ReadFields(*exact, object.get());
        TellLeftOut();
        return exact->Upcast(object.release(), type);
    }

private:
    // Owner points to the whole object and Exact tells its class, since each pointer that shares
    // it may need a different base of it.
    struct SharedObject {
        const Type& Exact;
        std::shared_ptr<void> Owner;
    };

    std::string_view Take(std::size_t size) {
        // Compares with what is left instead of adding to m_At, where a huge size could wrap
        // around.
        if (size > m_Bytes.size() - m_At) Fail("it is cut off");
        m_At += size;
        return m_Bytes.substr(m_At - size, size);
    }
    GraphTag TakeTag() { return static_cast<GraphTag>(Take(1)[0]); }
    // The bytes AC 02 give 0x2C + (2 << 7) = 300. A byte below 0x80 ends the number, and ten bytes
    // are the most it can take.
    std::uint64_t TakeWhole() {
        std::uint64_t number = 0;
        for (int shift = 0; shift < 64; shift += 7) {
            const std::uint64_t byte = static_cast<unsigned char>(Take(1)[0]);
            number |= (byte & 0x7F) << shift;
            if (byte < 0x80) return number;
        }
        Fail("a number never ends");
    }
    std::size_t TakeCount() { // of things that take at least a byte each
        const std::uint64_t count = TakeWhole();
        // Bounds the loops and the table of names by the length of the input, before anything is
        // made for a forged count.
        if (count > m_Bytes.size() - m_At) Fail("it has more entries than bytes");
        return count;
    }
    std::string_view TakeText() { return Take(TakeCount()); }
    std::string_view TakeName() {
        const std::uint64_t index = TakeWhole();
        if (index >= m_Names.size()) Fail("a name is missing");
        return m_Names[index];
    }
    // Only what is declared and belongs there is ever made; nothing for any other name.
    const Type* TakeClass(const Type& base) {
        const std::string_view name = TakeName();
        const Type* type = FindType(name);
        // A base without Exact accepts nothing but itself; with it, derived classes fit too.
        const bool fits = type == &base || (type && base.Operations.Exact && type->IsA(base));
        if (!fits || type->IsAbstract()) {
            EngineLog::Warning("In an object graph, '" + std::string(name) + "' is no " + base.FullName);
            // Here the name is consumed but not the object's fields. ReadFitting goes back to the
            // start of the value and skips it as a whole.
            return nullptr;
        }
        Spend(type->Size);
        return type;
    }
    // Takes nothing and returns empty when the tag is no number.
    std::optional<Number> TakeNumber(GraphTag tag) {
        const auto real = [this](auto value) {
            std::memcpy(&value, Take(sizeof value).data(), sizeof value);
            return Number{false, 0, value};
        };
        if (tag == GraphTag::Float) return real(0.0f);
        if (tag == GraphTag::Double) return real(0.0);
        if (tag != GraphTag::Integer) return {};
        const std::uint64_t bits = TakeWhole();
        // Undoes the folding of the sign into the lowest bit: 0, 1, 2, 3 become 0, -1, 1, -2.
        return Number{true, static_cast<std::int64_t>(bits >> 1 ^ (0 - (bits & 1))), 0};
    }

    // Called before the memory is taken. Nothing is given back, so the allowance covers the sum of
    // what is made, not what exists at one time.
    void Spend(std::size_t memory) {
        if (memory > m_Memory) Fail("it is larger than anything the game writes");
        m_Memory -= memory;
    }

    struct Level {
        int& Depth;
        explicit Level(int& depth) : Depth(depth) {
            if (++Depth > 3 * GraphDepth) Fail("it is too deep"); // fields that are gone lead to detours
        }
        ~Level() { --Depth; }
    };

    void ReadFields(const Type& type, void* record) {
        for (std::size_t count = TakeCount(); count > 0; --count) {
            const std::string_view name = TakeName();
            const Field* field = type.FindField(name);
            // Each field starts with a clean flag and the outer one is put back afterwards. So a
            // loss is told of the innermost field that had it, not of all the fields around it.
            const bool hadAll = std::exchange(m_HasAll, true);
            if (field)
                Read(field->Type(), static_cast<char*>(record) + field->Offset);
            else
                Skip();
            if (!field || !m_HasAll) LeaveOut(type.Name + "." + std::string(name));
            m_HasAll = hadAll;
        }
    }

    // How many of the elements fitted; they move up.
    std::size_t ReadEach(const Type& element, std::size_t count, void* elements) {
        std::size_t filled = 0;
        // An element that doesn't fit leaves filled where it is, and the next one is read into the
        // same slot. Of three elements with a bad second, the third lands in slot 1 and the result
        // is 2.
        for (std::size_t i = 0; i < count; ++i)
            filled += Read(element, static_cast<char*>(elements) + filled * element.Size);
        return filled;
    }

    void ReadList(const Type& type, void* list) {
        const std::size_t count = TakeCount();
        Spend(count * type.Element().Size);
        // Room is made for the full count first, then the list is cut down to those that fitted.
        type.Operations.Resize(list, ReadEach(type.Element(), count, MakeElements(type, list, count)));
    }

    void ReadArray(const Type& type, void* array) {
        const std::size_t count = TakeCount();
        // With room for 3 and 4 stored, three are read and the last is skipped. With fewer stored,
        // the slots behind them stay untouched.
        ReadEach(type.Element(), std::min(count, type.Count), array);
        for (std::size_t i = type.Count; i < count; ++i) Skip();
    }

    void ReadEntries(const Type& type, void* container) {
        // Entries that the constructor put there would otherwise mix with those read.
        type.Operations.Clear(container);
        for (std::size_t count = TakeCount(); count > 0; --count) {
            Spend(type.Key().Size + (type.Kind == Kind::Map ? type.Element().Size : 0) + 32);
            void* value = AddEntry(type, container, [&](void* key) { return Read(type.Key(), key); });
            if (type.Kind != Kind::Map) continue;
            if (value)
                Read(type.Element(), value);
            else
                Skip();
        }
    }

    bool ReadVariant(const Type& type, void* variant) {
        if (TakeCount() != 2) Fail("a choice without a value");
        const auto index = TakeNumber(TakeTag());
        // As an unsigned number a negative index is huge, so one comparison covers both ends.
        // Alternatives are known by position alone: reordering them changes what older graphs
        // mean.
        if (!index || static_cast<std::uint64_t>(index->Whole) >= type.Count) Fail("an unknown choice");
        type.Operations.Resize(variant, static_cast<std::size_t>(index->Whole));
        return Read(type.Operations.Alternatives[index->Whole](), type.Operations.Data(variant));
    }

    bool ReadOwned(const Type& type, void* pointer) {
        const Type* exact = TakeClass(type.Element());
        if (!exact) return false;
        void* object = exact->Operations.New();
        // The pointer takes the object before its fields are read, so that it has an owner if one
        // of them throws. The fields go by the address of the whole object, which the upcast may
        // shift.
        type.Operations.Adopt(pointer, exact->Upcast(object, type.Element()));
        ReadFields(*exact, object);
        return true;
    }

    void Share(const Type& type, void* pointer, const SharedObject& object) {
        // The object may have been made for a pointer of another type, so its class is checked
        // anew before the upcast.
        if (!object.Exact.IsA(type.Element())) Fail(object.Exact.FullName + " is no " + type.Element().FullName);
        type.Operations.Share(pointer, object.Owner, object.Exact.Upcast(object.Owner.get(), type.Element()));
    }

    // Expects m_At at the Object tag. The object is entered in m_Shared before its fields are
    // read; in a cycle the inner mention then finds it instead of failing.
    bool ReadSharedObject(const Type& type, void* pointer, std::uint64_t number) {
        if (TakeTag() != GraphTag::Object) Fail("something shared is no object");
        const Type* exact = TakeClass(type.Element());
        if (!exact) return false;
        const std::shared_ptr<void> object(exact->Operations.New(), exact->Operations.Delete);
        Share(type, pointer, m_Shared.try_emplace(number, SharedObject{*exact, object}).first->second);
        ReadFields(*exact, object.get()); // which may lead back to the object itself
        return true;
    }

    // Say a field that is gone held shared object 0, and a later field mentions it again. Skip
    // noted where the object stands, so the reader jumps there, makes it, and returns to just
    // behind the mention.
    bool ReadShared(const Type& type, void* pointer, bool isFirst) {
        const std::uint64_t number = TakeWhole();
        const auto known = m_Shared.find(number);
        if (known != m_Shared.end()) {
            if (isFirst) Skip(); // it was read on a detour
            Share(type, pointer, known->second);
            return true;
        }
        if (isFirst) return ReadSharedObject(type, pointer, number);
        const auto skipped = m_Skipped.find(number);
        if (skipped == m_Skipped.end()) Fail("a shared object is missing");
        const std::size_t back = std::exchange(m_At, skipped->second);
        const bool fits = ReadSharedObject(type, pointer, number);
        m_At = back;
        return fits;
    }

    // False when what comes doesn't fit and was skipped.
    bool Read(const Type& type, void* value) {
        // One misfit anywhere in a field, such as a single list element, is enough to mark the
        // field as incomplete.
        const bool fits = ReadFitting(type, value);
        m_HasAll &= fits;
        return fits;
    }
    // Whatever the result, m_At ends behind the value. Cases that break may have consumed part of
    // it, so they return to start and skip it whole; those that return have consumed it already.
    bool ReadFitting(const Type& type, void* value) {
        const Level level(m_Depth);
        const std::size_t start = m_At;
        const GraphTag tag = TakeTag();
        const Operations& can = type.Operations;
        switch (type.Kind) {
        case Kind::Bool:
        case Kind::Signed:
        case Kind::Unsigned:
        case Kind::Float:
            if (const auto number = TakeNumber(tag)) return number->Store(type, value), true;
            break;
        case Kind::Text:
            if (tag != GraphTag::Text) break;
            *static_cast<std::string*>(value) = TakeText();
            return true;
        case Kind::Enum: {
            if (tag != GraphTag::Name) break;
            const auto member = ParseEnum(type, TakeName());
            if (member) std::memcpy(value, &*member, type.Size);
            // Needs no going back, since the tag and the name are the whole value.
            return member.has_value();
        }
        case Kind::Record:
            if (tag != GraphTag::Record) break;
            return ReadFields(type, value), true;
        case Kind::Vector:
        case Kind::Array:
            if (tag != GraphTag::List) break;
            return ReadArray(type, value), true;
        case Kind::List:
            // Lists, arrays, vectors and sets share this tag, so a field may change from one to
            // another and still be read.
            if (tag != GraphTag::List) break;
            return ReadList(type, value), true;
        case Kind::Set:
        case Kind::Map:
            if (tag != (type.Kind == Kind::Map ? GraphTag::Map : GraphTag::List)) break;
            return ReadEntries(type, value), true;
        case Kind::Optional: {
            can.Resize(value, tag != GraphTag::Nothing);
            if (tag == GraphTag::Nothing) return true;
            // An optional leaves no mark of its own in the bytes: the tag just taken belongs to
            // the content, which has to read it again. A plain field can thus become optional
            // later.
            m_At = start;
            const bool fits = Read(type.Element(), can.Data(value));
            if (!fits) can.Resize(value, 0);
            return fits;
        }
        case Kind::Pointer:
            if (tag == GraphTag::Nothing) return can.Adopt(value, nullptr), true;
            if (tag == GraphTag::Object && ReadOwned(type, value)) return true;
            // Share is null for pointers that can't share, and a shared object is then skipped.
            if ((tag == GraphTag::Shared || tag == GraphTag::Again) && can.Share &&
                ReadShared(type, value, tag == GraphTag::Shared))
                return true;
            break;
        case Kind::Variant:
            if (tag != GraphTag::List) break;
            // A value that doesn't fit was already skipped by the inner Read, so there is no going
            // back here.
            return ReadVariant(type, value);
        // These count as not fitting: the field stays as constructed and is listed by TellLeftOut,
        // and a list of them comes back empty.
        case Kind::Reference:
        case Kind::Asset:
            break;
        }
        m_At = start;
        Skip();
        return false;
    }

    void SkipShared() {
        const std::uint64_t number = TakeWhole();
        // Notes the place of the Object tag, where ReadSharedObject begins. Objects shared within
        // the skipped value are noted as well, since Skip goes through them too.
        m_Skipped.try_emplace(number, m_At);
        Skip();
    }

    // Finds the end of a value by its tags alone, without a type, as the field it belonged to may
    // be gone.
    void Skip() {
        const Level level(m_Depth);
        const GraphTag tag = TakeTag();
        switch (tag) {
        case GraphTag::Nothing:
            return;
        case GraphTag::Integer:
        case GraphTag::Float:
        case GraphTag::Double:
            TakeNumber(tag);
            return;
        case GraphTag::Text:
            TakeText();
            return;
        case GraphTag::Name:
        case GraphTag::Again:
            TakeWhole();
            return;
        case GraphTag::List:
        case GraphTag::Map:
            // Each entry of a map is two values, so 3 entries mean 6 skips.
            for (std::size_t count = TakeCount() * (tag == GraphTag::Map ? 2 : 1); count > 0; --count) Skip();
            return;
        case GraphTag::Object:
            TakeName();
            [[fallthrough]];
        case GraphTag::Record:
            for (std::size_t count = TakeCount(); count > 0; --count) {
                TakeName();
                Skip();
            }
            return;
        case GraphTag::Shared:
            SkipShared();
            return;
        }
        Fail("an unknown kind of value");
    }

    void TellLeftOut() const {
        if (m_LeftOut.empty()) return;
        std::string fields;
        for (const std::string& field : m_LeftOut) fields += (fields.empty() ? "" : ", ") + field;
        EngineLog::Info("An object graph holds what isn't read any more: " + fields);
    }
    void LeaveOut(std::string field) {
        // Named once, however many records of the graph had the same loss.
        if (std::ranges::count(m_LeftOut, field) == 0) m_LeftOut.push_back(std::move(field));
    }

    std::string_view m_Bytes;
    std::size_t m_At = 0;
    std::size_t m_Memory = MostMemory;
    int m_Depth = 0;
    bool m_HasAll = true;               // of the present field
    std::vector<std::string> m_LeftOut; // fields that are gone, or have lost something
    std::vector<std::string_view> m_Names;
    std::unordered_map<std::uint64_t, SharedObject> m_Shared;
    std::unordered_map<std::uint64_t, std::size_t> m_Skipped; // where they stand, should they be mentioned again
};

} // namespace

void* ReadGraph(const Type& type, std::string_view bytes) { return GraphReader(bytes).ReadRoot(type); }

} // namespace Engine
