/*
 * Stores the score as text in AnalyzeData under the board's name, while recording is enabled.
 */
#include "playerdata/LeaderBoard.h"

#include "playerdata/UserData.h"

namespace Dusktide {

void LeaderBoard::UploadLeaderBoardData(const std::string& board, const std::string& score) {
    UserData::Instance().AnalyzeData.EventKey(board, score);
}

} // namespace Dusktide
