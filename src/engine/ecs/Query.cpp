/*
 * Turns a set of wanted, unwanted and changed components into runs of table rows, numbered through
 * from 0 so that a loop can be cut anywhere. Refresh has to come first: it brings the list of
 * matching tables up to date, fills m_Filled and stamps the columns that the loop will write.
 * Queries that involve rare components or go one by one pick their rows singly; the others take
 * whole tables.
 */
#include "engine/ecs/Query.h"

#include "engine/ecs/Linked.h"

namespace Engine {
namespace {

bool IsRareType(ComponentId type) { return ComponentType::Of(type).IsRare; }

} // namespace

Query::Query(QueryTypes types) : m_Types(std::move(types)) {
    std::ranges::copy_if(m_Types.All, std::back_inserter(m_Rare), IsRareType);
    std::ranges::copy_if(m_Types.None, std::back_inserter(m_RareNone), IsRareType);
    std::ranges::copy_if(m_Types.Any, std::back_inserter(m_RareAny),
                         [](const ComponentSet& any) { return std::ranges::any_of(any, IsRareType); });
    m_IsPicky = m_Types.OneByOne || !m_Rare.empty() || !m_RareNone.empty() || !m_RareAny.empty();
}

int Query::Refresh(const EntityStore& store, uint32_t changedSince) {
    m_Store = &store;
    m_Filled.clear();
    if (m_IsPicky) {
        PickRows(changedSince);
    } else {
        FindTables(store);
        int rows = 0;
        for (Table* table : m_Tables) {
            if (!table->Count() || !IsChanged(*table, changedSince)) continue;
            m_Filled.push_back({table, 0, table->Count(), rows});
            rows += table->Count();
        }
    }
    // Stamping comes after the tables were checked for changes, so a loop doesn't select a table
    // because of its own coming writes. Parts of one table that follow each other are stamped
    // once.
    const Table* last = nullptr;
    for (const Filled& filled : m_Filled) {
        if (filled.Table == std::exchange(last, filled.Table)) continue;
        for (ComponentId type : m_Types.Written)
            if (Table::Column* column = filled.Table->Find(type)) column->Written = store.Clock;
    }
    // Tables with 3, 0 and 5 rows give parts that start at 0 and 3, the empty one being skipped;
    // the last part then yields 3 + 5 = 8 rows.
    return m_Filled.empty() ? 0 : m_Filled.back().Index + m_Filled.back().Count;
}

void Query::FindTables(const EntityStore& store) {
    if (m_Generation != store.Generation()) {
        m_Tables.clear();
        m_IsOurs.clear();
        m_Generation = store.Generation();
    }
    // m_IsOurs has one entry per table already looked at, so its size is the number of the next
    // new one. This relies on tables only being appended within a generation.
    while (m_IsOurs.size() < store.Tables().size()) {
        Table& table = *store.Tables()[m_IsOurs.size()];
        m_IsOurs.push_back(Matches(table));
        if (m_IsOurs.back()) m_Tables.push_back(&table);
    }
}

// Whoever has the rarest component is looked at, one after the other.
void Query::PickRows(uint32_t changedSince) {
    // Joins a row to the last part if it follows directly in the same table: rows 2, 3, 4 and 6
    // become a part of three at index 0 and a part of one at index 3. One-by-one loops get a part
    // for each row.
    const auto pick = [this](Table* table, int row, int count) {
        const int index = m_Filled.empty() ? 0 : m_Filled.back().Index + m_Filled.back().Count;
        Filled* last = m_Filled.empty() || m_Types.OneByOne ? nullptr : &m_Filled.back();
        if (last && last->Table == table && last->Row + last->Count == row)
            last->Count += count;
        else
            m_Filled.push_back({table, row, count, index});
    };
    FindTables(*m_Store);
    m_LeftOut.clear();
    for (ComponentId type : m_RareNone)
        if (const Annex* annex = m_Store->AnnexOf(type); annex && annex->Count()) m_LeftOut.push_back(annex);
    if (m_Rare.empty()) {
        const bool takesAll = m_RareAny.empty() && m_LeftOut.empty();
        for (Table* table : m_Tables) {
            if (!table->Count() || !IsChanged(*table, changedSince)) continue;
            if (takesAll && !m_Types.OneByOne) {
                pick(table, 0, table->Count());
                continue;
            }
            for (int row = 0; row < table->Count(); ++row)
                if (takesAll || HasRareOnes(table->Entities()[row])) pick(table, row, 1);
        }
        return;
    }
    const Annex* rarest = nullptr;
    for (ComponentId type : m_Rare) {
        const Annex* annex = m_Store->AnnexOf(type);
        // Every type in m_Rare is required, so if nobody has one of them, nobody matches and
        // m_Filled stays empty.
        if (!annex || !annex->Count()) return;
        if (!rarest || annex->Count() < rarest->Count()) rarest = annex;
    }
    for (int i = 0; i < rarest->Count(); ++i) {
        const Entity entity = rarest->At(i);
        Table* table = m_Store->TableOf(entity);
        // FindTables must have run before, or a new table's number would lie beyond the end of
        // m_IsOurs.
        if (m_IsOurs[table->Number()] && HasRareOnes(entity) && IsChanged(*table, changedSince))
            pick(table, m_Store->RowOf(entity), 1);
    }
}

bool Query::HasRareOnes(Entity entity) const {
    const auto hasRare = [&](ComponentId type) { return m_Store->FindRare(entity, type) != nullptr; };
    // A group of m_RareAny may mix rare and ordinary components, so this looks in both places.
    const auto has = [&](ComponentId type) { return m_Store->Find(entity, type) != nullptr; };
    return std::ranges::none_of(m_LeftOut, [&](const Annex* annex) { return annex->Has(entity); }) &&
           std::ranges::all_of(m_Rare, hasRare) &&
           std::ranges::all_of(m_RareAny, [&](const ComponentSet& any) { return std::ranges::any_of(any, has); });
}

// Finds the first part that starts after the row and steps back one. With parts at 0 and 3, row 4
// belongs to the second. There must be at least one part, and the row must not be negative.
const Query::Filled* Query::FilledAt(int row) const {
    const auto after = std::upper_bound(m_Filled.begin(), m_Filled.end(), row,
                                        [](int wanted, const Filled& filled) { return wanted < filled.Index; });
    return &*(after - 1);
}

// As far as the table can tell.
bool Query::Matches(Table& table) const {
    const auto has = [&](ComponentId type) { return table.Has(type); };
    const auto mayHave = [&](ComponentId type) { return has(type) || IsRareType(type); };
    const auto mayHaveAny = [&](const ComponentSet& types) { return std::ranges::any_of(types, mayHave); };
    if (!std::ranges::all_of(m_Types.All, mayHave) || std::ranges::any_of(m_Types.None, has)) return false;
    if (!std::ranges::all_of(m_Types.Any, mayHaveAny)) return false;
    const ComponentId hidden = IdOf<TemplateEntity>();
    return !has(hidden) || std::ranges::count(m_Types.All, hidden);
}

bool Query::IsChanged(Table& table, uint32_t since) const {
    if (m_Types.Changed.empty()) return true;
    // The signed difference survives the clock's wrap: written at 2 and asked since 0xFFFFFFFE
    // gives 4, which is later. Equal stamps count as unchanged. Find can't return null, since the
    // Changed filter also puts its types into All.
    return std::any_of(m_Types.Changed.begin(), m_Types.Changed.end(),
                       [&](ComponentId type) { return static_cast<int32_t>(table.Find(type)->Written - since) > 0; });
}

} // namespace Engine
