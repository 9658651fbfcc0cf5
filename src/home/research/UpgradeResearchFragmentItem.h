#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "home/research/UpgradeResearchButton.h"
#include "tables/player/SoulFragmentDatabase.h"

namespace Dusktide {

// A row of something that fragments of one person can be turned into.
class UpgradeResearchFragmentItem final : public Component {
public:
    Ref<Image> TargetIcon, Slider, SoulIcon;
    Ref<Text> Style, Label, Content, SliderText, ToGo;
    Ref<UpgradeResearchButton> ResearchBtn;
    Ref<Object> CompleteIcon;

    Signal<> OnResearch; // a fragment has been spent

    void Init(DrawIdeaPerson person, size_t award); // by its place in the table
    void UpdateUIShow();
    static constexpr int Needed = 300;

protected:
    void OnCreate() override;

private:
    const SoulGoalReward& Reward() const;
    void ResearchBtnClick();
    void Complete();

    DrawIdeaPerson m_Person{};
    size_t m_Award = 0;
};
REFLECT_DERIVED(UpgradeResearchFragmentItem, Component, TargetIcon, Slider, SoulIcon, Style, Label, Content, SliderText,
                ToGo, ResearchBtn, CompleteIcon)

} // namespace Dusktide
