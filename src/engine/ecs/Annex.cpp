/*
 * Packs the components of one type densely into a table of its own, where m_RowOf leads from an
 * entity's index to its row. Add returns what is there already or appends a zeroed row. Remove
 * lets the last row fill the gap, so row numbers don't last.
 */
#include "engine/ecs/Annex.h"

namespace Engine {

void* Annex::Add(Entity entity) {
    if (void* component = Find(entity)) return component;
    if (static_cast<size_t>(entity.Index) >= m_RowOf.size()) m_RowOf.resize(entity.Index + 1024, -1);
    const int row = m_RowOf[entity.Index] = m_Table.AddRows(1);
    m_Table.m_Entities[row] = entity;
    void* component = Find(entity);
    std::memset(component, 0, m_Table.m_Columns[0].Size);
    return component;
}

void Annex::Remove(Entity entity) {
    void* component = Find(entity);
    if (!component) return;
    const Table::Column& column = m_Table.m_Columns[0];
    if (column.ElementSize) static_cast<BufferStorage*>(component)->Free();
    const Entity last = m_Table.m_Entities[--m_Table.m_Count]; // fills the hole
    const int row = std::exchange(m_RowOf[entity.Index], -1);
    // It was the last row itself, which leaves no gap.
    if (row == m_Table.m_Count) return;
    std::memcpy(component, m_Table.Find(column.Type, m_Table.m_Count), column.Size);
    m_Table.m_Entities[row] = last;
    m_RowOf[last.Index] = row;
}

} // namespace Engine
