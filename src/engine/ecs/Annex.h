#pragma once

#include "engine/ecs/Table.h"

namespace Engine {

// All rare components of one type, beside the tables: who gets or loses one stays in its table. Without this, fifty
// kinds of units with ten buffs would live in hundreds of tables, of a few entities each.
class Annex {
public:
    explicit Annex(ComponentId type) : m_Table({type}) {}

    int Count() const { return m_Table.Count(); }
    Entity At(int row) const { return m_Table.Entities()[row]; }
    bool Has(Entity existing) const {
        return static_cast<size_t>(existing.Index) < m_RowOf.size() && m_RowOf[existing.Index] >= 0;
    }
    void* Find(Entity entity) { // of one that exists
        const int row = static_cast<size_t>(entity.Index) < m_RowOf.size() ? m_RowOf[entity.Index] : -1;
        return row < 0 ? nullptr : m_Table.Find(m_Table.Types()[0], row);
    }
    void* Add(Entity entity); // see EntityStore
    void Remove(Entity entity);

private:
    Table m_Table;
    std::vector<int> m_RowOf; // by entity index; -1: none
};

} // namespace Engine
