#pragma once

#include "engine/core/DateTime.h"
#include "playerdata/phone/ApplicationData.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Dusktide {

// How a player fought when he made his score.
struct BattleConfig {
    float Time = 0; // seconds
    std::vector<int> TeamConfig, SkillConfig;
    int AbilitySkillLevel = 0, PhysiqueSkillLevel = 0, BuildingSkillLevel = 0;
};
REFLECT(BattleConfig, Time, TeamConfig, SkillConfig, AbilitySkillLevel, PhysiqueSkillLevel, BuildingSkillLevel)

// One of the server's boards.
struct LeaderBoardType {
    std::string Name;               // that of a comic begins with its id
    std::string Type;               // what it ranks: HonorLevel, LevelProgress, Upgrade, Normal or EndLess
    std::string StartTime, EndTime; // "2036-06-01"; "-1" for an open one

    bool IsReadable() const; // its dates are
    bool IsExpired(Engine::DateTime now) const;
};
REFLECT(LeaderBoardType, Name, Type, StartTime, EndTime)

// A player on a board.
struct LeaderBoardItemData {
    std::string PlayerId; // whoever knows it can load that player's game: never shown
    std::string Name;
    std::string Title; // JSON of a UserTitle
    std::string Score;
};
REFLECT(LeaderBoardItemData, PlayerId, Name, Title, Score)

struct LeaderBoard final : IApplicationData {
    // Sends the score, with the way the player fights, and remembers it as his latest on that board.
    static void UploadLeaderBoardData(const std::string& board, const std::string& score);
    static inline std::function<float()> LevelSeconds; // of the battle that runs, or the last one

    static std::string GetLeaderBoardTypeName(const LeaderBoardType& board);
    static std::string GetLeaderBoardRankSpriteName(int rank); // from 0; -1: not ranked
    static std::string GetLeaderBoardRankScore(const std::string& type, const std::string& score);

    // What the server answers; nothing when it is no list. Rows that make no sense are left out.
    using Boards = std::vector<LeaderBoardType>;
    using Ranking = std::vector<LeaderBoardItemData>;
    static std::optional<Boards> ReadBoards(const std::string& reply, Engine::DateTime now); // expired ones last
    static std::optional<Ranking> ReadRanking(const std::string& reply);
};
REFLECT_DERIVED(LeaderBoard, IApplicationData)

} // namespace Dusktide
