#pragma once

#include "engine/ui/Image.h"
#include "levels/LevelResult.h"
#include "levels/dialogs/RatingData.h"
#include "ui/Dialog.h"

namespace Dusktide {

// The victory. Opened with LevelCompleteDialogData; the rewards in there have been given already.
class LevelCompleteDialog final : public Dialog {
public:
    Ref<Dusktide::RatingData> RatingData;
    Ref<Image> Award; // the medal that was won

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void ShowAward();
    void ShowGoals(const AssetHandle& item);
    Routine ShowRewards();
    void Hurry(); // all that still counts or slides is done
    void AddRewardItem(const GoalReward& reward);
    void SlideRewardsTo(float end); // 0 is the first, 1 the last
    void DoubleClaim();
    void ShowDoubled();
    void Leave();
    Object& Part(const char* path) const { return *Owner().Find(path); }

    LevelCompleteDialogData m_Data;
    std::vector<GoalReward> m_Rewards; // as they are shown
    int m_RewardIndex = 0;
    bool m_IsHurried = false;
    RoutineHandle m_Showing;
};
REFLECT_DERIVED(LevelCompleteDialog, Dialog, RatingData, Award)

} // namespace Dusktide
