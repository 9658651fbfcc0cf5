/*
 * Grows, extends and copies lists without knowing their type: elements are plain bytes, and the
 * caller must pass the same element size each time.
 */
#include "engine/ecs/Buffer.h"

#include <new>

namespace Engine {

void BufferStorage::Reserve(int capacity, int elementSize) {
    void* grown = std::realloc(Data, static_cast<size_t>(capacity) * elementSize);
    // The old block is still there and still in Data, as a failed realloc leaves it alone.
    if (!grown) throw std::bad_alloc();
    Data = grown;
    Capacity = capacity;
}

void BufferStorage::Append(const void* element, int elementSize) {
    if (Length == Capacity) Reserve(std::max(4, Length * 2), elementSize);
    std::memcpy(static_cast<std::byte*>(Data) + static_cast<size_t>(Length++) * elementSize, element, elementSize);
}

BufferStorage BufferStorage::Copy(int elementSize) const {
    BufferStorage copy;
    if (!Length) return copy;
    copy.Reserve(Length, elementSize);
    std::memcpy(copy.Data, Data, static_cast<size_t>(Length) * elementSize);
    copy.Length = Length;
    return copy;
}

} // namespace Engine
