#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/LeaderBoard.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A board: what it ranks, how long, and whether it still runs. With a place in a list (int) it has the colour of it.
class LeaderBoardItem final : public UIObject<LeaderBoardType> {
public:
    Ref<Image> Tag;
    Ref<Text> Status, Name, DateTime;

    void Init(const LeaderBoardType& board, const std::any& place = {}) override;
};
REFLECT_DERIVED(LeaderBoardItem, UIObjectBase, Tag, Status, Name, DateTime)

} // namespace Dusktide
