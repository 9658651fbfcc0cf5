/*
 * Fills the card of one board: its name, its period, and whether it is over by the server's clock.
 * Given a place in a list, it also sets the row's background and the shadow of the name, which
 * alternate from row to row until the board has expired.
 */
#include "story/online/LeaderBoardItem.h"

#include "engine/core/Format.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

constexpr const char* NoEndKey = "[LeaderBoardItem.249cc6e8e78fd9ad270e471f4d128098]";
constexpr const char* OverKey = "[LeaderBoardItem.047fab657c6f6f440a9074cd030e882c]";
constexpr const char* OnNowKey = "[LeaderBoardItem.fb852fc6cce168301447d1baff276dc5]";

void LeaderBoardItem::Init(const LeaderBoardType& board, const std::any& place) {
    UIObject::Init(board, place);
    const bool isExpired = board.IsExpired(Game::Server->NetworkTime());
    // Both dates must parse for the period to be shown; if either doesn't, the text of NoEndKey
    // takes its place.
    const bool isLimited = Engine::DateTime::Parse(board.StartTime) && Engine::DateTime::Parse(board.EndTime);
    Name->Content = LeaderBoard::GetLeaderBoardTypeName(board);
    DateTime->Content = isLimited ? Format("<{0}-{1}>", board.StartTime, board.EndTime) : Words(NoEndKey);
    Status->Content = Words(isExpired ? OverKey : OnNowKey);
    Tag->Sprite = SpriteAtlas::Find(isExpired ? "icon_ranking_end" : "icon_ranking_progress");
    // A card shown by itself, as above a ranking, has no place and keeps the background and shadow
    // it was made with.
    if (!place.has_value()) return;

    constexpr auto shade = [](float r, float g, float b) { return Engine::Color{r / 255, g / 255, b / 255, 1}; };
    const bool isEven = std::any_cast<int>(place) % 2 == 0;
    // Expiry comes before even and odd: place 4 takes picture 1 and place 5 picture 2, but both
    // take 3 once the board is over.
    Owner().Get<Image>()->Sprite = SpriteAtlas::Find(Format("smartphone_ranking_rankMessage{0}", isExpired ? 3
                                                                                                 : isEven  ? 1
                                                                                                           : 2));
    Name->ShadowColor = isExpired ? shade(176, 177, 172) : isEven ? shade(156, 106, 117) : shade(140, 157, 187);
}

} // namespace Dusktide
