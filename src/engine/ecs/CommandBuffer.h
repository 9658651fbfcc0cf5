#pragma once

#include "engine/ecs/Archetype.h"
#include "engine/ecs/Entity.h"

#include <memory>

namespace Engine {

class EntityStore;

// Changes to entities and their components, recorded now and made later, in the order of recording. What is meant for
// an entity that is gone by then is dropped in silence.
class CommandBuffer {
public:
    explicit CommandBuffer(EntityStore& store) : m_Store(&store) {}
    CommandBuffer(const CommandBuffer&) = delete;
    ~CommandBuffer() { Clear(); }

    // The new entity's handle may be stored anywhere at once; it exists after playback.
    Entity Create(const Archetype& archetype);
    template <class... T> Entity Create(T... components) {
        static const Archetype archetype = Archetype::Of<T...>();
        const Entity entity = Create(archetype);
        (Record(IsRare<T> ? Kind::Add : Kind::Set, entity, std::move(components)), ...);
        return entity;
    }
    Entity Clone(Entity original); // with its linked group, without the TemplateEntity tag
    void Destroy(Entity entity);   // with its linked group

    template <class T> void Add(Entity entity, T component = {}) { // one that is there already gets the new value
        Record(Kind::Add, entity, std::move(component));
    }
    template <class T> void Set(Entity entity, T component) { Record(Kind::Set, entity, std::move(component)); }
    template <class T> void Remove(Entity entity) { Remove(entity, IdOf<T>()); }
    void Remove(Entity entity, ComponentId type);
    template <class T> void Append(Entity entity, const T& element) { // dropped where there is no such buffer
        std::memcpy(Record(Kind::Append, IdOf<Buffer<T>>(), entity, sizeof(T)), &element, sizeof(T));
    }

    bool Empty() const { return m_Size == 0; }
    void Clear();
    void Take(CommandBuffer& later); // appends what the other one has recorded and empties it

private:
    friend class Playback;
    enum class Kind : uint8_t { Dropped, Create, Clone, Destroy, Add, Set, Remove, Append };
    struct alignas(8) Command { // its value follows
        CommandBuffer::Kind Kind;
        int Type, Bytes;
        Entity Target;

        Command* Next() { return reinterpret_cast<Command*>(reinterpret_cast<std::byte*>(this + 1) + Bytes); }
        void* Value() { return this + 1; }
        void Drop();
    };

    template <class T> void Record(Kind kind, Entity entity, T component) {
        constexpr int size = std::is_empty_v<T> ? 0 : sizeof(T);
        void* value = Record(kind, IdOf<T>(), entity, size);
        if constexpr (IsBuffer<T>)
            new (value) T(std::move(component));
        else if constexpr (size > 0)
            std::memcpy(value, &component, size);
    }
    void* Record(Kind kind, ComponentId type, Entity entity, int size);
    std::byte* MakeRoom(size_t bytes);
    Command* Begin() { return reinterpret_cast<Command*>(m_Bytes.get()); }
    Command* End() { return reinterpret_cast<Command*>(m_Bytes.get() + m_Size); }

    EntityStore* m_Store;
    std::unique_ptr<std::byte[]> m_Bytes;
    size_t m_Size = 0, m_Capacity = 0;
};

} // namespace Engine
