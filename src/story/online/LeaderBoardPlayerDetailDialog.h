/*
 * Declares a dialog about one player's place on a board, together with the data it is opened with.
 * The opener fills a LeaderBoardPlayerDetailData, which reaches Init as std::any and is cast back
 * to exactly that type; any other type makes the cast throw. Its optional fields tell "not known"
 * from zero or empty.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/UserTitle.h"
#include "playerdata/phone/LeaderBoard.h"
#include "ui/Avatar.h"
#include "ui/Dialog.h"

#include <optional>

namespace Dusktide {

struct LeaderBoardPlayerDetailData {
    int Rank = 0; // from 0
    // Type decides how Score is written out, and Title is the text to be shown, not JSON.
    std::string PlayerName, LeaderBoardName, Type, Score, Title;
    AvatarData Avatar;
    std::optional<int64_t> HonorPoints; // where they are known
    std::optional<Dusktide::BattleConfig> BattleConfig;
};

// How somebody came to his place on a board. A tap anywhere closes it.
class LeaderBoardPlayerDetailDialog final : public Dialog {
public:
    Ref<Button> CloseBackground;
    Ref<Text> LeaderBoardName, Name, Title, Rank, HonorLevel, Score, AbilitySkillLevel, PhysiqueSkillLevel,
        BuildingSkillLevel;
    Ref<Image> RankBackground, SkillA, SkillB;
    // Filled in the order of the ids in TeamConfig.
    std::vector<Ref<Image>> UnitSlots;
    Ref<Dusktide::Avatar> Avatar;

protected:
    void Init(const std::any& detail) override;
    void OnOpen() override;
    void OnDispose() override;

private:
    void ShowBattleConfig(const BattleConfig& config);
};
REFLECT_DERIVED(LeaderBoardPlayerDetailDialog, Dialog, CloseBackground, LeaderBoardName, Name, Title, Rank, HonorLevel,
                Score, AbilitySkillLevel, PhysiqueSkillLevel, BuildingSkillLevel, RankBackground, SkillA, SkillB,
                UnitSlots, Avatar)

} // namespace Dusktide
