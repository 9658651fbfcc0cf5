#include "playerdata/phone/QvComics.h"

#include "framework/debug/Log.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"

#include <algorithm>

namespace Dusktide {
namespace {

std::shared_ptr<ChallengeProgress> NothingYet(ChallengeLevelStyle style) {
    if (style == ChallengeLevelStyle::EndLess) return std::make_shared<EndLessChallengeProgress>();
    return std::make_shared<NormalChallengeProgress>();
}

int Number(const std::string& text) { return static_cast<int>(std::strtol(text.c_str(), nullptr, 10)); }

} // namespace

bool ChallengeLevelState::HasResult() const {
    return ChallengeProgress && ChallengeProgress->Progress != NothingYet(LevelStyle)->Progress;
}

bool ChallengeLevelState::TakeResult(int result) {
    if (!ChallengeProgress) ChallengeProgress = NothingYet(LevelStyle);
    const int best = Number(ChallengeProgress->Progress);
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
    return end ? std::max(static_cast<int>((*end - now).TotalDays()) + 1, 0) : 0;
}

void QvComics::CheckDicNeedUpdate(std::vector<QvComicsSeverData> published, Engine::DateTime now) {
    std::erase_if(published, [](const QvComicsSeverData& comic) {
        const bool isBroken = Number(comic.LevelID) <= 0 || !Engine::DateTime::Parse(comic.EndTime);
        if (isBroken)
            KorvaneFramework::Log::Warning("The comic {0} until {1} is no comic", comic.LevelID, comic.EndTime);
        return isBroken;
    });
    const auto isNews = [&](const QvComicsSeverData& comic) {
        const auto known = ChallengeLevelDic.find(Number(comic.LevelID));
        return known == ChallengeLevelDic.end() || known->second.LevelEndTime.empty() ||
               GetContinueDay(comic.EndTime, now) == 0;
    };
    if (!ChallengeLevelDic.empty() && std::ranges::none_of(published, isNews)) return;
    const auto before = std::exchange(ChallengeLevelDic, {});
    for (const QvComicsSeverData& comic : published) {
        const int id = Number(comic.LevelID);
        const auto style = comic.ComicsType == "EndLess" ? ChallengeLevelStyle::EndLess : ChallengeLevelStyle::Normal;
        const auto [place, isFirst] = ChallengeLevelDic.try_emplace(id);
        if (!isFirst) continue;
        ChallengeLevelState& state = place->second;
        state = {style, 0, comic.LeaderBoardName, comic.EndTime, NothingYet(style)};
        const auto known = before.find(id); // without an end: nothing had ever been published
        if (known != before.end() && known->second.LevelEndTime.empty() && known->second.HasResult())
            state.TakeResult(Number(known->second.ChallengeProgress->Progress));
    }
}

void QvComics::OfferAll() {
    const auto isPublished = [](const auto& level) { return !level.second.LevelEndTime.empty(); };
    if (std::ranges::any_of(ChallengeLevelDic, isPublished)) return;
    for (const ChallengeLevelGroupConfig& group : ConfigComponent::Get<ChallengeLevelDatabase>()->Values)
        for (const ChallengeLevelData& level : group.LevelDatas)
            ChallengeLevelDic.try_emplace(
                level.LevelConfig.Id, ChallengeLevelState{group.LevelStyle, 0, "", "", NothingYet(group.LevelStyle)});
}

} // namespace Dusktide
