#pragma once

#include "levels/touch/UnitSlot.h"

namespace Dusktide {

// A place of the team that is being put together: a zombie that is dropped on it takes it. A tap empties it, or calls
// somebody who has no place yet.
class TeamSlot final : public UnitSlot, public PointerHandler {
public:
    Signal<> OnChanged;

    bool Handles(PointerEventKind kind) const override {
        return kind == PointerEventKind::Drop || kind == PointerEventKind::Click;
    }
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnUpdate() override {} // between battles nothing is paid and nobody rests

private:
    void Take(const UnitDataConfig* unit);
};
REFLECT_DERIVED(TeamSlot, UnitSlot)

} // namespace Dusktide
