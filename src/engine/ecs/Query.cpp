#include "engine/ecs/Query.h"

#include "engine/ecs/Linked.h"

namespace Engine {

Query::Query(QueryTypes types) : m_Types(std::move(types)) {}

int Query::Refresh(const EntityStore& store, uint32_t changedSince) {
    if (m_Generation != store.Generation()) {
        m_Tables.clear();
        m_Seen = 0;
        m_Generation = store.Generation();
    }
    for (; m_Seen < store.Tables().size(); ++m_Seen)
        if (Table& table = *store.Tables()[m_Seen]; Matches(table)) m_Tables.push_back(&table);

    m_Filled.clear();
    int rows = 0;
    for (Table* table : m_Tables) {
        if (!table->Count() || !IsChanged(*table, changedSince)) continue;
        m_Filled.push_back({table, rows});
        rows += table->Count();
        for (ComponentId type : m_Types.Written)
            if (Table::Column* column = table->Find(type)) column->Written = store.Clock;
    }
    return rows;
}

Query::Part Query::PartAt(int row, int maxCount) const {
    const auto after = std::upper_bound(m_Filled.begin(), m_Filled.end(), row,
                                        [](int wanted, const Filled& filled) { return wanted < filled.First; });
    const auto& [table, first] = *(after - 1);
    return {table, row - first, std::min(maxCount, table->Count() - (row - first))};
}

bool Query::Matches(Table& table) const {
    const auto has = [&](ComponentId type) { return table.Has(type); };
    const auto hasAny = [&](const ComponentSet& types) { return std::any_of(types.begin(), types.end(), has); };
    if (!std::all_of(m_Types.All.begin(), m_Types.All.end(), has) || hasAny(m_Types.None)) return false;
    if (!std::all_of(m_Types.Any.begin(), m_Types.Any.end(), hasAny)) return false;
    const ComponentId hidden = IdOf<TemplateEntity>();
    return !has(hidden) || std::count(m_Types.All.begin(), m_Types.All.end(), hidden);
}

bool Query::IsChanged(Table& table, uint32_t since) const {
    if (m_Types.Changed.empty()) return true;
    return std::any_of(m_Types.Changed.begin(), m_Types.Changed.end(),
                       [&](ComponentId type) { return static_cast<int32_t>(table.Find(type)->Written - since) > 0; });
}

} // namespace Engine
