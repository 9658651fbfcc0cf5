/*
 * Shows one row of a ranking and, on a tap, fetches that player's details and opens them in a
 * dialog. UpdateData fills the row and lets only a ranked player be tapped; AskForDetails sends
 * the names of board and player, then joins the answer with what the row already holds. All rows
 * share one request and the note of who asked, so a tap on another row drops the request before
 * it, as does updating or disabling a row.
 */
#include "story/online/LeaderBoardSubItem.h"

#include "engine/assets/Json.h"
#include "engine/core/Utf8.h"
#include "framework/net/Patiently.h"
#include "framework/net/ServerComponent.h"
#include "framework/ui/ToastComponent.h"
#include "story/online/LeaderBoardPlayerDetailDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

namespace {

constexpr const char* NoRankKey = "[LeaderBoardSubItem.9fd1a9eb832faac2bc88b9a7829bf8f8]";

// The reply is JSON whose fields hold JSON again, so each is read a second time by itself, and one
// that makes no sense doesn't spoil the other.
struct LeaderBoardPlayerDetailDataMsg {
    std::string Avatar, BattleConfig; // JSON
};
REFLECT(LeaderBoardPlayerDetailDataMsg, Avatar, BattleConfig)

// Nothing when it makes no sense.
template <class T> std::optional<T> Read(const std::string& json) {
    std::optional<T> value;
    if (json.empty()) return value;
    Guard("what the server tells of a player", [&] { value = FromJson<T>(json, JsonOrigin::Outside); });
    return value;
}

} // namespace

void LeaderBoardSubItem::UpdateData(const LeaderBoardItemData& player, const std::any& place) {
    constexpr int longestName = 14;
    // The row may be about to show somebody else, and a late answer would mix the old player's
    // details with the new one's name and score.
    s_Request.Cancel();
    UIObject::UpdateData(player, place);
    m_Place = std::any_cast<const Place&>(place);
    const bool isRanked = m_Place.Rank >= 0;
    const std::string none = Words(NoRankKey);
    RankImg->Sprite = SpriteAtlas::Find(LeaderBoard::GetLeaderBoardRankSpriteName(m_Place.Rank));
    RankImg->SetNativeSize();
    RankText->Content = isRanked ? std::to_string(m_Place.Rank + 1) : none;
    NameText->Content = FirstCharacters(player.Name, longestName);
    const auto title = Read<UserTitle>(player.Title);
    TitleText->Content = title ? title->GetValue() : "";
    ScoreText->Content = LeaderBoard::GetLeaderBoardRankScore(m_Place.Board.Type, player.Score);

    auto* button = Owner().Get<Button>();
    button->SetEnabled(isRanked);
    // The row can be updated again; if the old handler stayed, a tap would ask once for each
    // update.
    button->Clicked.RemoveAll();
    if (isRanked) button->Clicked.Add(this, [this] { AskForDetails(); });
}

void LeaderBoardSubItem::AskForDetails() {
    if (s_Asker == this && !s_Request.IsDone()) return; // each tap would begin the wait anew
    s_Asker = this;
    s_Request.Cancel();
    s_Request = KorvaneFramework::Runtime::Patiently([this] {
        return Game::Server->Post("getDetailInfo",
                                  {{"leaderBoardName", m_Place.Board.Name}, {"playerId", Value.PlayerId}});
    });
    s_Request.OnComplete(this, [this](const HttpReply& reply) {
        const auto answer = Read<LeaderBoardPlayerDetailDataMsg>(reply.Failed() ? "" : reply.Body);
        if (!answer) return Game::Toast->MakeText(Words("[LeaderBoardPanel.Unreachable]"));
        const auto* phone = Windows::Active<SmartPhoneWindow>();
        // The phone may have been put away while the answer was on its way, and the dialog opens
        // inside its LauncherRoot.
        if (!phone) return;
        LeaderBoardPlayerDetailData detail;
        detail.Rank = m_Place.Rank;
        detail.PlayerName = Value.Name;
        detail.Title = TitleText->Content;
        detail.Type = m_Place.Board.Type;
        detail.LeaderBoardName = LeaderBoard::GetLeaderBoardTypeName(m_Place.Board);
        detail.Score = Value.Score;
        // An unreadable avatar falls back to the default one, but an unreadable battle config
        // stays empty, so that the dialog can leave its levels blank.
        detail.Avatar = Read<AvatarData>(answer->Avatar).value_or(AvatarData());
        detail.BattleConfig = Read<BattleConfig>(answer->BattleConfig);
        detail.HonorPoints = HonorPoints();
        Dialog::OpenDialog<LeaderBoardPlayerDetailDialog>(*phone->LauncherRoot, detail);
    });
}

// The player's own points come from his own records, whatever the board. Those of others are known
// only on the "HonorLevel" board, where the score is the points: "1200" gives 1200 there and
// nothing elsewhere. A score that doesn't start with a number counts as 0, not as unknown.
std::optional<int64_t> LeaderBoardSubItem::HonorPoints() const {
    const UserData& player = UserData::Instance();
    if (Value.PlayerId == player.PlayerId) return player.AnalyzeData.GetInt("HonorLevel");
    if (m_Place.Board.Type != "HonorLevel") return {};
    return std::strtoll(Value.Score.c_str(), nullptr, 10);
}

} // namespace Dusktide
