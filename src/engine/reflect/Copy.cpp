/*
 * Copies a value by walking its Type along two untyped addresses. Copy switches on the kind and
 * comes back to itself for fields, elements, entries and contents, while CopyObject makes the new
 * objects behind pointers. The destination must already be a constructed value of the same type,
 * since it is assigned to and not built.
 */
#include "engine/reflect/Copy.h"

#include "engine/reflect/Value.h"

#include <cstring>
#include <unordered_map>

namespace Engine {
namespace {

struct Copier {
    const Engine::Relink& Relink;
    std::unordered_map<const void*, std::shared_ptr<void>> Shared; // the copies of what was shared

    void CopyEach(const Type& element, std::size_t count, void* to, const void* from) {
        for (std::size_t i = 0; i < count; ++i)
            Copy(element, static_cast<char*>(to) + i * element.Size, static_cast<const char*>(from) + i * element.Size);
    }

    void CopyEntries(const Type& type, void* to, const void* from) {
        // Without this, old keys would stay beside the copied ones.
        type.Operations.Clear(to);
        ForEachEntry(type, from, [&](const void* key, const void* value) {
            // The key is copied before it goes in, because it decides the entry's place; the true
            // keeps it.
            void* copy = AddEntry(type, to, [&](void* newKey) { return Copy(type.Key(), newKey, key), true; });
            if (value) Copy(type.Element(), copy, value);
        });
    }

    // The whole object, which may be of a class derived from the declared one.
    void CopyObject(const Type& pointer, void* to, const void* from) {
        const Operations& can = pointer.Operations;
        const Type& declared = pointer.Element();
        const void* object = can.Data(from);
        const Type* exact = object ? FindExact(declared, object) : nullptr;
        // Null, or an object that can't be made anew: a shared pointer then shares the original,
        // an owning one becomes empty.
        if (!exact || exact->IsAbstract()) {
            if (can.Share)
                can.Share(to, can.Owner(from), can.Data(from));
            else
                can.Adopt(to, nullptr);
            return;
        }
        if (!can.Share) {
            void* copy = exact->Operations.New();
            // Adopted before it is filled, so that it has an owner from the start. The declared
            // base needn't lie at the start of the copy, hence Upcast.
            can.Adopt(to, exact->Upcast(copy, declared));
            return Copy(*exact, copy, object);
        }
        std::shared_ptr<void>& copy = Shared[object];
        // When A points to B and B back to A, the second visit to A finds the entry filed here,
        // shares it and stops. Filing it only after copying the contents would never end.
        const bool isNew = !copy;
        if (isNew) copy = {exact->Operations.New(), exact->Operations.Delete};
        void* const made = copy.get();
        can.Share(to, copy, exact->Upcast(made, declared));
        if (isNew) Copy(*exact, made, object); // which may lead back here
    }

    void Copy(const Type& type, void* to, const void* from) {
        const Operations& can = type.Operations;
        switch (type.Kind) {
        case Kind::Bool:
        case Kind::Signed:
        case Kind::Unsigned:
        case Kind::Float:
        case Kind::Enum:
        case Kind::Vector:
            std::memcpy(to, from, type.Size);
            break;
        case Kind::Text:
            *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
            break;
        case Kind::Record:
            for (const Field& field : type.Fields)
                Copy(field.Type(), static_cast<char*>(to) + field.Offset,
                     static_cast<const char*>(from) + field.Offset);
            break;
        case Kind::Array:
            CopyEach(type.Element(), type.Count, to, from);
            break;
        case Kind::List:
            CopyEach(type.Element(), can.Size(from), MakeElements(type, to, can.Size(from)), can.Data(from));
            break;
        case Kind::Set:
        case Kind::Map:
            CopyEntries(type, to, from);
            break;
        case Kind::Optional: {
            const void* content = can.Data(from);
            // Empties the copy or gives it new content, so that Data(to) isn't null below.
            can.Resize(to, content != nullptr);
            if (content) Copy(type.Element(), can.Data(to), content);
            break;
        }
        case Kind::Pointer:
            CopyObject(type, to, from);
            break;
        case Kind::Variant:
            // The copy must hold the same alternative before Data(to) is read as that type.
            can.Resize(to, can.Index(from));
            Copy(can.Alternatives[can.Index(from)](), can.Data(to), can.Data(from));
            break;
        case Kind::Reference: {
            Tracked* target = can.Target(from);
            // Without a Relink, or for a null target, the pointer is taken as it is.
            can.Refer(to, target && Relink ? Relink(target) : target);
            break;
        }
        case Kind::Asset:
            can.Assign(to, can.Owner(from));
            break;
        }
    }
};

} // namespace

void CopyValue(const Type& type, void* to, const void* from, const Relink& relink) {
    // The table of shared objects is new each time, so sharing isn't kept from one call to the
    // next.
    Copier{relink, {}}.Copy(type, to, from);
}

} // namespace Engine
