#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/phone/PictorialBook.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A page of the collection book: its entries, and the medal for all of them.
class PictorialBookPage final : public UIObject<std::shared_ptr<PictorialBookBaseCollection>> {
public:
    Ref<Text> Title, Count, MedalCount;
    Ref<Image> Medal;
    Ref<Button> MedalButton, ClaimButton;
    Ref<Object> Done;
    Signal<> OnClick; // its news are seen

    void Init(const std::shared_ptr<PictorialBookBaseCollection>& page, const std::any& userData = {}) override;

private:
    void Refresh();
    void Claim();
    void ShowDetail() const;
};
REFLECT_DERIVED(PictorialBookPage, UIObjectBase, Title, Count, MedalCount, Medal, MedalButton, ClaimButton, Done)

} // namespace Dusktide
