/*
 * Switches between two states, shows them through child objects and keeps toggles of a group
 * exclusive. Enabled toggles register in a shared list, from which a group finds its members.
 * SetOn applies the group's rules and raises the signals, while SetOnSilently changes only this
 * toggle.
 */
#include "engine/ui/Toggle.h"

#include "engine/core/Time.h"

namespace Engine {
namespace {

std::vector<Toggle*> s_Toggles;

} // namespace

void Toggle::OnCreate() {
    Selectable::OnCreate();
    if (!Group) Group = Owner().GetInParents<ToggleGroup>();
    if (const Object* knob = Owner().Find("Knob"); knob && knob->Rectangle)
        m_KnobPlace = knob->Rectangle->AnchoredPosition.X;
    // Starts at its end, so that the knob doesn't slide when the object appears.
    m_Slide = IsOn ? 1 : 0;
    ShowState();
}

void Toggle::OnEnable() {
    Selectable::OnEnable();
    s_Toggles.push_back(this);
    // Of several that start on in one group, the last one enabled stays on.
    if (IsOn) SwitchOthersOff();
}

void Toggle::OnDisable() {
    std::erase(s_Toggles, this);
    Selectable::OnDisable();
}

void Toggle::OnUpdate() {
    Selectable::OnUpdate();
    const float goal = IsOn ? 1 : 0;
    if (m_Slide == goal) return;
    // Covers a share of the remaining way that depends on the time passed, about 31% in 1/60 s, so
    // the pace is the same at any frame rate. It would never quite arrive, hence the snap below.
    m_Slide += (goal - m_Slide) * (1 - std::exp(-Time::RealDelta() * 22));
    if (std::abs(m_Slide - goal) < 0.005f) m_Slide = goal;
    ShowState();
}

void Toggle::ShowState() {
    if (Object* on = Owner().Find("On")) on->SetActive(IsOn);
    if (Object* off = Owner().Find("Off")) off->SetActive(!IsOn);
    if (const Object* knob = Owner().Find("Knob"); knob && knob->Rectangle)
        knob->Rectangle->AnchoredPosition.X = m_KnobPlace * (1 - 2 * m_Slide);
}

ToggleGroup* Toggle::ActiveGroup() const { return IsRunning() && Group && Group->IsRunning() ? Group.Get() : nullptr; }

void Toggle::SwitchOthersOff() {
    const ToggleGroup* group = ActiveGroup();
    if (!group) return;
    // Toggles() returns a copy, so a listener that enables or disables toggles doesn't change the
    // list being walked.
    for (Toggle* other : group->Toggles()) {
        if (other == this || !other->IsOn) continue;
        other->SetOnSilently(false);
        other->Changed.Raise(false);
    }
}

void Toggle::SetOn(bool on) {
    if (on == IsOn) return;
    const ToggleGroup* group = ActiveGroup();
    if (!on && group && !group->AllowNone) return;
    // This one is on before the others go off, so their listeners already find the new choice; its
    // own signal comes last.
    SetOnSilently(on);
    if (on) SwitchOthersOff();
    Changed.Raise(on);
}

void Toggle::SetOnSilently(bool on) {
    IsOn = on;
    ShowState();
}

bool Toggle::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || Selectable::Handles(kind);
}

void Toggle::OnPointer(PointerEventKind kind, PointerEvent& event) {
    Selectable::OnPointer(kind, event);
    if (kind == PointerEventKind::Click && IsInteractable()) SetOn(!IsOn);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> toggles;
    for (Toggle* toggle : s_Toggles)
        if (toggle->Group.Get() == this) toggles.push_back(toggle);
    return toggles;
}

} // namespace Engine
