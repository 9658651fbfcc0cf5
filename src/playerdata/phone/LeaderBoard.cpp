/*
 * Sends scores to the server's leader boards, reads boards and rankings from its replies, and
 * turns types, ranks and scores into what is shown. Replies go through ReadRows, which checks each
 * row by itself, so a bad one costs only itself. Scores travel as text, and the type of a board
 * decides how that text is read. An absent result means that the reply was no list, while an empty
 * list is a valid answer.
 */
#include "playerdata/phone/LeaderBoard.h"

#include "engine/assets/Json.h"
#include "engine/core/Format.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/NumericalSetup.h"
#include "tables/Words.h"
#include "tables/levels/ChallengeLevelDatabase.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

namespace Dusktide {

namespace {

constexpr const char* HonorKey = "[LeaderBoard.0fea2d31c64418c20889c65148545c32]";
constexpr const char* StreetsKey = "[LeaderBoard.ceac34ef3a597ee6ef54deb22065bb47]";
constexpr const char* UpgradesKey = "[LeaderBoard.49ad29b008ae5aa04cfbb0a27f744199]";
constexpr const char* TimedComicKey = "[LeaderBoard.bab1f7fa25368be53bd32444f47120f4]";
constexpr const char* EndLessComicKey = "[LeaderBoard.c74451d0f0de074aec72d6ee5c54e483]";
constexpr const char* HonorLevelKey = "[LeaderBoard.e40214dbb9f61c4663e011a5f3ca70ec]";
constexpr const char* WonKey = "[LeaderBoard.b630c2831c820191b09a7a0a0e1c9517]";
constexpr const char* LevelsKey = "[LeaderBoard.aa929b37aa0dd82dfa654113c3365ec6]";
constexpr const char* WaveKey = "[LeaderBoard.2416c113b7ab2c017249c6c21dd19437]";

// Score stays text, since its meaning depends on the board.
struct LeaderBoardUploadData {
    std::string PlayerId, LeaderBoardName, Score;
    Dusktide::BattleConfig BattleConfig;
};
REFLECT(LeaderBoardUploadData, PlayerId, LeaderBoardName, Score, BattleConfig)

BattleConfig PresentBattleConfig() {
    UserData& player = UserData::Instance();
    const auto total = [&](UpgradeType type) {
        // Searches instead of indexing, so asking for a type without upgrades gives 0 and adds
        // nothing to the player's map.
        const auto found = player.UpgradeTypeTotalLevel.find(type);
        return found == player.UpgradeTypeTotalLevel.end() ? 0 : found->second;
    };
    BattleConfig config;
    // LevelSeconds may be unset, and the time is then 0.
    config.Time = LeaderBoard::LevelSeconds ? LeaderBoard::LevelSeconds() : 0;
    config.TeamConfig = player.GetSelectTeam().UnitIds;
    config.SkillConfig = {player.EquipCharacterSkill.SkillA, player.EquipCharacterSkill.SkillB};
    config.AbilitySkillLevel = total(UpgradeType::Ability);
    config.PhysiqueSkillLevel = total(UpgradeType::Physique);
    config.BuildingSkillLevel = total(UpgradeType::Building);
    return config;
}

// The whole text has to be the number: "12" is read, but "12a", " 12", "+12", an empty text and a
// value too large for T give nothing.
template <class T> std::optional<T> ReadNumber(std::string_view text) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::string ComicTitle(const LeaderBoardType& board, const char* fallback) {
    // The id is the part of Name before the first space, so "12 3" gives 12. Without a space the
    // whole name is tried.
    const auto id = ReadNumber<int>(std::string_view(board.Name).substr(0, board.Name.find(' ')));
    const auto* comic = id ? ConfigComponent::Get<ChallengeLevelDatabase>()->FindLevelDataConfig(*id) : nullptr;
    if (comic) return comic->Title;
    KorvaneFramework::Log::Error("The board {0} is about no comic that this game knows", board.Name);
    return Words(fallback);
}

template <class T> std::optional<std::vector<T>> ReadRows(const std::string& reply) {
    // Parsing is told not to throw; broken JSON gives a discarded value, which is no array and
    // ends at the next check.
    const auto list = nlohmann::json::parse(reply, nullptr, false);
    if (!list.is_array()) return {};
    std::vector<T> rows;
    for (const auto& row : list) {
        try { // only texts and numbers belong into a row; lists may be nested without end
            // Looks at the direct children only, and a single list or object among them is enough
            // to make the row not flat.
            const bool isFlat =
                std::none_of(row.begin(), row.end(), [](const auto& each) { return each.is_structured(); });
            // Inside the try, so that a row which can't be converted is logged and the rest are
            // still read.
            rows.push_back(Engine::FromJson<T>(isFlat ? row.dump() : "", Engine::JsonOrigin::Outside));
        } catch (const std::exception& mistake) {
            KorvaneFramework::Log::Warning("A row of a board is left out: {0}", std::string(mistake.what()));
        }
    }
    return rows;
}

// Takes the place of a date on a board that has no limit on that side.
constexpr const char* Open = "-1";

} // namespace

// ReadBoards asks this first. IsExpired treats a date that can't be parsed as no limit, so a
// garbled EndTime would otherwise keep a board running for good.
bool LeaderBoardType::IsReadable() const {
    const auto isDate = [](const std::string& text) { return text == Open || Engine::DateTime::Parse(text); };
    return isDate(StartTime) && isDate(EndTime);
}

// Also true for a board that hasn't started yet. An EndTime at midnight on the 5th keeps the board
// running until midnight on the 6th.
bool LeaderBoardType::IsExpired(Engine::DateTime now) const {
    const auto start = Engine::DateTime::Parse(StartTime), end = Engine::DateTime::Parse(EndTime);
    return (start && now <= *start) || (end && now >= *end + Engine::TimeSpan::Days(1)); // the last day counts
}

void LeaderBoard::UploadLeaderBoardData(const std::string& board, const std::string& score) {
    using namespace KorvaneFramework::Runtime;
    UserData& player = UserData::Instance();
    auto* server = Game::Server;
    if (server && !BuildConfiguration::Instance().LogicDomain.empty())
        server->UploadData(board,
                           Engine::ToJson(LeaderBoardUploadData{player.PlayerId, board, score, PresentBattleConfig()}));
    // Counted for the player even when there is no server or no LogicDomain and nothing is
    // uploaded.
    player.AnalyzeData.EventKey(board, score);
}

std::string LeaderBoard::GetLeaderBoardTypeName(const LeaderBoardType& board) {
    if (board.Type == "HonorLevel") return Words(HonorKey);
    if (board.Type == "LevelProgress") return Words(StreetsKey);
    if (board.Type == "Upgrade") return Words(UpgradesKey);
    if (board.Type == "Normal") return ComicTitle(board, TimedComicKey);
    if (board.Type == "EndLess") return ComicTitle(board, EndLessComicKey);
    return {};
}

// Ranks count from 0, and -1 has an icon of its own. Any other number, negative ones included,
// gets the common icon.
std::string LeaderBoard::GetLeaderBoardRankSpriteName(int rank) {
    switch (rank) {
    case -1:
        return "icon_ranking_failed";
    case 0:
        return "icon_ranking_first";
    case 1:
        return "icon_ranking_second";
    case 2:
        return "icon_ranking_third";
    default:
        return "icon_ranking_else";
    }
}

std::string LeaderBoard::GetLeaderBoardRankScore(const std::string& type, const std::string& score) {
    if (type == "HonorLevel") {
        const auto points = ReadNumber<int64_t>(score);
        // Points that can't be read give an empty text, as no level can be worked out from them.
        if (!points) return {};
        return Engine::Format(Words(HonorLevelKey), NumericalSetup::GetHonorLevel(*points).Level);
    }
    if (type == "LevelProgress") return Engine::Format(Words(WonKey), score);
    if (type == "Upgrade") return Engine::Format(Words(LevelsKey), score);
    if (type == "EndLess") return Engine::Format(Words(WaveKey), score);
    // Normal scores are milliseconds: 83500 is shown as 83.5 seconds, and the division by 1000.0
    // keeps the fraction. An unreadable time, or the score of an unknown type, is shown as it
    // came.
    const auto milliseconds = type == "Normal" ? ReadNumber<int>(score) : std::nullopt;
    return milliseconds ? Engine::Format("{0}s", *milliseconds / 1000.0) : score;
}

// Running boards keep the order of the reply; expired ones follow in reverse. From A running, B
// expired, C expired, D running comes A, D, C, B.
std::optional<LeaderBoard::Boards> LeaderBoard::ReadBoards(const std::string& reply, Engine::DateTime now) {
    auto boards = ReadRows<LeaderBoardType>(reply);
    if (!boards) return {};
    Boards running, expired;
    for (LeaderBoardType& board : *boards) {
        if (!board.IsReadable()) continue;
        if (board.IsExpired(now))
            expired.insert(expired.begin(), std::move(board)); // the latest first
        else
            running.push_back(std::move(board));
    }
    running.insert(running.end(), expired.begin(), expired.end());
    return running;
}

// Rows stay in the order of the reply; nothing is sorted here.
std::optional<LeaderBoard::Ranking> LeaderBoard::ReadRanking(const std::string& reply) {
    return ReadRows<LeaderBoardItemData>(reply);
}

} // namespace Dusktide
