/*
 * Packs changes one after the other into a single block of bytes, each a header with its value
 * behind it, so that playback can walk them in order. Create and Clone reserve the new handle at
 * once and record the rest. A list in an Add or Set belongs to its command, which frees it when
 * dropped.
 */
#include "engine/ecs/CommandBuffer.h"

#include "engine/ecs/EntityStore.h"
#include "engine/ecs/Loop.h"

#include <stdexcept>

namespace Engine {

void CommandBuffer::Command::Drop() {
    // Append names a buffer type too, but its value is one bare element with nothing to free.
    if (Bytes && (Kind == Kind::Add || Kind == Kind::Set) && ComponentType::Of(Type).ElementSize)
        static_cast<BufferStorage*>(Value())->Free();
    Kind = Kind::Dropped;
}

Entity CommandBuffer::Create(const Archetype& archetype) {
    // Reserve changes the store's slots and free list, so a loop body asks its own context
    // instead.
    const Entity entity = LoopContext::Current ? LoopContext::Current->ReserveEntity() : m_Store->Reserve();
    new (Record(Kind::Create, 0, entity, sizeof archetype)) Archetype(archetype);
    return entity;
}

Entity CommandBuffer::Clone(Entity original) {
    const Entity entity = LoopContext::Current ? LoopContext::Current->ReserveEntity() : m_Store->Reserve();
    new (Record(Kind::Clone, 0, entity, sizeof original)) Entity(original);
    return entity;
}

void CommandBuffer::Destroy(Entity entity) { Record(Kind::Destroy, 0, entity, 0); }
void CommandBuffer::Remove(Entity entity, ComponentId type) {
    if (type) Record(Kind::Remove, type, entity, 0);
}

void* CommandBuffer::Record(Kind kind, ComponentId type, Entity entity, int size) {
    if (LoopContext* loop = LoopContext::Current; loop && this != loop->Commands && this != loop->DestroyCommands)
        throw std::logic_error("a loop's body must call Commands() itself: each thread records on its own");
    // A value of 12 bytes takes 16, a tag none.
    const int bytes = (size + 7) / 8 * 8; // keeps the next command aligned
    auto* command = new (MakeRoom(sizeof(Command) + bytes)) Command{kind, type, bytes, entity};
    return command->Value();
}

std::byte* CommandBuffer::MakeRoom(size_t bytes) {
    if (m_Size + bytes > m_Capacity) {
        m_Capacity = std::max<size_t>({1024, m_Capacity * 2, m_Size + bytes});
        auto grown = std::make_unique_for_overwrite<std::byte[]>(m_Capacity);
        if (m_Size) std::memcpy(grown.get(), m_Bytes.get(), m_Size);
        m_Bytes = std::move(grown);
    }
    m_Size += bytes;
    return m_Bytes.get() + m_Size - bytes;
}

void CommandBuffer::Clear() {
    for (Command* command = Begin(); command != End(); command = command->Next()) command->Drop();
    m_Size = 0;
}

void CommandBuffer::Take(CommandBuffer& later) {
    if (later.Empty()) return;
    std::memcpy(MakeRoom(later.m_Size), later.m_Bytes.get(), later.m_Size);
    // The lists among the values belong to this buffer now. Calling Clear on the other one would
    // free them.
    later.m_Size = 0;
}

} // namespace Engine
