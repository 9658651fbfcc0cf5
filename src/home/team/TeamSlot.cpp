/*
 * Fills or empties one place of the team and tells its listeners through OnChanged. A zombie comes
 * in by a drop, or by a tap on an empty place, both through Take; the toggle going off sends it
 * away.
 */
#include "home/team/TeamSlot.h"

#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "home/team/UnitProfileItem.h"
#include "playerdata/Reserve.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void TeamSlot::OnCreate() {
    UnitSlot::OnCreate();
    Toggle->Changed.Add(this, [this](bool isOn) {
        if (isOn || UnitId == -1) return;
        Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard);
        UpdateData(nullptr);
        OnChanged.Raise();
    });
}

void TeamSlot::OnPointer(PointerEventKind kind, PointerEvent& event) {
    if (kind == PointerEventKind::Click) {
        // A filled place ignores the click, as emptying is the toggle's part. With nobody in
        // reserve nothing changes.
        if (const UnitDataConfig* unit = UnitId == -1 ? FirstInReserve() : nullptr) Take(unit);
        return;
    }
    const auto* dropped = event.Dragged ? event.Dragged->Get<UnitProfileItem>() : nullptr;
    // Another finger may have called him meanwhile.
    if (dropped && dropped->IsDrag() && !dropped->Selected->IsActive()) Take(dropped->UnitDataConfig);
}

void TeamSlot::Take(const UnitDataConfig* unit) {
    UpdateData(unit);
    PunchScale(Owner(), {0.12f, 0.12f, 0}, 0.35f, 3);
    // Raised last, because EditTeamWindow reads UnitId from the slots in answer.
    OnChanged.Raise();
}

} // namespace Dusktide
