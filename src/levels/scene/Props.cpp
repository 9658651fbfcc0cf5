/*
 * Throws a pick-up out of the ground, lets it fall back and, once it is claimed, sends it off
 * growing and rising. DropItem gives the item to the player's data at once, so the object in the
 * scene is mere show: picking it up raises Claimed, which tells the item's story events. Its
 * flight runs in OnFixedUpdate from OriginalPos, which therefore has to be set before OnEnable
 * starts it.
 */
#include "levels/scene/Props.h"

#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "levels/LevelStory.h"
#include "levels/LevelSystem.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/player/ItemDatabase.h"
#include "ui/announcements/NewItemDialog.h"

namespace Dusktide {

void Props::OnEnable() {
    Owner().SetWorldPosition(OriginalPos);
    m_CurrentSpeed = Speed;
}

void Props::OnFixedUpdate() {
    Float3 at = Owner().WorldPosition();
    // The height it started from serves as the floor: the first step that finds it lower ends the
    // flight.
    if (m_IsClaimed || at.Y < OriginalPos.Y) return;
    constexpr float inFront = -19;
    at += m_CurrentSpeed * Time::FixedStep;
    m_CurrentSpeed += Constant::Gravity * (2 * Time::FixedStep);
    Owner().SetWorldPosition({at.X, at.Y, inFront});
}

void Props::DropItem(int itemId, Float3 position) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(itemId);
    Object* level = LevelSystem::CurrentScene();
    if (!item || !level) return;
    NewItemDialog::ClaimItem({itemId, 1}); // at once: the game may be closed before it is picked up
    Assets::Instantiate(item->Prefab, *level).OnComplete(nullptr, [item, position](const AssetHandle& load) {
        Props* thing = load.Instance() ? load.Instance()->Get<Props>() : nullptr;
        if (!thing) return;
        thing->Owner().Name = "Item" + std::to_string(item->Id);
        thing->Owner().Find<Image>("Icon")->Sprite = SpriteAtlas::Find(item->Icon);
        thing->PopOutAt(position);
        thing->Claimed.Add(nullptr, [item] { LevelStory::Tell(item->OnPickUpEvents); });
    });
}

void Props::PopOutAt(Float3 position) {
    // OnEnable starts from OriginalPos, so the new place has to be stored first.
    OriginalPos = position;
    OnEnable();
}

void Props::Claim() {
    // A second tap while it flies off must not raise Claimed again.
    if (std::exchange(m_IsClaimed, true)) return;
    if (Object* touch = Owner().Find("Touch")) touch->SetActive(false);
    Claimed.Raise();
    constexpr float seconds = 0.5f;
    TweenScale(Owner(), Owner().LocalScale * 2, seconds);
    // The empty tween only waits: half a second of rising and one second more, then the object
    // goes.
    TweenLocalPosition(Owner(), Owner().LocalPosition + Float3{0, 2, 0}, seconds)
        .Then(TweenValue(this, 0, 1, 1, [](float) {}).OnComplete([this] { Owner().Destroy(); }));
}

} // namespace Dusktide
