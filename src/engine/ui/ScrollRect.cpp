/*
 * Moves the child "Content" within a viewport by drag, wheel and inertia. Movements change the
 * content's AnchoredPosition, and Correction tells how far it must go back to lie within its ends.
 * Dragging sets the place directly, while OnLateUpdate measures the speed meanwhile and afterwards
 * lets the content glide and spring back. It also raises Moved, whatever caused the change. A drag
 * along an axis that does not scroll here is handed on to a handler further up, until it ends.
 */
#include "engine/ui/ScrollRect.h"

#include "engine/core/Time.h"
#include "engine/ui/CanvasElement.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"

namespace Engine {
namespace {

constexpr float Glide = 0.135f;   // of the speed is left after a second
constexpr float PullBack = 13;    // how hard an end draws what went too far back
constexpr float SlowestGlide = 8; // units a second

// The further a finger pulls beyond an end, the less follows; never a whole view.
float Yield(float beyond, float view) {
    if (view <= 0) return 0;
    // Approaches the view's size without reaching it: 400 beyond the end of a view of 400 gives
    // 400 * (1 - 1 / 1.55), about 142.
    const float pulled = view * (1 - 1 / (std::abs(beyond) * 0.55f / view + 1));
    return beyond < 0 ? -pulled : pulled;
}

// Content smaller than the view lies at the view's start.
float CorrectionOf(float low, float high, float viewLow, float viewHigh, bool startsHigh) {
    // The result is the shift that is needed, 0 within the ends: content from 20 to 220 in a view
    // from 0 to 100 yields -20. Vertically the start is the top, the high end.
    if (high - low <= viewHigh - viewLow) return startsHigh ? viewHigh - high : viewLow - low;
    if (low > viewLow) return viewLow - low;
    return high < viewHigh ? viewHigh - high : 0;
}

} // namespace

void ScrollRect::OnCreate() {
    Component::OnCreate();
    // Needed before Viewport(), which falls back to this rectangle when there is no child
    // "Viewport".
    RectTransform& rect = Owner().GetOrAdd<RectTransform>();
    if (!rect.Parts.Graphic) Owner().Add<Image>().Color = {0, 0, 0, 0}; // takes touches between the elements
    if (const RectTransform* viewport = Viewport(); !viewport->Owner().Get<Mask>())
        viewport->Owner().Add<Mask>().ShowGraphic = viewport->Parts.Graphic.operator bool();
}

RectTransform* ScrollRect::Viewport() const {
    const Object* viewport = Owner().Find("Viewport");
    return viewport && viewport->Rectangle ? viewport->Rectangle : Owner().Rectangle;
}

RectTransform* ScrollRect::Content() const {
    const Object* content = Viewport()->Owner().Find("Content");
    return content ? content->Rectangle : nullptr;
}

Rect ScrollRect::ContentRect() const {
    const RectTransform* content = Content();
    if (!content) return {};
    const Rect own = content->LocalRect();
    const Float2 at = content->LocalPosition().Xy();
    // The content's rectangle lies around its own pivot; adding its position makes it comparable
    // with the viewport's LocalRect.
    return {own.X + at.X, own.Y + at.Y, own.Width, own.Height};
}

Float2 ScrollRect::Correction() const {
    const Rect view = Viewport()->LocalRect(), content = ContentRect();
    return OwnAxes({CorrectionOf(content.X, content.Max().X, view.X, view.Max().X, false),
                    CorrectionOf(content.Y, content.Max().Y, view.Y, view.Max().Y, true)});
}

void ScrollRect::MoveContent(Float2 by) {
    if (RectTransform* content = Content()) content->AnchoredPosition += OwnAxes(by);
}

Float2 ScrollRect::NormalizedPosition() const {
    const Rect view = Viewport()->LocalRect(), content = ContentRect();
    const Float2 hidden = content.Size() - view.Size(), before = view.Min() - content.Min();
    // Content of 300 in a view of 100 hides 200; with 50 of it before the view, the position is
    // 0.25. When nothing is hidden, the answer is the start: left and top.
    return {hidden.X > 0 ? before.X / hidden.X : 0, hidden.Y > 0 ? before.Y / hidden.Y : 1};
}

void ScrollRect::SetNormalizedPosition(Float2 position) {
    Stop();
    const Float2 hidden = ContentRect().Size() - Viewport()->LocalRect().Size();
    // Content moves against the position: from 0.25 to 0.75 with 200 hidden it shifts by -100. The
    // correction afterwards catches positions outside 0 to 1.
    const Float2 missing =
        (NormalizedPosition() - position) * Float2{std::max(hidden.X, 0.0f), std::max(hidden.Y, 0.0f)};
    MoveContent(missing);
    MoveContent(Correction());
}

void ScrollRect::Stop() { m_Velocity = {}; }

bool ScrollRect::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == PotentialDrag || kind == BeginDrag || kind == Drag || kind == EndDrag || kind == Scroll;
}

