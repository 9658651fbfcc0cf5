#include "battle/combat/BulletData.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/map/Regions.h"
#include "battle/movement/PathFollow.h"
#include "battle/units/StaticUnit.h"
#include "engine/ecs/KeyIndex.h"
#include "engine/ecs/Step.h"
#include "tables/Constant.h"

#include <numeric>

namespace Dusktide {
namespace {

// Joins a way that leads back to a cell of the old path. That cell itself is left out: the old path goes on after it.
void Splice(Buffer<PathPos>& path, std::span<const Int2> way) {
    if (way.empty()) return;
    for (int i = path.Length() - 1; i >= 0; --i) {
        if (path[i].Value != way.front()) continue;
        path.Resize(i);
        break;
    }
    for (Int2 cell : way.subspan(1)) path.Add({cell});
}

// Leaves the ends and the corners.
void Floyd(Buffer<PathPos>& path) {
    const auto step = [&](int i) { return path[i].Value - path[i + 1].Value; };
    const auto isStraight = [](Int2 a, Int2 b) { return a.X * b.Y == a.Y * b.X && a.X * b.X + a.Y * b.Y > 0; };
    int kept = 0;
    for (int i = 0; i < path.Length(); ++i) {
        const bool isEnd = i == 0 || i == path.Length() - 1;
        if (isEnd || !isStraight(step(i - 1), step(i))) path[kept++] = path[i];
    }
    path.Resize(kept);
}

} // namespace

// Answers everybody who asks for a path. Paths lead around crowds of the other side. Those who go from the same cell to
// the same cell share one search.
class AStartPathSystem final : public System {
    struct Way {
        Int2 Start, End;
        int IsZombie; // crowds of humans make it longer; for all others crowds of zombies

        friend bool operator==(const Way&, const Way&) = default;
    };
    static constexpr int NoSearch = -1, Waits = -2; // until a door opens: nobody can stand where it wants to go

    static constexpr int CellsAFrame = 40'000; // to search

    void OnUpdate() override;
    void FindPaths();
    void Search();
    void PrepareCosts();
    void ChooseDue();
    void ClearResults();

