/*
 * Leads from a handle through its slot to a table and a row, with one table for each set of
 * components that are not rare. A reserved entity has a slot but no table until it is placed; Move
 * then carries its row from table to table, while rare components sit in annexes and leave the row
 * alone. Release raises a slot's version, which makes old handles stale. Tables have no gaps:
 * removing rows moves others, so the slots must be updated with them.
 */
#include "engine/ecs/EntityStore.h"

#include "engine/ecs/Linked.h"

#include <atomic>

namespace Engine {
namespace {

// Far from zero, so that the eight bytes of a handle are never those of some ordinary value. Cloning relies on it: it
// finds references by their bytes.
constexpr int FirstVersion = 0x5E000001;
// After this one Release starts over, so an index gets the same version again after 16,777,215
// releases.
constexpr int LastVersion = 0x5EFFFFFF;

template <int Size> void GatherRows(std::byte* to, const std::byte* from, std::span<const int> rows) {
    for (int row : rows) {
        std::memcpy(to, from + static_cast<size_t>(row) * Size, Size);
        to += Size;
    }
}

// Rows 4, 5, 6 can be copied in one piece, 4, 6, 5 can't. A single row counts as consecutive.
bool AreConsecutive(std::span<const int> rows) {
    for (size_t i = 1; i < rows.size(); ++i)
        if (rows[i] != rows[i - 1] + 1) return false;
    return true;
}

void GatherRows(std::byte* to, const std::byte* from, std::span<const int> rows, int size) {
    switch (size) { // copies of a known size are a few instructions
    case 4:
        return GatherRows<4>(to, from, rows);
    case 8:
        return GatherRows<8>(to, from, rows);
    case 12:
        return GatherRows<12>(to, from, rows);
    case 16:
        return GatherRows<16>(to, from, rows);
    case 64:
        return GatherRows<64>(to, from, rows);
    }
    for (int row : rows) {
        std::memcpy(to, from + static_cast<size_t>(row) * size, size);
        to += size;
    }
}

// Redirects references within a cloned group: where the bytes hold the handle of an original, its
// copy is written instead. Handles of entities outside the group stay. The layout of a component
// is unknown here, so each aligned offset is tried, 0 and 4 in a component of 12 bytes, and the
// range of versions sorts out ordinary values before the list is searched.
void FollowCopies(std::byte* bytes, size_t size, std::span<const std::pair<Entity, Entity>> copies) {
    for (size_t at = 0; at + sizeof(Entity) <= size; at += alignof(Entity)) {
        Entity entity;
        std::memcpy(&entity, bytes + at, sizeof entity);
        if (entity.Version < FirstVersion || entity.Version > LastVersion) continue;
        for (const auto& [original, copy] : copies)
            if (entity == original) std::memcpy(bytes + at, &copy, sizeof copy);
    }
}

} // namespace

size_t EntityStore::HashOfSet::operator()(const ComponentSet& set) const {
    uint64_t hash = 0; // size_t has 32 bits in browsers
    for (ComponentId id : set) hash = (hash ^ id) * 0x9E3779B97F4A7C15u;
    // Folds the upper half into the lower one, so that it still counts where size_t keeps only 32
    // bits.
    return static_cast<size_t>(hash ^ hash >> 32);
}

EntityStore::EntityStore() { m_Slots.push_back({nullptr, 0, 0}); } // the null entity's place

// The mark is for the whole column, so it covers all entities of that table.
void EntityStore::MarkWritten(Entity entity, ComponentId type) const {
    // Several loop bodies may do this at once, all with the same value.
    if (Table* table = TableOf(entity))
        if (Table::Column* column = table->Find(type))
            std::atomic_ref(column->Written).store(Clock, std::memory_order_relaxed);
}

Entity EntityStore::Reserve() {
    // Asked before the position is taken, because taking it shifts all positions.
    const Entity entity = AtPosition(0);
    const int one = 1;
    TakePositions({&one, 1});
    return entity;
}

// Tells which handle a coming reservation gets, without changing anything. Free indices come
// first, from the back of the list, then new slots: with 10 slots and the free indices 3 and 7,
// positions 0, 1 and 2 mean 7, 3 and 10.
Entity EntityStore::AtPosition(size_t position) const {
    if (position >= m_Free.size()) return {static_cast<int>(m_Slots.size() + position - m_Free.size()), FirstVersion};
    const int index = m_Free[m_Free.size() - 1 - position];
    return {index, m_Slots[index].Version};
}

// Makes reservations by position final. Batches take turns, so that no two share a position: of
// three batches, the first owns 0, 3, 6 and the second 1, 4, 7. With the counts 2, 0, 1, the
// positions 0, 3 and 2 are used, end is 4, and position 1 is returned to the free list.
void EntityStore::TakePositions(std::span<const int> countPerBatch) {
    const size_t batches = countPerBatch.size();
    size_t end = 0;
    for (size_t batch = 0; batch < batches; ++batch)
        if (countPerBatch[batch]) end = std::max(end, batch + (countPerBatch[batch] - 1) * batches + 1);
    if (!end) return;

    std::vector<int> unused; // of the positions that the fullest batch has stepped over
    // Has to happen before the slots and the free list change, as AtPosition reads both. Going
    // backwards puts the lowest position last in the list, where it is the next to be given out.
    for (size_t position = end; position-- > 0;)
        if (static_cast<int>(position / batches) >= countPerBatch[position % batches])
            unused.push_back(AtPosition(position).Index);
    // New slots for what the free list can't cover: an end of 4 with one free index adds three.
    // They start with the version that AtPosition has promised.
    if (end > m_Free.size()) m_Slots.resize(m_Slots.size() + end - m_Free.size(), {nullptr, 0, FirstVersion});
    m_Free.resize(m_Free.size() - std::min(end, m_Free.size()));
    m_Free.insert(m_Free.end(), unused.begin(), unused.end());
}

void EntityStore::Release(int index) {
    Slot& slot = m_Slots[index];
    slot = {nullptr, 0, slot.Version == LastVersion ? FirstVersion : slot.Version + 1};
    m_Free.push_back(index);
}

// Gives the entities rows at the end of another table, in the order given. Components known to
// both tables are copied, new ones zeroed. Without an old table, everything starts as zero. Each
// entity must be in the old table and be listed only once, as the number of rows is taken off that
// table's count.
void EntityStore::Move(std::span<const Entity> entities, Table* from, Table& to) {
    const int count = static_cast<int>(entities.size());
    if (!count || from == &to) return;
    const int first = to.AddRows(count);
    std::copy(entities.begin(), entities.end(), to.m_Entities + first);
    m_Rows.clear();
    for (Entity entity : entities) {
        Slot& slot = m_Slots[entity.Index];
        m_Rows.push_back(slot.Row);
        slot.Table = &to;
        slot.Row = first + static_cast<int>(m_Rows.size()) - 1;
    }
    const bool consecutive = AreConsecutive(m_Rows);
    for (Table::Column& column : to.m_Columns) {
        // Set before tags are skipped, so that a tag's column counts as written too.
        column.Written = Clock;
        if (!column.Size) continue;
        std::byte* target = column.Data + static_cast<size_t>(first) * column.Size;
        const Table::Column* source = from ? from->Find(column.Type) : nullptr;
        if (!source)
            std::memset(target, 0, static_cast<size_t>(count) * column.Size);
        else if (consecutive)
            std::memcpy(target, source->Data + static_cast<size_t>(m_Rows[0]) * column.Size,
                        static_cast<size_t>(count) * column.Size);
        else
            GatherRows(target, source->Data, m_Rows, column.Size);
    }
    if (!from) return;
    // Lists that were copied as bytes belong to the new row now. Only those without a column in
    // the new table are freed, or their memory would be lost.
    for (const Table::Column& column : from->m_Columns)
        if (column.ElementSize && !to.Has(column.Type))
            for (int row : m_Rows) reinterpret_cast<BufferStorage*>(column.Data)[row].Free();
    // Comes last, since it sorts m_Rows and overwrites the old rows.
    RemoveRows(*from, m_Rows);
}

// The last rows fill the holes, all columns one after the other. What the rows held has been moved or freed.
void EntityStore::RemoveRows(Table& table, std::vector<int>& rows) {
    if (!std::is_sorted(rows.begin(), rows.end())) std::sort(rows.begin(), rows.end());
    // Of ten rows, removing 2, 5 and 8 leaves seven. Holes 2 and 5 lie below that and need
    // filling, while 8 is cut off with the tail. The fillers start at row 7 and step over 8, so 7
    // moves to 2 and 9 to 5.
    const int left = table.m_Count - static_cast<int>(rows.size());
    const auto tail = std::lower_bound(rows.begin(), rows.end(), left); // removed rows that need no filling
    std::vector<std::pair<int, int>> fillings;                          // hole, row that moves there
    auto removed = tail;
    int filler = left;
    for (auto hole = rows.begin(); hole != tail; ++hole, ++filler) {
        for (; removed != rows.end() && *removed == filler; ++removed) ++filler;
        fillings.emplace_back(*hole, filler);
    }
    for (const auto& [hole, row] : fillings) {
        table.m_Entities[hole] = table.m_Entities[row];
        // Without this the handle of the moved entity would lead past the end of the table.
        m_Slots[table.m_Entities[hole].Index].Row = hole;
    }
    for (const Table::Column& column : table.m_Columns)
        for (const auto& [hole, row] : fillings)
            std::memcpy(column.Data + static_cast<size_t>(hole) * column.Size,
                        column.Data + static_cast<size_t>(row) * column.Size, column.Size);
    table.m_Count = left;
}

void* EntityStore::AddRare(Entity existing, ComponentId type) {
    if (static_cast<size_t>(type) >= m_Annexes.size()) m_Annexes.resize(ComponentType::Count());
    if (!m_Annexes[type]) m_Annexes[type] = std::make_unique<Annex>(type);
    if (static_cast<size_t>(existing.Index) >= m_RareCount.size()) m_RareCount.resize(m_Slots.size());
    // The count may rise only for a component that is new, as RemoveRare takes off one for each
    // that was there.
    if (!m_Annexes[type]->Find(existing)) ++m_RareCount[existing.Index];
    return m_Annexes[type]->Add(existing);
}

void EntityStore::RemoveRare(Entity existing, ComponentId type) {
    Annex* annex = AnnexOf(type);
    if (!annex || !annex->Find(existing)) return;
    annex->Remove(existing);
    --m_RareCount[existing.Index];
}

// The original's copy gets the reserved handle and comes first in the result. All copies have
// their handles before any bytes are copied, so references within the group can be redirected
// whichever way they point, including those in the copied group itself.
std::vector<Entity> EntityStore::Clone(Entity original, Entity reserved) {
    std::vector<std::pair<Entity, Entity>> copies{{original, reserved}};
    // A group may list its own root, which has its copy already. Members that are gone are left
    // out.
    if (const auto* group = static_cast<const Buffer<LinkedEntity>*>(Find(original, IdOf<Buffer<LinkedEntity>>())))
        for (LinkedEntity linked : *group)
            if (linked.Value != original && Exists(linked.Value)) copies.emplace_back(linked.Value, Reserve());

    std::vector<Entity> made;
    for (const auto& [from, copy] : copies) {
        // If the original has no such tag, this is its own table.
        Table& to = Without(*TableOf(from), IdOf<TemplateEntity>());
        Place({&copy, 1}, to);
        made.push_back(copy);
        const auto fill = [&](void* target, const void* source, int size, int elementSize) {
            if (elementSize) {
                // The copy needs memory of its own, or both entities would free the same block.
                auto* buffer = static_cast<BufferStorage*>(target);
                *buffer = static_cast<const BufferStorage*>(source)->Copy(elementSize);
                FollowCopies(static_cast<std::byte*>(buffer->Data), static_cast<size_t>(buffer->Length) * elementSize,
                             copies);
            } else if (size) {
                std::memcpy(target, source, size);
                FollowCopies(static_cast<std::byte*>(target), size, copies);
            }
        };
        for (const Table::Column& column : to.Columns())
            fill(Find(copy, column.Type), Find(from, column.Type), column.Size, column.ElementSize);
        for (size_t type = 0; type < m_Annexes.size(); ++type) {
            if (!m_Annexes[type] || !m_Annexes[type]->Find(from)) continue;
            void* target = AddRare(copy, static_cast<int>(type));
            const ComponentType& component = ComponentType::Of(static_cast<int>(type));
            // The source is looked up after AddRare, not before, as that has just added a row to
            // the very table the source lies in.
            fill(target, m_Annexes[type]->Find(from), component.Size, component.ElementSize);
        }
    }
    return made;
}

// Collects the rows of each table first and removes them together at the end, so that no row moves
// while entities are still being looked up. The groups of the given entities go with them, but not
// the groups of their members. An entity listed twice is harmless: its slot has no table the
// second time.
void EntityStore::Destroy(std::span<const Entity> entities) {
    std::vector<std::pair<Table*, std::vector<int>>> rows;
    const auto doom = [&](Entity entity) {
        const Slot* slot = Find(entity);
        if (!slot || !slot->Table) return;
        // The table used last is kept at the back, so a run of entities from one table needs no
        // search.
        if (rows.empty() || rows.back().first != slot->Table) {
            auto known =
                std::find_if(rows.begin(), rows.end(), [&](auto& entry) { return entry.first == slot->Table; });
            if (known == rows.end())
                rows.push_back({slot->Table, {}});
            else
                std::iter_swap(known, rows.end() - 1);
        }
        rows.back().second.push_back(slot->Row);
        for (size_t type = 0; HasRare(entity) && type < m_Annexes.size(); ++type)
            RemoveRare(entity, static_cast<int>(type));
        Release(entity.Index);
    };
    const ComponentId group = IdOf<Buffer<LinkedEntity>>();
    for (Entity entity : entities) {
        // Found before the handle is released. The list can still be read after that, because the
        // rows and their buffers stay untouched until the loop below.
        const auto* linked = static_cast<const Buffer<LinkedEntity>*>(Find(entity, group));
        doom(entity);
        if (linked)
            for (LinkedEntity other : *linked) doom(other.Value);
    }
    for (auto& [table, removed] : rows) {
        // Has to precede RemoveRows, which copies other rows over these.
        for (const Table::Column& column : table->m_Columns)
            for (size_t i = 0; column.ElementSize && i < removed.size(); ++i)
                reinterpret_cast<BufferStorage*>(column.Data)[removed[i]].Free();
        RemoveRows(*table, removed);
    }
}

void EntityStore::DestroyAll() {
    m_Tables.clear();
    m_Annexes.clear();
    m_RareCount.clear();
    m_TableOfSet.clear();
    m_TableOfArchetype.clear();
    // Emptied first, because the loop releases all slots but the null entity's, also those that
    // were free. The slots themselves stay, so that handles from before remain stale.
    m_Free.clear();
    // Backwards, so that index 1 ends up last in the list and is given out first.
    for (int index = static_cast<int>(m_Slots.size()) - 1; index > 0; --index) Release(index);
    ++m_Generation;
}

void EntityStore::DropEmptyTables() {
    constexpr int tolerated = 500;
    const auto isEmpty = [](const auto& table) { return table->Count() == 0; };
    if (std::count_if(m_Tables.begin(), m_Tables.end(), isEmpty) < tolerated) return;
    // Done while the empty tables still exist, as it asks them for their count.
    std::erase_if(m_TableOfSet, [](const auto& entry) { return entry.second->Count() == 0; });
    m_TableOfArchetype.clear();
    std::erase_if(m_Tables, isEmpty);
    for (size_t i = 0; i < m_Tables.size(); ++i) {
        // Neighbours may point to tables that are gone; NeighbourOf finds them again when asked. A
        // table's number is its position in m_Tables, which has shifted.
        m_Tables[i]->m_Neighbours.clear();
        m_Tables[i]->m_Number = static_cast<int>(i);
    }
    ++m_Generation;
}

// The types must be sorted and without repeats, or the same set would get a second table.
Table& EntityStore::TableFor(const ComponentSet& types) {
    Table*& table = m_TableOfSet[types];
    if (table) return *table;
    table = m_Tables.emplace_back(std::make_unique<Table>(types)).get();
    table->m_Number = static_cast<int>(m_Tables.size()) - 1;
    return *table;
}

Table& EntityStore::TableFor(const Archetype& archetype) {
    // The address is enough as a key, since equal archetypes share one set.
    Table*& table = m_TableOfArchetype[&archetype.Types()];
    if (!table) table = &TableFor(archetype.Types());
    return *table;
}

// Finds the pair of tables that differ by just this type, one of them being the given table, and
// remembers it there. For a table of types 1 and 3, asking for 2 makes With the table of 1, 2, 3
// and Without the table itself; asking for 3 makes With the table itself and Without the table of
// 1.
Table::Neighbour& EntityStore::NeighbourOf(Table& table, ComponentId type) {
    for (Table::Neighbour& neighbour : table.m_Neighbours)
        if (neighbour.Type == type) return neighbour;
    ComponentSet types = table.Types();
    const auto at = std::lower_bound(types.begin(), types.end(), type);
    const bool has = at != types.end() && *at == type;
    has ? types.erase(at) : types.insert(at, type);
    Table* other = &TableFor(types);
    return table.m_Neighbours.emplace_back(has ? Table::Neighbour{type, &table, other}
                                               : Table::Neighbour{type, other, &table});
}

// A table that has the type already is its own answer, and Move does nothing between a table and
// itself.
Table& EntityStore::With(Table& table, ComponentId type) { return *NeighbourOf(table, type).With; }
Table& EntityStore::Without(Table& table, ComponentId type) { return *NeighbourOf(table, type).Without; }

} // namespace Engine
