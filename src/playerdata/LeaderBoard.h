#pragma once

#include "playerdata/UserData.h"

namespace Dusktide {

struct LeaderBoard {
    // Remembers the player's latest score on a board.
    static void UploadLeaderBoardData(const std::string& board, const std::string& score) {
        UserData::Instance().AnalyzeData.EventKey(board, score);
    }
};

} // namespace Dusktide
