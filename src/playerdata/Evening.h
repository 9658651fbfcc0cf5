#pragma once

#include "tables/Event.h"
#include "tables/levels/GoalReward.h"

#include <map>
#include <set>

namespace Dusktide {

// What the player has yet to hear at home, and what he has had of it since the last battle. ComingHome tells it.
struct Evening {
    struct Gift {
        GoalRewardType Type{};
        int Id = 0; // of the zombie, skill or thing; of a zombie's full experience, the zombie
        bool operator==(const Gift&) const = default;
    };
    std::vector<Gift> Gifts;                   // won, and not introduced yet
    std::map<std::string, std::set<int>> Told; // events of a story whose other ones wait, by their place in it
    std::set<EventKind> Had;                   // the talk, the lesson, the call

    void Introduce(Gift gift) {
        if (std::ranges::count(Gifts, gift) == 0) Gifts.push_back(gift);
    }
};
REFLECT(Evening::Gift, Type, Id)
REFLECT(Evening, Gifts, Told, Had)

} // namespace Dusktide
