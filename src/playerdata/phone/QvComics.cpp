/*
 * Keeps the comic levels in step with what the server publishes, and the player's best result on
 * each. CheckDicNeedUpdate either refreshes end dates and board names or builds ChallengeLevelDic
 * anew; OfferAll fills it from the tables when no comic is open. An empty LevelEndTime links the
 * two: it marks results made without a published list, which the next rebuild carries over through
 * TakeResult, and that uploads them too.
 */
#include "playerdata/phone/QvComics.h"

#include "framework/debug/Log.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"

#include <algorithm>

namespace Dusktide {
namespace {

// The worst result of each style stands for none at all, so a first real one beats it, and
// HasResult only has to compare with it.
std::shared_ptr<ChallengeProgress> NothingYet(ChallengeLevelStyle style) {
    if (style == ChallengeLevelStyle::EndLess) return std::make_shared<EndLessChallengeProgress>();
    return std::make_shared<NormalChallengeProgress>();
}

// Text that doesn't begin with a number gives 0, which the check for a positive id then turns
// away.
int Number(const std::string& text) { return static_cast<int>(std::strtol(text.c_str(), nullptr, 10)); }

} // namespace

bool ChallengeLevelState::HasResult() const {
    return ChallengeProgress && ChallengeProgress->Progress != NothingYet(LevelStyle)->Progress;
}

bool ChallengeLevelState::TakeResult(int result) {
    if (!ChallengeProgress) ChallengeProgress = NothingYet(LevelStyle);
    const int best = Number(ChallengeProgress->Progress);
    // More waves are better, but fewer milliseconds. With a best time of 61000, 60500 is taken,
    // while 61000 again is not: a tie is neither stored nor uploaded.
    if (LevelStyle == ChallengeLevelStyle::EndLess ? result <= best : result >= best) return false;
    ChallengeProgress->Progress = std::to_string(result);
    if (!LeaderBoardName.empty()) LeaderBoard::UploadLeaderBoardData(LeaderBoardName, ChallengeProgress->Progress);
    return true;
}

int QvComics::NotificationCount() const {
    const auto& today = UserData::Instance().UserWorld.DailyReset.QvComicDailies;
    return static_cast<int>(std::ranges::count_if(today, [](const auto& daily) { return !daily.second.HasGetReward; }));
}

int QvComics::GetContinueDay(std::string_view endTime, Engine::DateTime now) {
    const auto end = Engine::DateTime::Parse(endTime);
    // The cast cuts towards zero. With 1.5 days to go it gives 1, so 2 are left; half a day past
    // the end, -0.5 becomes 0 and 1 is left, and a full day past it none. An unreadable end counts
    // as over.
    return end ? std::max(static_cast<int>((*end - now).TotalDays()) + 1, 0) : 0;
}

void QvComics::CheckDicNeedUpdate(const std::vector<QvComicsSeverData>& published) {
    std::map<int, QvComicsSeverData> comics;
    for (const QvComicsSeverData& comic : published) {
        if (Number(comic.LevelID) > 0 && Engine::DateTime::Parse(comic.EndTime))
            comics.try_emplace(Number(comic.LevelID), comic);
        else
            KorvaneFramework::Log::Warning("The comic {0} until {1} is no comic", comic.LevelID, comic.EndTime);
    }
    const auto isNews = [&](const auto& comic) {
        const auto known = ChallengeLevelDic.find(comic.first);
        if (known == ChallengeLevelDic.end()) return true;
        const std::string& end = known->second.LevelEndTime;
        return end.empty() || Engine::DateTime::Parse(comic.second.StartTime) > Engine::DateTime::Parse(end);
    };
    // Here each published id is known, so at() can't throw. An empty list also ends here and
    // changes nothing.
    if (std::ranges::none_of(comics, isNews)) {
        for (const auto& [id, comic] : comics) { // it may be open for longer than was said
            ChallengeLevelDic.at(id).LevelEndTime = comic.EndTime;
            ChallengeLevelDic.at(id).LeaderBoardName = comic.LeaderBoardName;
        }
        return;
    }
    // A single new comic rebuilds them all.
    const auto before = std::exchange(ChallengeLevelDic, {});
    for (const auto& [id, comic] : comics) {
        const auto style = comic.ComicsType == "EndLess" ? ChallengeLevelStyle::EndLess : ChallengeLevelStyle::Normal;
        ChallengeLevelState& state = ChallengeLevelDic[id];
        // Style and board must be set before TakeResult, which compares by the one and uploads to
        // the other.
        state = {style, 0, comic.LeaderBoardName, comic.EndTime, NothingYet(style)};
        const auto known = before.find(id); // without an end: nothing had ever been published
        if (known != before.end() && known->second.LevelEndTime.empty() && known->second.HasResult())
            state.TakeResult(Number(known->second.ChallengeProgress->Progress));
    }
}

void QvComics::OfferAll() {
    const auto* server = Game::Server;
    const Engine::DateTime now = server ? server->NetworkTime() : Engine::DateTime::Now();
    const auto isOpen = [&](const auto& level) { return GetContinueDay(level.second.LevelEndTime, now) > 0; };
    if (std::ranges::any_of(ChallengeLevelDic, isOpen)) return; // they stay alone until they are over
    // Results stay, but without a board name TakeResult no longer uploads new ones.
    for (auto& [id, state] : ChallengeLevelDic) state.LevelEndTime = state.LeaderBoardName = "";
    for (const ChallengeLevelGroupConfig& group : ConfigComponent::Get<ChallengeLevelDatabase>()->Values)
        for (const ChallengeLevelData& level : group.LevelDatas)
            ChallengeLevelDic.try_emplace(
                level.LevelConfig.Id, ChallengeLevelState{group.LevelStyle, 0, "", "", NothingYet(group.LevelStyle)});
}

} // namespace Dusktide
