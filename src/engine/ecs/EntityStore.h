#pragma once

#include "engine/ecs/Annex.h"

#include <memory>
#include <unordered_map>

namespace Engine {

// Where entities and their components live. Everything here that changes which entities or components exist runs on
// the main thread, between loops.
class EntityStore {
public:
    EntityStore();

    bool Exists(Entity entity) const { return TableOf(entity) != nullptr; }
    Table* TableOf(Entity entity) const {
        const Slot* slot = Find(entity);
        return slot ? slot->Table : nullptr;
    }
    // Nothing when the entity is gone or lacks the component.
    void* Find(Entity entity, ComponentId type) const {
        return ComponentType::Of(type).IsRare ? FindRare(entity, type) : FindCommon(entity, type);
    }
    void* FindCommon(Entity entity, ComponentId type) const {
        const Slot* slot = Find(entity);
        return slot && slot->Table ? slot->Table->Find(type, slot->Row) : nullptr;
    }
    void* FindRare(Entity entity, ComponentId type) const {
        Annex* annex = AnnexOf(type);
        return annex && Exists(entity) ? annex->Find(entity) : nullptr;
    }
    template <class T> const T* TryGet(Entity entity) const {
        if constexpr (IsRare<T>)
            return static_cast<const T*>(FindRare(entity, IdOf<T>()));
        else
            return static_cast<const T*>(FindCommon(entity, IdOf<T>()));
    }
    int RowOf(Entity existing) const { return m_Slots[existing.Index].Row; }
    void MarkWritten(Entity entity, ComponentId type) const;

    // A handle that is good to store anywhere; the entity exists once it is placed.
    Entity Reserve();
    bool IsReserved(Entity entity) const {
        const Slot* slot = Find(entity);
        return slot && !slot->Table;
    }
    void Forget(Entity reserved) { Release(reserved.Index); }
    void Place(std::span<const Entity> reserved, Table& table) { Move(reserved, nullptr, table); }
    void Move(std::span<const Entity> entities, Table* from, Table& to); // new components are zero
    // The linked group (all members, the original too) is copied whole; references within it follow the copies.
    // Without a group the entity alone. Returns all copies, the given one first.
    std::vector<Entity> Clone(Entity original, Entity reserved);
    void Destroy(std::span<const Entity> entities); // with their linked groups
    void DestroyAll(); // also what is only reserved. Afterwards the store behaves like a new one.

    Annex* AnnexOf(ComponentId type) const { // nothing while nobody has had one
        return static_cast<size_t>(type) < m_Annexes.size() ? m_Annexes[type].get() : nullptr;
    }
    bool HasRare(Entity existing) const { // any at all
        return static_cast<size_t>(existing.Index) < m_RareCount.size() && m_RareCount[existing.Index];
    }
    void* AddRare(Entity existing, ComponentId type); // a zero one, unless it is there
    void RemoveRare(Entity existing, ComponentId type);

    // Every step on an entity's way through its components leaves a table behind, and queries look at all of them.
    void DropEmptyTables();

    Table& TableFor(const Archetype& archetype);
    Table& With(Table& table, ComponentId type);
    Table& Without(Table& table, ComponentId type);
    std::span<const std::unique_ptr<Table>> Tables() const { return m_Tables; }
    int Generation() const { return m_Generation; } // changes when tables vanish

    // While a loop runs, handles come from fixed positions of the free list, so that they don't depend on which thread
    // asks first. Afterwards the loop says which positions it used.
    Entity AtPosition(size_t position) const;
    void TakePositions(std::span<const int> countPerBatch);

    uint32_t Clock = 1; // stamps written columns

private:
    struct Slot {
        Engine::Table* Table;
        int Row, Version;
    };

    const Slot* Find(Entity entity) const {
        if (static_cast<size_t>(entity.Index) >= m_Slots.size()) return nullptr;
        const Slot& slot = m_Slots[entity.Index];
        return slot.Version == entity.Version ? &slot : nullptr;
    }
    Table& TableFor(const ComponentSet& types);
    Table::Neighbour& NeighbourOf(Table& table, ComponentId type);
    void RemoveRows(Table& table, std::vector<int>& rows);
    void Release(int index);

    std::vector<Slot> m_Slots;
    std::vector<int> m_Free; // taken from the end
    std::vector<std::unique_ptr<Table>> m_Tables;
    struct HashOfSet {
        size_t operator()(const ComponentSet& set) const;
    };
    std::unordered_map<ComponentSet, Table*, HashOfSet> m_TableOfSet;
    std::unordered_map<const ComponentSet*, Table*> m_TableOfArchetype;
    std::vector<std::unique_ptr<Annex>> m_Annexes; // by component
    std::vector<uint8_t> m_RareCount;              // by entity index
    std::vector<int> m_Rows;                       // scratch
    int m_Generation = 0;
};

} // namespace Engine
