/*
 * Fills a zombie's card from its unit row and the player's save, and sorts a touch on it into a
 * tap, a page turn or a drag of the picture. The last two are told apart once, at BeginDrag: the
 * gesture is either handed to a handler further up, kept in m_PassedTo, or carried out here with a
 * copy of the picture in m_Dragged. Later events follow whichever of them is set. UpdateData has
 * to come first, as the other methods read the unit that it stores.
 */
#include "home/team/UnitProfileItem.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "engine/ui/CanvasElement.h"
#include "framework/audio/AudioComponent.h"
#include "home/team/EditTeamWindow.h"
#include "home/team/UnitProfileDialog.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/units/UnitDatabase.h"
#include "ui/widgets/Breathing.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void UnitProfileItem::OnCreate() {
    Get<Button>()->Clicked.Add(this, [this] {
        if (!m_PassedTo && !m_Dragged) OpenProfile(); // a turned page takes the card along, under the finger
    });
}

// Hiding the card in mid-drag ends the drag too. The copy hangs under the window's DragRoot and
// not under the card, so it would stay behind.
void UnitProfileItem::OnDisable() { PutDown(); }

void UnitProfileItem::UpdateData(const Dusktide::UnitDataConfig& unit) {
    UnitDataConfig = &unit;
    const UserData& player = UserData::Instance();
    const std::string skin = player.GetZombieUsingSkinSprite(unit.UnitId);
    Icon->Sprite = SpriteAtlas::Find(skin.empty() ? unit.Sprite : skin);
    Icon->SetNativeSize();
    Title->Content = unit.Name;
    Cost->Content = std::to_string(static_cast<int>(unit.EnergyCost));
    const auto zombie = player.ZombieDetailDic.find(unit.UnitId);
    const bool isOwned = zombie != player.ZombieDetailDic.end();
    Level->Content = isOwned ? Format("Lv.{0}", zombie->second.Level) : "";
    New->SetActive(isOwned && zombie->second.IsNew);
    RedPoint->SetActive(isOwned && zombie->second.CanUpgrade());
}

void UnitProfileItem::SetSelected(bool isSelected) {
    constexpr Color grey = Constant::Bytes(154, 154, 154);
    Selected->SetActive(isSelected);
    Body->Rectangle->Feedback.Tint = isSelected ? grey : White;
    if (!isSelected) return;
    // Being put into the team counts as having been seen. The flag is cleared in the player's data
    // as well, or the next UpdateData would bring the mark back.
    if (ZombieDetailData* zombie = UserData::Instance().GetZombieDetailData(UnitDataConfig->UnitId))
        zombie->IsNew = false;
    New->SetActive(false);
}

void UnitProfileItem::OpenProfile() {
    Dialog::OpenDialog<UnitProfileDialog>(UnitDataConfig->UnitId);
    if (ZombieDetailData* zombie = UserData::Instance().GetZombieDetailData(UnitDataConfig->UnitId))
        zombie->IsNew = false;
    New->SetActive(false);
}

bool UnitProfileItem::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == BeginDrag || kind == Drag || kind == EndDrag;
}

void UnitProfileItem::OnPointer(PointerEventKind kind, PointerEvent& event) {
    using enum PointerEventKind;
    if (kind == BeginDrag) {
        const Float2 way = event.Position - event.PressPosition;
        // More than twice as far across as up or down: 30 across and 10 up turns the page, 30
        // across and 20 up picks the picture up.
        const bool isSideways = std::abs(way.X) > 2 * std::abs(way.Y);
        m_PassedTo = nullptr;
        if (isSideways || Selected->IsActive())
            m_PassedTo = EventSystem::HandlerOf(Owner().Parent(), kind);
        else
            PickUp();
    }
    // BeginDrag itself is passed on as well, so that the other handler gets the gesture from its
    // start.
    if (m_PassedTo) {
        EventSystem::Deliver(m_PassedTo.Get(), kind, event);
    } else if (m_Dragged) {
        // Above the finger, so that it hides neither the zombie nor its place.
        RectTransform& picture = *m_Dragged->Rectangle;
        const Float2 finger = CanvasElement::Touched(*m_Dragged->Parent(), event);
        picture.SetLocalPosition({finger.X, finger.Y, 0});
    }
    if (kind == EndDrag) PutDown();
}

void UnitProfileItem::PickUp() {
    const auto* window = Owner().GetInParents<EditTeamWindow>();
    // Without such a window around it the card has nowhere to drag to. m_Dragged stays empty, and
    // the rest of the gesture does nothing.
    if (!window) return;
    m_Dragged = &Icon->Owner().Clone(*window->DragRoot);
    m_Dragged->Get<Image>()->Color = White;
    Icon->Color = {0.1f, 0.12f, 0.17f, 1};
    m_Dragged->Get<Breathing>()->Destroy();
    TweenScale(*m_Dragged, {1.6f, 1.6f, 1}, 0.15f);
    Game::Audio->PlayUISound(UnitDataConfig->AudioAsset);
}

// May be called at any time: with no picture in the air it returns before the sound, as when the
// card is disabled after EndDrag.
void UnitProfileItem::PutDown() {
    m_PassedTo = nullptr;
    if (!m_Dragged) return;
    m_Dragged->Destroy();
    m_Dragged = nullptr;
    Icon->Color = White;
    Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard);
}

} // namespace Dusktide
