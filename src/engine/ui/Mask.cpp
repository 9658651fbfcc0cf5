#include "engine/ui/Mask.h"

namespace Engine {

void Mask::OnCreate() {
    Component::OnCreate();
    RectTransform::Of(Owner()).Parts.Mask = this;
}

} // namespace Engine
