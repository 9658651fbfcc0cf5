#include "levels/touch/UnitSlot.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"
#include "playerdata/UserData.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

void UnitSlot::UpdateData(const UnitDataConfig* unit) {
    if (Placeholder) Placeholder->SetActive(!unit);
    if (Toggle) Toggle->Owner().SetActive(unit);
    SetUnitId(unit ? unit->UnitId : -1);
    CurrentTime = 0;
    ColdDownTime = unit ? unit->ColdDown : 0;
    if (!unit || !Background) return;
    const std::string skin = UserData::Instance().GetZombieUsingSkinSprite(unit->UnitId);
    Background->Sprite = SpriteAtlas::Find(skin.empty() ? unit->Sprite : skin);
    if (Fill) Fill->Sprite = Background->Sprite;
    if (!Background->Sprite) return;
    constexpr float widest = 160;
    const Float2 size = Background->Sprite->Size;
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
    if (Fill) Fill->FillAmount = CurrentTime > 0 && ColdDownTime > 0 ? CurrentTime / ColdDownTime : 0;
}

void UnitSlot::OnFixedUpdate() { CurrentTime = std::max(CurrentTime - Time::FixedStep, 0.0f); }

} // namespace Dusktide
