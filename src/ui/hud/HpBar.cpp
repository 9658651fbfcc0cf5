#include "ui/hud/HpBar.h"

#include "engine/ecs/World.h"

namespace Dusktide {

void HpBar::Init(const HPData& value, const std::any& userData) {
    constexpr float frame = 10;
    UIObject::Init(value);
    m_DefaultHpBarWidth = Owner().Rectangle->SizeDelta.X - frame;
    const auto* name = std::any_cast<std::string>(&userData);
    Name->Content = name ? *name : "";
    Refresh();
}

void HpBar::UpdateData(const HPData& value, const std::any&) {
    if (value == Value) return;
    UIObject::UpdateData(value);
    Refresh();
}

void HpBar::Refresh() {
    m_FillTween.Kill();
    m_DelayFillTween.Kill();
    const float ratio = Value.Hp.CurrentValue / Value.Hp.OriginalValue;
    m_FillTween = Move(*Fill, ratio, 0);
    m_DelayFillTween = Move(*DelayFill, ratio, 0.5f).SetDelay(0.5f);
}

Tween HpBar::Move(RectTransform& fill, float to, float seconds) {
    const float width = m_DefaultHpBarWidth;
    const auto read = [&fill, width] { return fill.Size().X / width; };
    return TweenTo<float>(this, read, to, seconds, [&fill, width](float ratio) {
        const float shown = width * ratio;
        fill.SetSize({shown > 0 ? shown : 0, fill.Size().Y});
    });
}

void EntityHpBar::Init(const Entity& value, const std::any& userData) {
    UIObject::Init(value);
    if (const HPData* hp = TryGet<HPData>(value)) HpBar->Init(*hp, userData);
}

void EntityHpBar::OnUpdate() {
    if (!Value) return;
    if (const HPData* hp = TryGet<HPData>(Value))
        HpBar->UpdateData(*hp);
    else
        Dispose();
}

} // namespace Dusktide
