#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/levels/GoalReward.h"
#include "ui/UIObject.h"

namespace Dusktide {

// One reward, drawn as a card.
class RewardItemSlot final : public UIObject<GoalReward> {
public:
    Ref<Image> Icon;
    Ref<Text> Label;
    SpritePtr ExpBackground; // the card of experience

    void Init(const GoalReward& value, const std::any& userData = {}) override;
    void SetLabelActive(bool active) { Label->Owner().SetActive(active); }
    void ShowTwice(); // its amount, once it has been doubled

private:
    void ShowUnit(int unitId);
    void ShowItem(int itemId);
    void ShowSkill(int skillId);
};
REFLECT_DERIVED(RewardItemSlot, UIObjectBase, Icon, Label, ExpBackground)

} // namespace Dusktide