    KeyIndex<Way> m_Searches;
    std::vector<int> m_SearchOf; // of each asker
    std::vector<std::vector<Int2>> m_Ways;
    std::vector<char> m_IsDue; // by search; the others wait for a later frame
    std::vector<int> m_CellsSearched;
    float m_Searched = 0.5f; // of the map, by one search lately
    PathCosts m_Costs[2];    // by Way::IsZombie
};

void AStartPathSystem::OnUpdate() {
    if (MapSystem::DataValid) FindPaths();
    ClearResults();
}

void AStartPathSystem::FindPaths() {
    constexpr auto canBeAnswered = Without<PathFindingSuccess, PathFindingFailed, Dead, DestroyTag>;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;

    m_Searches.Clear();
    m_SearchOf.clear();
    ForEachInOrder(With<PathFollow, Buffer<PathPos>>, canBeAnswered,
                   [&](const PathFindingParams& request, const TeamId& team) {
                       int search = NoSearch;
                       if (!request.IsSamePos() && grid.IsInGrid(request.StartPos) && grid.IsInGrid(request.EndPos))
                           search = grid.GetGridObject(request.EndPos).IsPassable()
                                        ? m_Searches.Insert({request.StartPos, request.EndPos,
                                                             team.Value == Constant::PlayerZombieTeamId})
                                        : Waits;
                       m_SearchOf.push_back(search);
                   });
    if (m_SearchOf.empty()) return;
    Search();

    ForEach(canBeAnswered, [&](Entity entity, int index, const PathFindingParams& request, const TeamId&,
                               PathFollow& follow, Buffer<PathPos>& path) {
        const int search = m_SearchOf[index];
        if (search == Waits || (search >= 0 && !m_IsDue[search])) return;
        Commands().Remove<PathFindingParams>(entity);
        if (request.IsSamePos()) {
            path = {{request.StartPos}};
            follow.PathNodeIndex = 0;
        } else if (search == NoSearch) {
            return;
        } else {
            if (!request.Continue) {
                path.Clear();
                for (Int2 cell : m_Ways[search]) path.Add({cell});
            } else {
                Splice(path, m_Ways[search]);
            }
            Floyd(path);
            follow.PathNodeIndex = std::max(path.Length() - 2, -1);
        }
        if (!request.Continue || request.IsSamePos()) follow.EndWorldPos = request.EndWorldPos;
        if (path.Empty()) return Commands().Add<PathFindingFailed>(entity);
        follow.StartFollow = true;
        Commands().Add<PathFindingSuccess>(entity);
    });
}

void AStartPathSystem::Search() {
    const std::vector<Way>& ways = m_Searches.Keys();
    if (ways.empty()) return;
    PrepareCosts();
    ChooseDue();
    if (m_Ways.size() < ways.size()) m_Ways.resize(ways.size());
    m_CellsSearched.assign(ways.size(), 0);
    ParallelFor(static_cast<int>(ways.size()), [&](int i) {
        static thread_local PathSearch search;
        if (!m_IsDue[i]) return;
        const auto way = search.Find(m_Costs[ways[i].IsZombie], ways[i].Start, ways[i].End);
        m_Ways[i].assign(way.begin(), way.end());
        m_CellsSearched[i] = search.CellsSearched();
    });
    const int cells = std::accumulate(m_CellsSearched.begin(), m_CellsSearched.end(), 0);
    const auto searches = static_cast<int>(std::count(m_IsDue.begin(), m_IsDue.end(), true));
    const float searched = static_cast<float>(cells) / static_cast<float>(searches * m_Costs[0].Count());
    m_Searched = (m_Searched + searched) / 2;
}

// A crowd that wants through a gate, or where no way leads, has the whole map searched for each of its members and
// would bring the battle to a halt. So it is answered bit by bit, whoever it may be first.
void AStartPathSystem::ChooseDue() {
    const std::vector<Way>& ways = m_Searches.Keys();
    const int count = static_cast<int>(ways.size()), first = Generator().Int(0, count);
    float cells = CellsAFrame;
    m_IsDue.resize(count);
    for (int i = 0; i < count; ++i) {
        const int way = (first + i) % count;
        const bool isReachable = MapSystem::Regions.IsReachable(ways[way].Start, ways[way].End);
        m_IsDue[way] = cells > 0;
        cells -= static_cast<float>(m_Costs[0].Count()) * (isReachable ? m_Searched : 1);
    }
}

void AStartPathSystem::PrepareCosts() {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    PathCosts& ofHumans = m_Costs[0];
    PathCosts& ofZombies = m_Costs[1];
    ofHumans = ofZombies = MapSystem::Regions.Ground();

    for (const QuadrantData& unit : QuadrantSystem::EntityNativeMultiHashMap.Values()) {
        const Int2 cell = grid.GetXY(unit.Pos);
        if (unit.UnitType == UnitType::Other || !grid.IsInGrid(cell)) continue;
        PathCosts& enemies = unit.UnitType == UnitType::Zombie ? ofHumans : ofZombies;
        int& cost = enemies[enemies.IndexOf(cell)];
        if (cost != PathCosts::Blocked) cost += Constant::UnitCost;
    }
}

// The answer is to be seen for one frame.
void AStartPathSystem::ClearResults() {
    ForEach(With<PathFindingSuccess>, [](Entity entity, UnitData& unit) {
        unit.SwitchAnim(UnitAnimType::Move);
        Commands().Remove<PathFindingSuccess>(entity);
    });
    ForEach(With<PathFindingFailed>, [](Entity entity, UnitData& unit) {
        unit.SwitchAnim(UnitAnimType::Idle);
        Commands().Remove<PathFindingFailed>(entity);
    });
    ForEach(WithAny<PathFindingSuccess, PathFindingFailed>, WithAny<StaticUnit, BulletTrackData>, [](Entity entity) {
        Commands().Remove<PathFindingSuccess>(entity);
        Commands().Remove<PathFindingFailed>(entity);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::AStartPathSystem)
