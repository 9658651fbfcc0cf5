#pragma once

#include "engine/ecs/EntityStore.h"

namespace Engine {

// Which entities a loop or a count is about.
struct QueryTypes {
    ComponentSet All, None, Changed;
    std::vector<ComponentSet> Any; // one or more of each
    ComponentSet Written;          // asks for nothing, but counts as changed when the loop runs
    bool OneByOne = false;         // the loop uses components that don't lie one behind the other

    friend bool operator==(const QueryTypes&, const QueryTypes&) = default;
};

// Filters, given before a loop's body: ForEach(With<FireTerrain>, Without<Dead>, [=](…) { … });
template <class... T> struct WithFilter {
    static void Describe(QueryTypes& types) { (types.All.push_back(IdOf<T>()), ...); }
};
template <class... T> struct WithoutFilter {
    static void Describe(QueryTypes& types) { (types.None.push_back(IdOf<T>()), ...); }
};
template <class... T> struct WithAnyFilter {
    static void Describe(QueryTypes& types) { types.Any.push_back({IdOf<T>()...}); }
};
// Only where one of them may have been written since the system's previous update (by whole tables, not by entity).
template <class... T> struct ChangedFilter {
    static_assert(!(IsRare<T> || ...), "nobody keeps books about rare components");
    static void Describe(QueryTypes& types) {
        (types.All.push_back(IdOf<T>()), ...);
        (types.Changed.push_back(IdOf<T>()), ...);
    }
};
template <class... T> inline constexpr WithFilter<T...> With{};
template <class... T> inline constexpr WithoutFilter<T...> Without{};
template <class... T> inline constexpr WithAnyFilter<T...> WithAny{};
template <class... T> inline constexpr ChangedFilter<T...> Changed{};

// The tables that match, found once and kept up to date.
class Query {
public:
    struct Part {
        const EntityStore* Store;
        Engine::Table* Table;
        int Row, Count;
    };

    explicit Query(QueryTypes types);
    const QueryTypes& Types() const { return m_Types; }

    // Looks up who matches now; the rows below are numbered through all tables.
    int Refresh(const EntityStore& store, uint32_t changedSince);
    template <class Visit> void ForEachPart(int row, int count, const Visit& visit) const { // visit(part, index)
        for (const Filled* filled = FilledAt(row); count > 0; ++filled) {
            const int inTable = row - filled->Index, rows = std::min(count, filled->Count - inTable);
            visit(Part{m_Store, filled->Table, filled->Row + inTable, rows}, row);
            row += rows;
            count -= rows;
        }
    }

private:
    struct Filled {
        Engine::Table* Table;
        int Row, Count;
        int Index; // of its first row among all
    };

    const Filled* FilledAt(int row) const;
    void FindTables(const EntityStore& store);
    void PickRows(uint32_t changedSince);
    bool HasRareOnes(Entity entity) const;
    bool Matches(Table& table) const;
    bool IsChanged(Table& table, uint32_t since) const;

    QueryTypes m_Types;
    const EntityStore* m_Store = nullptr;
    ComponentSet m_Rare, m_RareNone;     // the rare ones of All and None
    std::vector<const Annex*> m_LeftOut; // those of None that anybody has now
    std::vector<ComponentSet> m_RareAny; // those of Any with rare ones among them
    bool m_IsPicky;                      // not everybody in a table matches
    std::vector<Table*> m_Tables;
    std::vector<char> m_IsOurs;   // by the table's number
    std::vector<Filled> m_Filled; // the rows that match
    int m_Generation = 0;
};

} // namespace Engine
