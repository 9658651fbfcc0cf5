/*
 * Clones the pattern slot for each entry of the ProductList and closes when the dialog's own
 * button is tapped.
 */
#include "shops/ProductRewardDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void ProductRewardDialog::Init(const std::any& userData) {
    Get<Button>()->Clicked.Add(this, [this] { Dispose(); });
    for (const auto& [icon, name, count] : std::any_cast<ProductList>(userData)) {
        Object& slot = ProductItemSlot->Clone(*ProductItemSlot->Parent());
        slot.SetActive(true);
        // The pattern needs children with exactly these names, as they are used without a check.
        slot.Find<Image>("Icon")->Sprite = icon;
        slot.Find<Text>("Name")->Content = name;
        // A count of 1 goes without its "x1".
        slot.Find("Count")->SetActive(count > 1);
        slot.Find<Text>("Count/Text")->Content = Format("x{0}", count);
    }
}

void ProductRewardDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
