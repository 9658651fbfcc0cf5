#pragma once

#include "engine/net/Http.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/LeaderBoard.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A player on a board. A tap asks how he did it.
class LeaderBoardSubItem final : public UIObject<LeaderBoardItemData> {
public:
    struct Place {
        int Rank = -1; // from 0; -1: not on the board
        LeaderBoardType Board;
    };

    Ref<Image> RankImg;
    Ref<Text> RankText, NameText, TitleText, ScoreText;

    void UpdateData(const LeaderBoardItemData& player, const std::any& place) override;

protected:
    void OnDisable() override { s_Request.Cancel(); }

private:
    void AskForDetails();
    std::optional<int64_t> HonorPoints() const; // as far as the game knows

    Place m_Place;
    static inline HttpRequest s_Request; // for one player only: the last one tapped
    static inline Ref<const LeaderBoardSubItem> s_Asker;
};
REFLECT_DERIVED(LeaderBoardSubItem, UIObjectBase, RankImg, RankText, NameText, TitleText, ScoreText)

} // namespace Dusktide
