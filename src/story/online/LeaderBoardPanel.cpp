/*
 * Lists the boards the server offers and, on a tap, the ranking of one of them. LeaderBoardPanel
 * clones a card for each board; tapping it hands the board to LeaderBoardContentPanel, which
 * fetches the ranking, clones rows for its players and fills a separate row for the player
 * himself. Both panels ask in the same way: say so on the card, cancel their earlier request, send
 * a new one, then show the answer or what went wrong. Each has its own request, so neither cancels
 * the other's.
 */
#include "story/online/LeaderBoardPanel.h"

#include "engine/assets/Json.h"
#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/net/Patiently.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"
#include "tables/NumericalSetup.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::Patiently;

constexpr const char* OwnHonorKey = "[LeaderBoardPanel.6aac234d9dee94ebe857816331d21ed1]";
constexpr const char* NoScoreKey = "[LeaderBoardContentPanel.21efd88b67a39834582ad99aabb9dc60]";

void LeaderBoardPanel::Init() {
    ApplicationPanel::Init();
    Offline->Retry->Clicked.Add(this, [this] { Ask(); });
}

void LeaderBoardPanel::Show() {
    const UserData& player = UserData::Instance();
    // What is kept under "HonorLevel" is not the level itself: GetHonorLevel works out the level
    // and the figures around it from this number.
    const auto honour = NumericalSetup::GetHonorLevel(player.AnalyzeData.GetInt("HonorLevel"));
    AvatarUIObject->Init(player.AvatarData);
    NameText->Content = player.PlayerName;
    TitleText->Content = player.UserTitle.GetValue();
    HonorLevelText->Content = Format(Words(OwnHonorKey), honour.Level, honour.Exp, honour.NextLevel);
    Ask();
}

void LeaderBoardPanel::Ask() {
    Offline->Say("[LeaderBoardPanel.Asking]", false);
    m_Request.Cancel();
    m_Request = Patiently([] { return Game::Server->Get("getLeaderBoardType"); });
    m_Request.OnComplete(this, [this](const HttpReply& reply) {
        // A failed reply is read as an empty body, so the result of ReadBoards alone decides what
        // follows: no value means unreachable, an empty list means there are no boards.
        const auto boards = LeaderBoard::ReadBoards(reply.Failed() ? "" : reply.Body, Game::Server->NetworkTime());
        boards ? ShowBoards(*boards) : Offline->Say("[LeaderBoardPanel.Unreachable]");
    });
}

void LeaderBoardPanel::ShowBoards(const std::vector<LeaderBoardType>& boards) {
    boards.empty() ? Offline->Say("[LeaderBoardPanel.Nothing]") : Offline->Hide();
    Object& list = ScrollRect->Content()->Owner();
    // Cards of an earlier answer have to go, or opening the panel again would list the boards
    // twice.
    for (const auto* old : list.GetAllInChildren<Dusktide::LeaderBoardItem>(true)) old->Owner().Destroy();
    int place = 0;
    for (const LeaderBoardType& board : boards) {
        Object& item = LeaderBoardItem->Clone(list);
        item.SetActive(true);
        item.Get<Dusktide::LeaderBoardItem>()->Init(board, place++);
        // The board is captured by value, since the list it comes from is gone by the time of a
        // tap.
        item.Get<Button>()->Clicked.Add(this, [this, board] {
            LeaderBoardContentPanel->Init(board);
            Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
        });
    }
}

void LeaderBoardContentPanel::OnCreate() {
    Offline->Retry->Clicked.Add(this, [this] { Ask(); });
    Return->Clicked.Add(this, [this] {
        // An answer that came after closing would otherwise still fill the hidden panel.
        m_Request.Cancel();
        Owner().SetActive(false);
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
    });
}

// Clears away the last board before asking for this one, so that its rows aren't seen under the
// new name. m_Board must be set before Ask, which sends its name, and the player's own row stays
// hidden until ShowRanking.
void LeaderBoardContentPanel::Init(const LeaderBoardType& board) {
    Owner().SetActive(true);
    m_Board = board;
    LeaderBoardItem->Init(board);
    Self->Owner().SetActive(false);
    for (const auto* old : ScrollRect->Content()->Owner().GetAllInChildren<LeaderBoardSubItem>(true))
        old->Owner().Destroy();
    ScrollRect->SetNormalizedPosition({0, 1});
    Ask();
}

void LeaderBoardContentPanel::Ask() {
    Offline->Say("[LeaderBoardPanel.Asking]", false);
    m_Request.Cancel();
    m_Request = Patiently([this] {
        return Game::Server->Post("getLeaderBoardInfo", {{"leaderBoardName", m_Board.Name}});
    });
    m_Request.OnComplete(this, [this](const HttpReply& reply) {
        const auto ranking = LeaderBoard::ReadRanking(reply.Failed() ? "" : reply.Body);
        // There are three outcomes: rows hide the card, an empty ranking says "Nobody", and no
        // ranking says "Unreachable". ShowRanking follows in each case, so the player's own row
        // appears even without an answer.
        if (ranking && !ranking->empty())
            Offline->Hide();
        else
            Offline->Say(ranking ? "[LeaderBoardPanel.Nobody]" : "[LeaderBoardPanel.Unreachable]");
        ShowRanking(ranking.value_or(LeaderBoard::Ranking()));
    });
}

void LeaderBoardContentPanel::ShowRanking(const std::vector<LeaderBoardItemData>& ranking) {
    constexpr int mostRows = 200; // nobody scrolls further
    const UserData& player = UserData::Instance();
    // The own row begins with what the game itself knows, its score looked up under the board's
    // name. If the player is found in the ranking, the server's row replaces it.
    LeaderBoardItemData own{player.PlayerId, player.PlayerName, ToJson(player.UserTitle), ""};
    const auto score = player.AnalyzeData.StringValue.find(m_Board.Name);
    const bool hasScore = score != player.AnalyzeData.StringValue.end();
    if (hasScore) own.Score = score->second.Value;

    // The rank is raised before it is used, so the first row gets 0. ownPlace keeps -1 unless the
    // player is found.
    LeaderBoardSubItem::Place place{-1, m_Board}, ownPlace = place;
    for (const LeaderBoardItemData& row : ranking) {
        ++place.Rank;
        if (row.PlayerId == player.PlayerId) {
            own = row;
            ownPlace = place;
        }
        // Ranks 0 to 199 get a row. The loop goes on after that without cloning, so a player at
        // rank 349 still learns his place.
        if (place.Rank >= mostRows) continue;
        Object& item = SubItem->Clone(ScrollRect->Content()->Owner());
        item.SetActive(true);
        item.Get<LeaderBoardSubItem>()->UpdateData(row, place);
    }
    Self->Owner().SetActive(true);
    Self->UpdateData(own, ownPlace);
    // This has to follow UpdateData, which writes the score text itself.
    if (ownPlace.Rank < 0 && !hasScore) Self->ScoreText->Content = Words(NoScoreKey);
}

} // namespace Dusktide
