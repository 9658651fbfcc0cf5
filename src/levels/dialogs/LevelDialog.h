#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct EnemyInfoConfig;
struct LevelDataConfig;
struct RewardPreview;

// What the player reads of a level before it: who is there, what to do, what it brings. Its attack button starts it.
// Opened with a const LevelDataConfig*.
class LevelDialog final : public Dialog {
public:
    Ref<CanvasGroup> HardModeRibbonCanvasGroup;
    Ref<Image> NormalBackground, HardModeBackground;

    // For those who open it. They are called when the dialog is long gone.
    using Actions = std::vector<std::function<void()>>;
    Actions LevelLoadAction, LevelCompleteAction, LevelFailedAction;

    bool IsHardMode = false;

    void Hide();

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void Show();
    void Refresh();
    void ShowBackground();
    void ShowTexts();
    void ShowSwitchMode();
    void SwitchMode();
    void ShowGoals();
    void AddReward(const RewardPreview& reward, std::vector<Ref<Object>>& list, bool isHard);
    void Attack();

    const Dusktide::LevelDataConfig* m_Level = nullptr;
    std::vector<Ref<Object>> m_NormalRewardSlotList, m_HardRewardSlotList;
    bool m_HasDestroy = false; // on its way out
};
REFLECT_DERIVED(LevelDialog, Dialog, HardModeRibbonCanvasGroup, NormalBackground, HardModeBackground)

} // namespace Dusktide
