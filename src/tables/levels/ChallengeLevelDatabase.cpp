/*
 * Finds a challenge level by its id, walking through the groups in the order of the table.
 */
#include "tables/levels/ChallengeLevelDatabase.h"

namespace Dusktide {

// If an Id occurs twice, the first one wins; an unknown id gives null. The result points into the
// table itself.
const ChallengeLevelData* ChallengeLevelDatabase::FindLevelDataConfig(int id) const {
    for (const ChallengeLevelGroupConfig& group : Values)
        for (const ChallengeLevelData& level : group.LevelDatas)
            if (level.LevelConfig.Id == id) return &level;
    return nullptr;
}

} // namespace Dusktide
