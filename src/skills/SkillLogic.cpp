/*
 * Carries what the tapped skills have in common, from aiming to release. While aiming, the mark
 * follows the finger or the camera; a clean tap goes to the skill's own OnPointerClick, and drags
 * and scrolls go on to SpawnQuad. The skill then calls the helpers: Strike freezes the mark,
 * LeaveEffect puts a template into the level, OnSkillUse closes the skill to taps and counts it,
 * and Dispose hands control back to the button. Dispose comes last, often when a tween ends.
 */
#include "skills/SkillLogic.h"

#include "battle/map/MapSystem.h"
#include "engine/assets/Assets.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Collider2D.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "playerdata/UserData.h"
#include "skills/CharacterSkillButton.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
Object& SkillLogicBase::Scene() {
    // Without a level the root takes its place, so callers get a valid parent either way.
    Object* level = LevelSystem::CurrentScene();
    return level ? *level : Object::Root();
}

bool SkillLogicBase::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == Down || kind == Up || kind == Click || kind == Drag || kind == Scroll;
}

void SkillLogicBase::OnPointer(PointerEventKind kind, PointerEvent& event) {
    switch (kind) {
    case PointerEventKind::Down:
        m_Finger = event.World.Xy();
        return;
    case PointerEventKind::Up:
        m_Finger = {};
        return;
    case PointerEventKind::Click:
        // Dragging is tested first, so the end of a drag isn't remembered as a tap for the double
        // tap test.
        if (!event.Dragging && !IsSecondOfDoubleTap(event.Position)) OnPointerClick(event.World.Xy());
        return;
    default:
        // A finger that drags can no longer become a tap, so the mark goes back to the middle of
        // the view.
        m_Finger = {};
        return SpawnQuad::Instance().OnPointer(kind, event);
    }
}

// It chooses some of the horde, and doesn't also send them to where they stand.
bool SkillLogicBase::IsSecondOfDoubleTap(Float2 at) {
    constexpr double quick = 0.35;
    constexpr float near = 60;
    const double before = std::exchange(m_TapTime, Time::RealNow());
    // Both old values are swapped out whatever the result; with the sides of && exchanged, a slow
    // tap would leave the old place behind. Taps 0.2 seconds and 20 units apart count as double,
    // and a third one is measured against the second.
    return Distance(std::exchange(m_TapPlace, at), at) < near && m_TapTime - before < quick;
}

void SkillLogicBase::SetRadius(Image& circle, float radius) {
    constexpr float unit = 64; // of the canvas in which it lies
    // The size is a diameter: a radius of 2 gives 2 * 2 * 64 = 256 on each side.
    circle.Owner().Rectangle->SetSize(Float2{2, 2} * (radius * unit));
}

void SkillLogicBase::OnStart() {
    if (!Range) return;
    SetRadius(*Range, Radius());
    // This pulse has no end of its own; Strike stops it.
    TweenAlpha(*Range, 0.5f, 0.5f).SetLoops(-1, true);
}

// Under the finger, else in the middle of what the player sees.
void SkillLogicBase::OnUpdate() {
    if (!m_IsAiming) return;
    const Float2 at = m_Finger.value_or(SpawnQuad::Instance().CameraTarget->WorldPosition().Xy());
    MoveTo(at);
}

// In front of all that can be touched on the field, such as the places where nobody may be summoned.
void SkillLogicBase::MoveTo(Float2 at) { Owner().SetWorldPosition({at.X, at.Y, -9}); }

Tween SkillLogicBase::Strike(Float2 at) {
    m_IsAiming = false;
    MoveTo(at);
    Game::Audio->PlayUISound(AudioEnum::UISound_SkillEffect);
    // The pulse must be gone before the alpha is set, or it would go on changing it.
    KillTweens(&Range->Owner());
    Range->SetAlpha(1);
    Range->Owner().LocalScale = {0.1f, 0.1f, 1};
    return TweenScale(Range->Owner(), {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
}

void SkillLogicBase::LeaveEffect(Float2 at, std::function<void(Object&)> begin) const {
    Object& scene = Scene();
    // The scene, not the skill, owns the callback, because loading may finish after the skill has
    // been released. For the same reason the lambda copies what it needs and doesn't hold this.
    Assets::Instantiate(Effect, scene).OnComplete(&scene, [at, begin](const AssetHandle& effect) {
        Object* object = effect.Instance();
        if (!object) return;
        object->SetWorldPosition({at.X, at.Y, 0});
        if (begin) begin(*object);
    });
}

void SkillLogicBase::Refuse(Float2 at, const char* reason) {
    Game::SpawnTip->Show(Camera::Main()->WorldToScreen({at.X, at.Y, 0}), Words(reason), Constant::ColdDownTipColor);
}

bool SkillLogicBase::IsWalkable(Float2 at) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const Int2 cell = grid.GetXY({at.X, at.Y, 0});
    // The cell may be read just when it lies in the grid; the same answer later picks the reason
    // that the player is told.
    const bool isOnMap = grid.IsInGrid(cell);
    if (isOnMap && grid.GetGridObject(cell).IsWalkable) return true;
    Refuse(at, isOnMap ? NoRoomKey : OutOfReachKey);
    return false;
}

void SkillLogicBase::LetGo() {
    Hint.clear();
    if (auto* collider = Get<Collider2D>()) collider->SetEnabled(false);
}

void SkillLogicBase::OnSkillUse() {
    // Taps are shut out first, since many skills live on until their tween ends and must not act
    // twice.
    LetGo();
    if (CharacterSkillButton) {
        Game::Audio->PlayUISound(CharacterSkillButton->Config()->AudioAsset);
        CharacterSkillButton->OnSkillUse();
    }
    UserData::Instance().CountDeed("UseSkill");
}

void SkillLogicBase::Dispose() {
    // The skill doesn't destroy itself here; it leaves that to the button that armed it.
    if (CharacterSkillButton) CharacterSkillButton->Refresh();
}

} // namespace Dusktide
