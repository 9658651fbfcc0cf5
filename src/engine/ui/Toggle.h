#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/Selectable.h"

namespace Engine {

class ToggleGroup;

// A switch, tab or check mark. Its children "On" and "Off" show only in that state; a child "Knob" slides from its
// place to the mirrored one.
class Toggle : public Selectable {
public:
    bool IsOn = false;  // as it starts; later SetOn, which tells the listeners
    SpritePtr OnSprite; // of the object's own picture while it is on
    Signal<bool> Changed;
    Ref<ToggleGroup> Group; // the nearest one above, unless set

    // Tells the listeners when the state changes. The only one that is on in its group stays on.
    void SetOn(bool on);
    void SetOnSilently(bool on);

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    SpritePtr StateSprite() const override { return IsOn ? OnSprite : nullptr; }

private:
    ToggleGroup* ActiveGroup() const;
    void SwitchOthersOff();
    void ShowState();
    float m_KnobPlace = 0; // when off, from the middle
    float m_Slide = 0;     // 0 off … 1 on
};

// Of the toggles in a group, one is on.
class ToggleGroup : public Component {
public:
    bool AllowNone = false;

    std::vector<Toggle*> Toggles() const; // the active ones
};
REFLECT_DERIVED(ToggleGroup, Component, AllowNone)
REFLECT_DERIVED(Toggle, Selectable, IsOn, OnSprite, Group)

} // namespace Engine
