#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "tables/player/SoulFragmentDatabase.h"

namespace Dusktide {

using namespace Engine;

// One of those who think, in a glass. It stands on a button.
class UpgradeResearchSoul final : public Component {
public:
    DrawIdeaPerson Person{};
    Ref<Image> Figure, SoulIcon;
    Ref<Object> Frame; // round the chosen one
    Ref<Object> Price; // until this person's research has begun
    Ref<Text> PriceText, Label;
    Ref<Object> Tip;     // it can be paid
    Ref<Image> Thinking; // a bar, for two seconds

    void Show(bool isChosen);
};
REFLECT_DERIVED(UpgradeResearchSoul, Component, Person, Figure, SoulIcon, Frame, Price, PriceText, Label, Tip, Thinking)

// The research centre in the academy. Five fragments begin a person's research, one after the other; three hundred
// finish each part of it.
class UpgradeResearchCenterLogic final : public Component {
public:
    std::vector<Ref<UpgradeResearchSoul>> ResearchSouls;
    Ref<Object> ScrollContent; // the rows; the first one is the pattern
    Ref<Text> Hint;            // in place of rows
    Ref<Image> SoulHead;
    Ref<Text> FragmentNum, TopTitle;
    Ref<Button> GetMoreBtn;

    void UpdateResearchData();
    static bool CanBegin(DrawIdeaPerson person); // it is the next one, and there are enough fragments

protected:
    void OnCreate() override;

private:
    void Choose(UpgradeResearchSoul& soul);
    void Begin(UpgradeResearchSoul& soul);
    void ShowRows();
    void ShowFragments();

    DrawIdeaPerson m_CurrentTabPerson = DrawIdeaPerson::Girl;
    bool m_IsThinking = false;
};
REFLECT_DERIVED(UpgradeResearchCenterLogic, Component, ResearchSouls, ScrollContent, Hint, SoulHead, FragmentNum,
                TopTitle, GetMoreBtn)

} // namespace Dusktide
