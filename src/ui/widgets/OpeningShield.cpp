#include "ui/widgets/OpeningShield.h"

#include "engine/core/Time.h"
#include "engine/ui/Image.h"

namespace Dusktide {

void OpeningShield::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<Image>().SetAlpha(0);
    Owner().Rectangle->Stretch();
}

void OpeningShield::OnUpdate() {
    m_Left -= Time::RealDelta();
    if (m_Left <= 0) Owner().Destroy();
}

} // namespace Dusktide
