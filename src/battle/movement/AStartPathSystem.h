#pragma once

#include "battle/map/Regions.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/KeyIndex.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Answers everybody who asks for a path. Paths lead around crowds of the other side. Those who go from the same cell to
// the same cell share one search.
class AStartPathSystem final : public System {
    struct Way {
        Int2 Start, End;
        int IsZombie; // crowds of humans make it longer; for all others crowds of zombies

        friend bool operator==(const Way&, const Way&) = default;
    };
    static constexpr int NoSearch = -1, Waits = -2; // until a door opens: nobody can stand where it wants to go

    static constexpr int CellsSearchedInVain = 20'000; // a frame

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
    PathCosts m_Costs[2];      // by Way::IsZombie
    Regions m_Regions;
};

} // namespace Dusktide
