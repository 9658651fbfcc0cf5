/*
 * Lights one warning sign for each alarm level begun and hides the whole row below level 1.
 */
#include "battle/ai/AlertIndicator.h"

namespace Dusktide {

void AlertIndicator::Refresh(float alert) {
    Owner().SetActive(alert >= 1);
    // At 1.5, signs 0 and 1 are lit and sign 2 is not.
    for (size_t sign = 0; sign < Indicator.size(); ++sign)
        Indicator[sign]->Sprite =
            SpriteAtlas::Find(alert > static_cast<float>(sign) ? "icon_warning_Enable" : "icon_warning_Disable");
}

} // namespace Dusktide
