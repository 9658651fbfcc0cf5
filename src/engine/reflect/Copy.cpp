#include "engine/reflect/Copy.h"

#include "engine/reflect/Reflect.h"

#include <cstring>

namespace Engine {
namespace {

void CopyEach(const Type& element, std::size_t count, void* to, const void* from, const Relink& relink) {
    for (std::size_t i = 0; i < count; ++i)
        CopyValue(element, static_cast<char*>(to) + i * element.Size, static_cast<const char*>(from) + i * element.Size,
                  relink);
}

struct Copying {
    const Engine::Type& Type;
    void* To;
    const Engine::Relink& Relink;
    const void* Key = nullptr;
};

bool CopyKey(void* context, void* key) {
    const Copying& copying = *static_cast<Copying*>(context);
    CopyValue(copying.Type.Key ? copying.Type.Key() : copying.Type.Element(), key, copying.Key, copying.Relink);
    return true;
}

void CopyEntry(void* context, const void* key, const void* value) {
    Copying& copying = *static_cast<Copying*>(context);
    copying.Key = key;
    void* copy = copying.Type.Operations.Insert(copying.To, CopyKey, context);
    if (value) CopyValue(copying.Type.Element(), copy, value, copying.Relink);
}

// The whole object behind the pointer, which may be of a class derived from the declared one.
void* CopyRecord(const Type& declared, const void* record, const Relink& relink) {
    const Type* exact = &declared;
    if (declared.Operations.Exact) {
        const std::type_info* info = nullptr;
        record = declared.Operations.Exact(record, info);
        exact = FindType(*info);
    }
    if (!exact || exact->IsAbstract()) return nullptr;
    void* copy = exact->Operations.New();
    CopyValue(*exact, copy, record, relink);
    return exact->Upcast(copy, declared);
}

} // namespace

void CopyValue(const Type& type, void* to, const void* from, const Relink& relink) {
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
            CopyValue(field.Type(), static_cast<char*>(to) + field.Offset,
                      static_cast<const char*>(from) + field.Offset, relink);
        break;
    case Kind::Array:
        CopyEach(type.Element(), type.Count, to, from, relink);
        break;
    case Kind::List:
        can.Resize(to, can.Size(from));
        CopyEach(type.Element(), can.Size(from), can.Data(to), can.Data(from), relink);
        break;
    case Kind::Set:
    case Kind::Map: {
        can.Clear(to);
        Copying copying{type, to, relink};
        can.ForEach(from, CopyEntry, &copying);
        break;
    }
    case Kind::Optional: {
        const void* content = can.Data(from);
        can.Resize(to, content != nullptr);
        if (content) CopyValue(type.Element(), can.Data(to), content, relink);
        break;
    }
    case Kind::Pointer: {
        void* content = can.Data(from);
        if (can.Share)
            can.Share(to, can.Owner(from), content);
        else
            can.Adopt(to, content ? CopyRecord(type.Element(), content, relink) : nullptr);
        break;
    }
    case Kind::Variant:
        can.Resize(to, can.Index(from));
        CopyValue(can.Alternatives[can.Index(from)](), can.Data(to), can.Data(from), relink);
        break;
    case Kind::Reference: {
        Tracked* target = can.Target(from);
        can.Refer(to, target && relink ? relink(target) : target);
        break;
    }
    case Kind::Asset:
        can.Assign(to, can.Owner(from));
        break;
    }
}

} // namespace Engine
