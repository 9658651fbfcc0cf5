#pragma once

#include "battle/world/LevelAttempt.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace Dusktide {

using namespace Engine;

struct UnitDataConfig;

// A place in the player's team, on the screen of the battle: whom it summons, and when it can again.
class UnitSlot : public Component {
public:
    int UnitId = -1; // -1: nobody
    float ColdDownTime = 0;
    Ref<Image> Background, Fill, SealIcon;
    Ref<Dusktide::Toggle> Toggle;
    Ref<Object> Placeholder;
    Ref<Text> Cost; // red while it can't be paid

    void UpdateData(const UnitDataConfig* unit);
    void SetUnitId(int id);
    float& CurrentTime() const { return LevelAttempt::Current().ColdDown[UnitId]; } // seconds until it is ready
    bool CanSpawn() const { return CurrentTime() <= 0; }
    void ResetColdTime() { CurrentTime() = ColdDownTime; }
    bool GetSealState() const { return SealIcon && SealIcon->Owner().IsActiveInHierarchy(); }
    void SetSealState(bool isSealed); // while somebody keeps it from summoning

protected:
    void OnUpdate() override;

private:
    float m_EnergyCost = 0;
};
REFLECT_DERIVED(UnitSlot, Component, Background, Fill, SealIcon, Toggle, Placeholder, Cost)

} // namespace Dusktide
