/*
 * Fills a slot from a unit's data, runs its cooldown and shows whether it can be paid. The seconds
 * left are kept in the LevelAttempt under UnitId, so giving the slot another unit also changes
 * which timer it reads and counts down.
 */
#include "levels/touch/UnitSlot.h"

#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/ui/RectTransform.h"
#include "playerdata/UserData.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

void UnitSlot::UpdateData(const UnitDataConfig* unit) {
    if (Placeholder) Placeholder->SetActive(!unit);
    if (Toggle) Toggle->Owner().SetActive(unit);
    SetUnitId(unit ? unit->UnitId : -1);
    ColdDownTime = unit ? unit->ColdDown : 0;
    m_EnergyCost = unit ? unit->EnergyCost : 0;
    if (Cost) Cost->Content = Format("{0}", m_EnergyCost);
    if (!unit || !Background) return;
    const std::string skin = UserData::Instance().GetZombieUsingSkinSprite(unit->UnitId);
    Background->Sprite = SpriteAtlas::Find(skin.empty() ? unit->Sprite : skin);
    if (Fill) Fill->Sprite = Background->Sprite;
    if (!Background->Sprite) return;
    constexpr float widest = 160;
    const Float2 size = Background->Sprite->Size;
    // Wide sprites shrink in proportion, small ones keep their size: 320 by 200 becomes 160 by
    // 100.
    Background->Owner().Rectangle->SetSize(size * std::min(widest / size.X, 1.0f));
}

void UnitSlot::SetUnitId(int id) {
    UnitId = id;
    if (Toggle) Toggle->SetOn(id != -1);
}

void UnitSlot::SetSealState(bool isSealed) {
    if (SealIcon) SealIcon->Owner().SetActive(isSealed);
    if (Background) Background->Color = isSealed ? Color{0, 0, 0, 1} : White;
}

void UnitSlot::OnUpdate() {
    // A reference into the attempt, so the line below writes the new time back. It stops at 0,
    // which CanSpawn takes as ready.
    float& time = CurrentTime();
    time = std::max(time - TimeSystem::DeltaTime(), 0.0f);
    if (Fill) Fill->FillAmount = ColdDownTime > 0 ? time / ColdDownTime : 0;
    if (!Cost || UnitId == -1 || !UserData::HasInstance()) return;
    const bool isAffordable = UserData::Instance().CanAfford(CurrencyType::Energy, m_EnergyCost);
    constexpr Color paid{0.5f, 0.91f, 0.87f, 1}, missing{0.94f, 0.42f, 0.35f, 1};
    Cost->Color = isAffordable ? paid : missing;
    // A sealed slot keeps the opaque black from SetSealState.
    if (!GetSealState()) Background->Color.W = isAffordable ? 1 : 0.45f;
}

} // namespace Dusktide
