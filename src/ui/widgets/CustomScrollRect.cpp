/*
 * Turns pages by drag, by wheel or after five seconds of rest, with m_MoveX as the wanted page.
 * Each way ends in GoToPage, which rounds it, slides the content and updates the marks. While a
 * slide runs, m_IsMoving keeps out new input and the countdown.
 */
#include "ui/widgets/CustomScrollRect.h"

#include "battle/world/TimeSystem.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"

#include <cmath>

namespace Dusktide {

constexpr float WaitTime = 5; // on each page

void CustomScrollRect::Init(float weight, Object& pageContent) {
    m_PageContent = &pageContent;
    m_MoveWeight = weight;
    m_CurrentTime = WaitTime;
}

int CustomScrollRect::PageCount() const {
    return Content() ? static_cast<int>(Content()->Owner().Children().size()) : 0;
}

int CustomScrollRect::GetCurrentIndex() const {
    return static_cast<int>(
        std::lround(std::clamp(m_MoveX, 0.0f, std::max(static_cast<float>(PageCount() - 1), 0.0f))));
}

void CustomScrollRect::RefreshPage() {
    int index = 0;
    for (Object* mark : m_PageContent->Children())
        mark->Get<Image>()->Sprite =
            SpriteAtlas::Find(index++ == GetCurrentIndex() ? "icon_blindBox_ADpage1" : "icon_blindBox_ADpage2");
}

void CustomScrollRect::OnBeginDrag(PointerEvent& event) {
    if (m_IsMoving) return;
    ScrollRect::OnBeginDrag(event);
    m_IsDragging = true;
}

void CustomScrollRect::OnEndDrag(PointerEvent& event) {
    // A drag refused at its beginning, during a slide, has to be ignored at its end as well.
    if (!m_IsDragging) return;
    ScrollRect::OnEndDrag(event);
    // The position runs from 0 to 1 over all pages: 0.6 with four pages is 1.8, so page 2.
    m_MoveX = NormalizedPosition().X * static_cast<float>(PageCount() - 1);
    GoToPage(0.2f);
}

void CustomScrollRect::OnWheel(float notches) {
    if (m_IsDragging || m_IsMoving || notches == 0) return;
    // May step past either end; GoToPage clamps it, so the wheel stops there, while the countdown
    // wraps to the first page.
    m_MoveX = static_cast<float>(GetCurrentIndex() + (notches < 0 ? 1 : -1));
    GoToPage(0.2f);
}

void CustomScrollRect::RefreshShow() {
    if (!m_PageContent || m_IsDragging || m_IsMoving || PageCount() == 0) return;
    m_CurrentTime -= Time::Delta() * TimeSystem::GameTimeScale();
    if (m_CurrentTime > 0) return;
    m_MoveX = static_cast<float>((GetCurrentIndex() + 1) % PageCount());
    GoToPage(0.4f);
}

void CustomScrollRect::GoToPage(float seconds) {
    Stop();
    m_CurrentTime = WaitTime;
    m_IsMoving = true;
    // Has to be whole before the target is worked out, or the content would rest between two
    // pages.
    m_MoveX = static_cast<float>(GetCurrentIndex());
    const auto* layout = Content()->Owner().Get<LayoutGroup>();
    const float step = m_MoveWeight + (layout ? layout->Spacing.X : 0);
    // With a page of 300 and a spacing of 20, page 2 lies at -640.
    const Float2 to{-step * m_MoveX, Content()->AnchoredPosition.Y};
    TweenField(*Content(), &RectTransform::AnchoredPosition, to, seconds).OnComplete([this] {
        m_IsMoving = m_IsDragging = false;
    });
    RefreshPage();
}

} // namespace Dusktide
