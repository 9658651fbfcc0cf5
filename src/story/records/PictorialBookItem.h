#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/PictorialBook.h"
#include "ui/UIObject.h"

namespace Dusktide {

// An entry of the collection book, or the gap where it belongs. A tap tells about it, or where to look for it.
class PictorialBookItem final : public UIObject<std::shared_ptr<PictorialBookBasicItem>> {
public:
    Ref<Image> Icon;
    Ref<Text> Label;
    Ref<Object> Known, IsNew;

    void Init(const std::shared_ptr<PictorialBookBasicItem>& entry, const std::any& userData = {}) override;

private:
    void ShowDetail() const;
};
REFLECT_DERIVED(PictorialBookItem, UIObjectBase, Icon, Label, Known, IsNew)

} // namespace Dusktide