void ScrollRect::OnPointer(PointerEventKind kind, PointerEvent& event) {
    using enum PointerEventKind;
    if (kind == PotentialDrag) Stop();
    if (kind == Scroll) OnWheel(event.Scroll);
    if (kind == BeginDrag) {
        const Float2 way = event.Position - event.PressPosition;
        const bool sideways = std::abs(way.X) > std::abs(way.Y);
        m_PassedTo = nullptr;
        // Decided once, at the start of the drag, by its main direction. If no handler is found,
        // the drag stays here.
        if (sideways ? !Horizontal : !Vertical) m_PassedTo = EventSystem::HandlerOf(Owner().Parent(), BeginDrag);
    }
    if (m_PassedTo) {
        EventSystem::Deliver(m_PassedTo.Get(), kind, event);
        if (kind == EndDrag) m_PassedTo = nullptr;
        return;
    }
    if (kind == BeginDrag) OnBeginDrag(event);
    if (kind == Drag) OnDrag(event);
    if (kind == EndDrag) OnEndDrag(event);
}

void ScrollRect::OnBeginDrag(PointerEvent& event) {
    m_Dragging = true;
    m_TouchedAt = CanvasElement::Touched(Viewport()->Owner(), event);
    if (const RectTransform* content = Content()) m_ContentAt = content->AnchoredPosition;
}

void ScrollRect::OnDrag(PointerEvent& event) {
    RectTransform* content = Content();
    if (!m_Dragging || !content) return;
    const Float2 way = OwnAxes(CanvasElement::Touched(Viewport()->Owner(), event) - m_TouchedAt);
    // Counted from where the drag began, not from the last frame, so the reduced pull beyond an
    // end does not build up.
    content->AnchoredPosition = m_ContentAt + way;
    const Float2 correction = Correction(), view = Viewport()->Size();
    // First goes back to the end, then an elastic view gets part of the way again: pulled 100 too
    // far in a view of 400, about 48 remain.
    MoveContent(correction);
    if (Elastic) MoveContent({Yield(-correction.X, view.X), Yield(-correction.Y, view.Y)});
}

// Of a quick swipe, most may lie behind the last frame.
void ScrollRect::OnEndDrag(PointerEvent&) {
    m_Dragging = false;
    const Float2 speed = MeasuredVelocity();
    // Movement since the last OnLateUpdate is not in m_Velocity yet, so the faster of the two is
    // kept.
    if (Length(speed) > Length(m_Velocity)) m_Velocity = speed;
}

Float2 ScrollRect::MeasuredVelocity() const {
    const RectTransform* content = Content();
    const float seconds = Time::RealDelta();
    if (!content || !Inertia || seconds <= 0) return {};
    const Float2 speed = (content->AnchoredPosition - m_LastPlace) / seconds;
    // Smooths over several frames: one of 1/60 s counts for a third, one of 0.05 s or more
    // replaces the old speed.
    return Lerp(m_Velocity, speed, std::min(1.0f, seconds * 20));
}

void ScrollRect::OnWheel(float notches) {
    Stop();
    MoveContent({notches * WheelStep, -notches * WheelStep});
    MoveContent(Correction());
}

void ScrollRect::OnLateUpdate() {
    Component::OnLateUpdate();
    const RectTransform* content = Content();
    const float seconds = Time::RealDelta();
    if (!content || seconds <= 0) return;

    if (m_Dragging) {
        m_Velocity = MeasuredVelocity();
    } else {
        const Float2 beyond = Correction();
        const auto glide = [&](float& speed, float back) {
            // Without elasticity the content jumps back to its end and stops there.
            if (back != 0 && !Elastic) return speed = 0, back;
            // Powers of the frame time make the slowing independent of the frame rate; beyond an
            // end the brake is far stronger.
            speed *= back != 0 ? std::exp(-16 * seconds) : std::pow(Glide, seconds);
            if (std::abs(speed) < SlowestGlide) speed = 0;
            // The last half unit is covered in one step, as the exponential return below would
            // only ever come closer. In 1/60 s that covers about a fifth of the way.
            if (std::abs(back) < 0.5f) return speed * seconds + back;
            return speed * seconds + back * (1 - std::exp(-PullBack * seconds));
        };
        const float x = glide(m_Velocity.X, beyond.X), y = glide(m_Velocity.Y, beyond.Y);
        MoveContent({x, y});
    }
    // Stored after the frame's movement, as the starting point for the next MeasuredVelocity.
    m_LastPlace = content->AnchoredPosition;

    const Float2 position = NormalizedPosition();
    if (position == m_LastPosition) return;
    m_LastPosition = position;
    Moved.Raise(position);
}

void ScrollRect::OnDisable() {
    // Forgets a drag that is under way, so that it does not go on when the view is enabled again.
    m_Dragging = false;
    m_PassedTo = nullptr;
    Stop();
    Component::OnDisable();
}

} // namespace Engine
