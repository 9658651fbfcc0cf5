#include "engine/ecs/Table.h"

#include <new>

namespace Engine {
namespace {

constexpr size_t LineSize = 64;

// What a tag's column points to: there is nothing to read, but the tag is there.
alignas(16) std::byte s_Nothing[16]{};

// One line more than needed: columns that start at the same place of their pages would push each other out of the
// cache.
size_t ColumnBytes(int rows, int size) {
    return ((static_cast<size_t>(rows) * size + LineSize - 1) / LineSize + 1) * LineSize;
}

} // namespace

Table::Table(const ComponentSet& types) : m_Types(types), m_ColumnOf(ComponentType::Count(), -1) {
    for (ComponentId id : types) {
        const ComponentType& type = ComponentType::Of(id);
        m_ColumnOf[id] = static_cast<int16_t>(m_Columns.size());
        m_Columns.push_back({id, type.Size, type.ElementSize, s_Nothing, 0});
    }
}

Table::~Table() {
    for (const Column& column : m_Columns)
        for (int row = 0; column.ElementSize && row < m_Count; ++row)
            reinterpret_cast<BufferStorage*>(column.Data)[row].Free();
    ::operator delete(m_Memory, std::align_val_t(LineSize));
}

int Table::AddRows(int count) {
    if (m_Count + count > m_Capacity) Grow(std::max({8, m_Capacity * 2, m_Count + count}));
    m_Count += count;
    return m_Count - count;
}

void Table::Grow(int capacity) {
    size_t bytes = ColumnBytes(capacity, sizeof(Entity));
    for (const Column& column : m_Columns)
        if (column.Size) bytes += ColumnBytes(capacity, column.Size);
    auto* memory = static_cast<std::byte*>(::operator new(bytes, std::align_val_t(LineSize)));

    std::byte* at = memory + ColumnBytes(capacity, sizeof(Entity));
    if (m_Count) std::memcpy(memory, m_Entities, sizeof(Entity) * m_Count);
    for (Column& column : m_Columns) {
        if (!column.Size) continue;
        if (m_Count) std::memcpy(at, column.Data, static_cast<size_t>(column.Size) * m_Count);
        column.Data = at;
        at += ColumnBytes(capacity, column.Size);
    }
    ::operator delete(m_Memory, std::align_val_t(LineSize));
    m_Memory = memory;
    m_Entities = reinterpret_cast<Entity*>(memory);
    m_Capacity = capacity;
}

} // namespace Engine
