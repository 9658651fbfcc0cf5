#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// A value between two ends. Its child "Fill" covers the way to the value and its child "Handle" stands there; both are
// placed by anchors, so their margins keep.
class Slider : public Selectable {
public:
    float Min = 0, Max = 1;
    float Value = 0; // as it starts; later SetValue, which tells the listeners
    bool WholeNumbers = false;
    bool Vertical = false;
    Signal<float> Changed;

    void SetValue(float value); // tells the listeners when it changes
    void SetValueSilently(float value);
    float NormalizedValue() const;

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;

private:
    void ShowValue();
};
REFLECT_DERIVED(Slider, Selectable, Min, Max, Value, WholeNumbers, Vertical)

} // namespace Engine
