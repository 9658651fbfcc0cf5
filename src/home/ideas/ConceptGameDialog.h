#pragma once

#include "battle/world/TimeSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "home/ideas/ConceptNoviceGuide.h"
#include "home/ideas/DrawIdeaGameButton.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct ConceptGame {
    DrawIdeaPerson Person;
    std::function<void(bool)> Action; // false: the machine has to cool down now
};

// The duel for an idea, with somebody in the machine. Its data is a ConceptGame.
class ConceptGameDialog final : public Dialog {
public:
    Ref<Object> Scene; // shakes when somebody pulls at the right moment
    Ref<Image> Character, Machine, Rays;
    Ref<RectTransform> Bulb, Tube; // the idea, between the two ends
    Ref<Image> Content;            // of the tube, below it
    Ref<DrawIdeaGameButton> GameButton;
    Ref<Object> Triple; // the next pull counts three times
    Ref<Text> TimerText, DurableText, EndureText, PersonName, Speech;
    Ref<Image> DurableFill, EndureFill;
    Ref<Button> CloseBtn, EnterBtn;
    Ref<Object> ReWardPanel;
    Ref<Text> RewardTitle, RewardValue, RewardDesc;
    Ref<Image> RewardIcon;
    Ref<ConceptNoviceGuide> Guide;

    void ShowProgress(float progress); // 0: ours, 1: lost
    void ShowButton(ButtonStyle style);

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }
    void OnUpdate() override;

private:
    void AbsorbBtnClick();
    void ShowGame();
    void ShowState(int state);
    void Say(int line);
    void AskToLeave();
    void Finish();
    void ShowReward(int fragments);

    ConceptGame m_Game;
    const SoulFragmentConfig* m_Person = nullptr;
    std::optional<DrawIdeaConceptGameLogic> m_Logic;
    float m_Shown = 0.8f; // of the progress: the bulb is never quite there
    int m_State = 0, m_Pushes = 0;
    bool m_IsOver = false;
    std::optional<TimeSystem::Hold> m_Pause;
};
REFLECT_DERIVED(ConceptGameDialog, Dialog, Scene, Character, Machine, Rays, Bulb, Tube, Content, GameButton, Triple,
                TimerText, DurableText, EndureText, PersonName, Speech, DurableFill, EndureFill, CloseBtn, EnterBtn,
                ReWardPanel, RewardTitle, RewardValue, RewardDesc, RewardIcon, Guide)

} // namespace Dusktide
