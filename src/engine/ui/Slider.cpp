/*
 * Keeps a value between two ends, shows it through the anchors of its children and lets the
 * pointer set it. Every change passes through SetValueSilently, which also moves the children;
 * SetValue adds the signal.
 */
#include "engine/ui/Slider.h"

#include "engine/ui/CanvasElement.h"

namespace Engine {

void Slider::OnCreate() {
    Selectable::OnCreate();
    SetValueSilently(Value);
}

// Equal or reversed ends give 0 instead of a division by zero.
float Slider::NormalizedValue() const { return Max > Min ? Clamp01((Value - Min) / (Max - Min)) : 0; }

void Slider::ShowValue() {
    const float way = NormalizedValue();
    if (const Object* fill = Owner().Find("Fill"); fill && fill->Rectangle)
        (Vertical ? fill->Rectangle->AnchorMax.Y : fill->Rectangle->AnchorMax.X) = way;
    if (const Object* handle = Owner().Find("Handle"); handle && handle->Rectangle) {
        RectTransform& rect = *handle->Rectangle;
        if (Vertical)
            rect.AnchorMin.Y = rect.AnchorMax.Y = way;
        else
            rect.AnchorMin.X = rect.AnchorMax.X = way;
    }
}

void Slider::SetValueSilently(float value) {
    // Rounding comes first, so the ends win: with Max 2.5, a value of 2.7 becomes 3 and then 2.5.
    if (WholeNumbers) value = std::round(value);
    Value = std::min(std::max(value, Min), Max);
    ShowValue();
}

void Slider::SetValue(float value) {
    const float before = Value;
    SetValueSilently(value);
    // Compared after rounding and clamping: with whole numbers, a drag from 3.2 to 3.4 stays at 3
    // and raises nothing.
    if (Value != before) Changed.Raise(Value);
}

bool Slider::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Drag || kind == PointerEventKind::Click || Selectable::Handles(kind);
}

void Slider::OnPointer(PointerEventKind kind, PointerEvent& event) {
    Selectable::OnPointer(kind, event);
    if ((kind != PointerEventKind::Down && kind != PointerEventKind::Drag) || !IsInteractable()) return;
    const Rect area = Owner().Rectangle->LocalRect();
    const Float2 at = CanvasElement::Touched(Owner(), event) - area.Min();
    const float way = Vertical ? at.Y / area.Height : at.X / area.Width;
    // A finger beyond the area holds the nearer end. Between 10 and 20, a quarter of the way gives
    // 12.5.
    SetValue(Lerp(Min, Max, Clamp01(way)));
}

} // namespace Engine
