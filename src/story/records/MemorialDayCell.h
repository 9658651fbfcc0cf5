/*
 * Declares the list cell of one achievement, which can open its details and claim its reward. The
 * private methods work on the achievement that Init binds, so Init has to come before them.
 */
#pragma once

#include "engine/ui/Button.h"
#include "playerdata/phone/AchievementBase.h"
#include "ui/RewardRow.h"

namespace Dusktide {

// An achievement in its list.
class MemorialDayCell final : public UIObject<std::shared_ptr<AchievementBase>> {
public:
    Ref<Button> DetailButton, ClaimButton;
    Ref<Image> Icon, ProgressFill;
    Ref<Text> Title, Desc, ProgressText;
    Ref<Object> Done;
    Ref<RewardRow> Rewards;

    void Init(const std::shared_ptr<AchievementBase>& achievement, const std::any& userData = {}) override;

private:
    void Refresh();
    void Claim();
    void ShowDetail() const;
};
REFLECT_DERIVED(MemorialDayCell, UIObjectBase, DetailButton, ClaimButton, Icon, ProgressFill, Title, Desc, ProgressText,
                Done, Rewards)

} // namespace Dusktide
