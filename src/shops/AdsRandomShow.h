#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// Something for a film after a lost battle: a currency or an experience bottle. Gone when there is nothing left today.
class AdsRandomShow final : public Component {
public:
    Ref<Image> AdsIcon;
    Ref<Text> AdsDesc;
    Ref<Button> OnClickBtn;

protected:
    void OnStart() override;

private:
    bool OfferCurrency();
    bool OfferBottle();
    void Offer(const std::string& icon, const char* text, int64_t count, std::function<void()> grant);
};
REFLECT_DERIVED(AdsRandomShow, Component, AdsIcon, AdsDesc, OnClickBtn)

} // namespace Dusktide
