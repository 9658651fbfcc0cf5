#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

struct UnitDataConfig;

// The card of a zombie that the player owns. A tap opens its profile. Its picture can be dragged into the team; a
// finger that goes sideways turns the page instead.
class UnitProfileItem final : public Component, public PointerHandler {
public:
    const Dusktide::UnitDataConfig* UnitDataConfig = nullptr;

    Ref<Object> Body;
    Ref<Image> Icon;
    Ref<Text> Title, Cost, Level;
    Ref<Object> New, RedPoint, Selected;

    void UpdateData(const Dusktide::UnitDataConfig& unit);
    void SetSelected(bool isSelected); // it is in the team already, and stays where it is
    bool IsDrag() const { return static_cast<bool>(m_Dragged); }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    void OpenProfile();
    void PickUp();
    void PutDown();

    Ref<Object> m_Dragged;  // its picture, under the finger
    Ref<Object> m_PassedTo; // the pages
};
REFLECT_DERIVED(UnitProfileItem, Component, Body, Icon, Title, Cost, Level, New, RedPoint, Selected)

} // namespace Dusktide
