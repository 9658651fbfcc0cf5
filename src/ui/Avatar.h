/*
 * Declares a UI object that draws one AvatarData as two images, a face and its background, and
 * redraws both at Init and at each UpdateData.
 */
#pragma once

#include "engine/ui/Image.h"
#include "playerdata/SavedRecords.h"
#include "ui/UIObject.h"

namespace Dusktide {

// The face that a player has chosen.
class Avatar final : public UIObject<AvatarData> {
public:
    Ref<Image> BackgroundImg, AvatarImg;

    void Init(const AvatarData& value, const std::any& userData = {}) override;
    void UpdateData(const AvatarData& value, const std::any& userData = {}) override;

private:
    void Refresh();
};
REFLECT_DERIVED(Avatar, UIObjectBase, BackgroundImg, AvatarImg)

} // namespace Dusktide
