/*
 * Draws hit points as two bars, one that jumps to the new value and one that follows later, and
 * builds a boss's panel around them. EntityHpBar reads the entity's components on each update,
 * passes the hit points to its HpBar and shows turn, intent and resistance where such components
 * exist. It disposes of itself when the hit points are missing or the entity is dead.
 */
#include "ui/hud/HpBar.h"

#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "engine/ecs/World.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

void HpBar::Init(const HPData& value, const std::any& userData) {
    constexpr float frame = 10;
    UIObject::Init(value);
    // The fills may only cover the inside of the frame: a bar 210 wide gives them 200 at full
    // life.
    m_DefaultHpBarWidth = Owner().Rectangle->SizeDelta.X - frame;
    const auto* name = std::any_cast<std::string>(&userData);
    Name->Content = name ? *name : "";
    Refresh();
}

void HpBar::UpdateData(const HPData& value, const std::any&) {
    // EntityHpBar calls this on each update; restarting the tweens for an equal value would begin
    // the half second of delay anew each time, and the rear bar would not move.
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
    const auto* const* boss = std::any_cast<const UnitDataConfig*>(&userData);
    const HPData* hp = TryGet<HPData>(value);
    if (!boss || !hp) return;
    HpBar->Init(*hp, (*boss)->Name);
    m_WholeResistance = Resistance->SizeDelta.X;
    Portrait->Sprite = SpriteAtlas::Find((*boss)->Sprite);
    if (Portrait->Sprite) Portrait->Owner().Rectangle->SetSize(Portrait->Sprite->Size);
}

void EntityHpBar::OnUpdate() {
    if (!Value) return;
    const HPData* hp = TryGet<HPData>(Value);
    if (!hp || Has<Dead>(Value)) return Dispose();
    HPData shown = *hp;
    // Measures life against the part that he enters with: 500 of 1000 with EntersWith 0.5 shows a
    // full bar.
    if (const auto* turn = TryGet<BossTurn>(Value)) shown.Hp.OriginalValue *= turn->EntersWith;
    HpBar->UpdateData(shown);
    ShowTurn();
    ShowIntent();
    ShowResistance();
}

void EntityHpBar::ShowResistance() {
    const auto* resistance = TryGet<BossResistance>(Value);
    if (!resistance) return;
    Resistance->Owner().SetActive(true);
    Resistance->SetSize({m_WholeResistance * resistance->Left, Resistance->Size().Y});
}

void EntityHpBar::ShowIntent() {
    const auto* intent = TryGet<BossIntent>(Value);
    const char* name = intent ? intent->Name : nullptr;
    // Compares the pointers, not the texts, and remembers the new one, so the punch comes once for
    // an intent and not on each update.
    if (name == std::exchange(m_Intent, name)) return;
    Intent->Content = name ? Words(name) : "";
    if (name) PunchScale(Intent->Owner(), {0.3f, 0.3f, 0}, 0.5f, 4);
}

void EntityHpBar::ShowTurn() {
    const auto* turn = TryGet<BossTurn>(Value);
    if (!turn) return;
    constexpr Color now{0.96f, 0.5f, 0.16f, 1}, then{0.29f, 0.25f, 0.34f, 1};
    const float width = HpBar->Owner().Rectangle->Size().X;
    Mark->Owner().SetActive(true);
    // Dividing by EntersWith puts the mark on the same scale as the bar: with HpShare 0.25,
    // EntersWith 0.5 and a width of 400 it stands at 200.
    Mark->AnchoredPosition.X = width * turn->HpShare / turn->EntersWith;
    for (size_t half = 0; half < Halves.size(); ++half) {
        Halves[half]->Owner().SetActive(true);
        Halves[half]->Color = half == static_cast<size_t>(turn->HasBegun) ? now : then;
    }
    // Punches only on the update in which HasBegun goes from false to true; the exchange stores
    // the new state in either case.
    if (!std::exchange(m_HasTurned, turn->HasBegun) && turn->HasBegun) PunchScale(Owner(), {0.06f, 0.12f, 0}, 0.7f, 6);
}

} // namespace Dusktide
