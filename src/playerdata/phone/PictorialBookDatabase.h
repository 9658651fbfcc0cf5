/*
 * Holds the pages of the collection book in one list for each kind of entry and hands out the list
 * of a kind, which PictorialBookBaseCollection::Config() searches by Id.
 */
#pragma once

#include "playerdata/phone/PictorialBook.h"
#include "tables/levels/GoalReward.h"

#include <memory>

namespace Dusktide {

// A page of the collection book.
struct PictorialBookCollectionConfigBase {
    std::string Icon, Id, Name, Desc;
    std::vector<std::string> SubItem; // ids of its entries
    std::vector<GoalReward> RewardList;
};
REFLECT(PictorialBookCollectionConfigBase, Icon, Id, Name, Desc, SubItem, RewardList)

struct PictorialBookDatabase {
    std::vector<PictorialBookCollectionConfigBase> WeaponValues, UnitValues, LevelValues;

    // Has to return a reference: Config() keeps a pointer to a row after this call.
    const std::vector<PictorialBookCollectionConfigBase>& ValuesOf(PictorialBookType type) const {
        return type == PictorialBookType::Weapon ? WeaponValues
               : type == PictorialBookType::Unit ? UnitValues
                                                 : LevelValues;
    }
};
REFLECT(PictorialBookDatabase, WeaponValues, UnitValues, LevelValues)

} // namespace Dusktide
