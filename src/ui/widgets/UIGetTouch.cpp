#include "ui/widgets/UIGetTouch.h"

namespace Dusktide {

void UIGetTouch::OnPointer(PointerEventKind kind, PointerEvent&) {
    auto& action = kind == PointerEventKind::Down ? OnClickPressAction : OnClickAction;
    if (const auto taken = std::exchange(action, {})) taken(); // it may set the next one
}

} // namespace Dusktide
