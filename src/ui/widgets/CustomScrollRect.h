#pragma once

#include "engine/ui/ScrollRect.h"

namespace Dusktide {

using namespace Engine;

// Pages side by side that turn by themselves after a while. Marks below tell which one is shown.
class CustomScrollRect final : public ScrollRect {
public:
    void Init(float weight, Object& pageContent); // the width of a page, and the parent of the marks
    int GetCurrentIndex() const;
    void RefreshPage();
    void RefreshShow(); // each frame, by the owner

protected:
    void OnBeginDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(float notches) override;

private:
    int PageCount() const;
    void GoToPage(float seconds);

    Ref<Object> m_PageContent;
    float m_MoveWeight = 0;
    float m_MoveX = 0; // in pages
    bool m_IsDragging = false, m_IsMoving = false;
    float m_CurrentTime = 0; // until the next page
};
REFLECT_DERIVED(CustomScrollRect, ScrollRect)

} // namespace Dusktide
