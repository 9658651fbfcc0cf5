#pragma once

#include "battle/units/UnitData.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "ui/UIObject.h"

namespace Dusktide {

// Hit points on the screen. What is lost stays visible for a moment.
class HpBar final : public UIObject<HPData> {
public:
    Ref<Text> Name;
    Ref<RectTransform> Fill, DelayFill;

    void Init(const HPData& value, const std::any& userData = {}) override; // userData: the name
    void UpdateData(const HPData& value, const std::any& userData = {}) override;

private:
    void Refresh();
    Tween Move(RectTransform& fill, float to, float seconds);

    float m_DefaultHpBarWidth = 0;
    Tween m_FillTween, m_DelayFillTween;
};
REFLECT_DERIVED(HpBar, UIObjectBase, Name, Fill, DelayFill)

// Shows a boss and his hit points, and goes with them.
class EntityHpBar final : public UIObject<Entity> {
public:
    Ref<Dusktide::HpBar> HpBar;
    Ref<Image> Portrait;
    Ref<RectTransform> Mark;        // where he turns
    Ref<RectTransform> Resistance;  // what is left of it, below his life
    std::vector<Ref<Image>> Halves; // of his fight, if he does
    Ref<Text> Intent;               // what he is about to do

    void Init(const Entity& value, const std::any& userData = {}) override; // userData: his const UnitDataConfig*

protected:
    void OnUpdate() override;

private:
    void ShowTurn();
    void ShowIntent();
    void ShowResistance();

    bool m_HasTurned = false;
    const char* m_Intent = nullptr; // that is shown
    float m_WholeResistance = 0;    // its width
};
REFLECT_DERIVED(EntityHpBar, UIObjectBase, HpBar, Portrait, Mark, Resistance, Halves, Intent)

} // namespace Dusktide
