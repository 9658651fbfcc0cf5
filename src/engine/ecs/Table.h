#pragma once

#include "engine/ecs/Archetype.h"
#include "engine/ecs/Entity.h"

#include <span>

namespace Engine {

// All entities with exactly the same components: one row each, one column per component.
class Table {
public:
    struct Column {
        ComponentId Type;
        int Size, ElementSize;
        std::byte* Data;
        uint32_t Written; // the store's clock when it last changed
    };

    explicit Table(const ComponentSet& types);
    ~Table();
    Table(const Table&) = delete;

    const ComponentSet& Types() const { return m_Types; }
    int Number() const { return m_Number; } // in its store
    int Count() const { return m_Count; }
    const Entity* Entities() const { return m_Entities; }
    std::span<Column> Columns() { return m_Columns; }

    Column* Find(ComponentId type) {
        const int column = static_cast<size_t>(type) < m_ColumnOf.size() ? m_ColumnOf[type] : -1;
        return column < 0 ? nullptr : &m_Columns[column];
    }
    bool Has(ComponentId type) { return Find(type) != nullptr; }
    void* Find(ComponentId type, int row) {
        const Column* column = Find(type);
        return column ? column->Data + static_cast<size_t>(row) * column->Size : nullptr;
    }

private:
    friend class Annex;
    friend class EntityStore;
    struct Neighbour {
        ComponentId Type;
        Table* With; // this table's components and one more, or one less
        Table* Without;
    };

    int AddRows(int count); // returns the first; their contents are undefined
    void Grow(int capacity);

    ComponentSet m_Types;
    std::vector<Column> m_Columns;
    std::vector<int16_t> m_ColumnOf; // by component
    std::vector<Neighbour> m_Neighbours;
    Entity* m_Entities = nullptr;
    std::byte* m_Memory = nullptr; // one block holds the entities and all columns
    int m_Count = 0, m_Capacity = 0, m_Number = 0;
};

} // namespace Engine
