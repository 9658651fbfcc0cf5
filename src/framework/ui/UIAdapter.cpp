/*
 * Sets the upper offset once at the start; the right offset becomes 0 and the lower left ones
 * stay.
 */
#include "framework/ui/UIAdapter.h"

#include "engine/app/Screen.h"
#include "engine/ui/RectTransform.h"

namespace KorvaneFramework::Runtime {

void UIAdapter::OnStart() {
    Engine::RectTransform& rect = *Owner().Rectangle;
    rect.SetOffsets(rect.OffsetMin(), {0, -Engine::Screen::SafeAreaTop()});
}

} // namespace KorvaneFramework::Runtime
