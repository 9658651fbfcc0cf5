/*
 * Lists offers as clones of one StoreItem pattern, and hides the panel on Return.
 */
#include "shops/ProductListPanel.h"

#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void ProductListPanel::OnCreate() {
    Return->Clicked.Add(this, [this] {
        Owner().SetActive(false);
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
    });
}

void ProductListPanel::Show(const std::string& title, const std::vector<Offer>& offers) {
    Owner().SetActive(true);
    Title->Content = title;
    Object& list = ScrollRect->Content()->Owner();
    // The panel is reused, so the rows of the last list go first. The pattern must therefore live
    // outside this list.
    list.DestroyChildren();
    for (const Offer& offer : offers) StoreItem->Owner().Clone(list).Get<Dusktide::StoreItem>()->Init(offer);
}

} // namespace Dusktide
