#pragma once

#include "playerdata/ApplicationData.h"

namespace Dusktide {

struct LeaderBoard final : IApplicationData {
    // Remembers the player's latest score on a board.
    static void UploadLeaderBoardData(const std::string& board, const std::string& score);
};
REFLECT_DERIVED(LeaderBoard, IApplicationData)

} // namespace Dusktide
