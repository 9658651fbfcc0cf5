#include "story/guides/GuideHint.h"

#include "engine/app/Elements.h"
#include "engine/core/Time.h"
#include "engine/ui/TweenUi.h"

namespace Dusktide {

Tween GuideHint::Show(Object& target, const std::string& text, float seconds, Object* dragTo) {
    m_Target = &target;
    m_DragTo = dragTo;
    Spot->Owner().SetActive(!dragTo);
    OnLateUpdate();
    return TweenText(*Content, text, seconds);
}

// The element may move, and stand anywhere: words and hand come from below, if there is room.
void GuideHint::OnLateUpdate() {
    if (!m_Target) return;
    constexpr float handLength = 230, gap = 40, hanging = 50; // the button at the lower edge of the words
    const Rect place = Elements::PlaceOf(*m_Target);
    const Float2 center = place.Center(), size = place.Max() - place.Min();
    const float away =
        std::max(Length(Float2{std::min(size.X, 2 * size.Y), size.Y}) / 2, size.Y / 4 + handLength) + gap;
    const bool isLow = center.Y < away + Distance + Dialog->SizeDelta.Y + hanging + gap;
    const float side = isLow ? 1 : -1;
    Spot->Owner().Rectangle->AnchoredPosition = center;
    Spot->Owner().Rectangle->SizeDelta = size;
    Dialog->Pivot.Y = isLow ? 0 : 1;
    Dialog->AnchoredPosition.Y = center.Y + side * (away + Distance) + (isLow ? hanging : 0);
    const float handSide = center.Y < size.Y / 4 + handLength ? 1 : -1;    // what belongs to it stands above
    Hand->AnchoredPosition = {center.X, center.Y + handSide * size.Y / 4}; // what it points at can be read
    Hand->Owner().LocalScale.Y = -handSide;
    if (!m_DragTo) return;

    constexpr float pickUp = 0.5f, drag = 1.2f, putDown = 0.6f;
    m_Way = std::fmod(m_Way + Time::Delta(), pickUp + drag + putDown);
    const float way = std::clamp((m_Way - pickUp) / drag, 0.0f, 1.0f);
    Hand->AnchoredPosition = Lerp(center, Elements::PlaceOf(*m_DragTo).Center(), way * way * (3 - 2 * way));
    Hand->Owner().LocalScale.Y = 1;
}

} // namespace Dusktide
