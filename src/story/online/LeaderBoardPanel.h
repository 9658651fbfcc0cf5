#pragma once

#include "engine/net/Http.h"
#include "engine/ui/ScrollRect.h"
#include "story/online/LeaderBoardItem.h"
#include "story/online/LeaderBoardSubItem.h"
#include "story/phone/ApplicationPanel.h"
#include "ui/widgets/RetryCard.h"

namespace Dusktide {

// A board: who is on it, and where the player stands.
class LeaderBoardContentPanel final : public Component {
public:
    Ref<Dusktide::LeaderBoardItem> LeaderBoardItem;
    Ref<LeaderBoardSubItem> Self;
    Ref<Object> SubItem; // prefab
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<RetryCard> Offline;
    Ref<Button> Return;

    void Init(const LeaderBoardType& board);

protected:
    void OnCreate() override;

private:
    void Ask();
    void ShowRanking(const std::vector<LeaderBoardItemData>& ranking);

    LeaderBoardType m_Board;
    HttpRequest m_Request; // of this board; its answer may come when another one is open
};
REFLECT_DERIVED(LeaderBoardContentPanel, Component, LeaderBoardItem, Self, SubItem, ScrollRect, Offline, Return)

// The boards that the server keeps of all players.
class LeaderBoardPanel final : public ApplicationPanel<LeaderBoard> {
public:
    Ref<Object> LeaderBoardItem; // prefab
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<Dusktide::LeaderBoardContentPanel> LeaderBoardContentPanel;
    Ref<Avatar> AvatarUIObject;
    Ref<Text> NameText, TitleText, HonorLevelText;
    Ref<RetryCard> Offline;

    void Init() override;
    void Show() override;

private:
    void Ask();
    void ShowBoards(const std::vector<LeaderBoardType>& boards);

    HttpRequest m_Request;
};
REFLECT_DERIVED(LeaderBoardPanel, ApplicationBasePanel, LeaderBoardItem, ScrollRect, LeaderBoardContentPanel,
                AvatarUIObject, NameText, TitleText, HonorLevelText, Offline)

} // namespace Dusktide
