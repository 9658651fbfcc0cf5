/*
 * Swings endlessly between the starting position and 0.3 further along X, three seconds each way.
 */
#include "ui/widgets/Cloud.h"

namespace Dusktide {

void Cloud::OnStart() {
    const Float3 from = Owner().LocalPosition;
    TweenLocalPosition(Owner(), from + Float3{0.3f, 0, 0}, 3).SetEase(Ease::Linear).SetLoops(-1, true);
}

} // namespace Dusktide
