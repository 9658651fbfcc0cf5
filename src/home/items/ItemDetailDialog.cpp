/*
 * Shows the details of one item and offers to use it if its config allows that. The data must be
 * an Item, whose id leads to the config that fills the card.
 */
#include "home/items/ItemDetailDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/Item.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* SourceKey = "[ItemDetailDialog.136bf96e6a71f340e075ea5d1d806f6d]";

void ItemDetailDialog::Init(const std::any& userData) {
    // This form of the cast returns null for data of another type instead of throwing, so wrong
    // data and an unknown id both end in the same early exit.
    const auto* owned = std::any_cast<Item>(&userData);
    const ItemConfig* item = owned ? ConfigComponent::Get<ItemDatabase>()->FindItemConfig(owned->Id) : nullptr;
    if (!item) return Dispose();
    Object& card = *Owner().Find("Dialog");
    const std::string source = Words(SourceKey);
    card.Find<Image>("Icon")->Sprite = SpriteAtlas::Find(item->Icon);
    card.Find<Text>("Title/Text")->Content = item->Name;
    card.Find<Text>("Type")->Content = EnumLabel::GetItemTypeLabel(item->Type);
    card.Find<Text>("Source")->Content = Format(source, item->Source);
    card.Find<Text>("Desc")->Content = item->Desc;

    card.Find<Button>("Buttons/Back")->Clicked.Add(this, [this] { Dispose(); });
    card.Find("Buttons/Use")->SetActive(item->IsForUse());
    card.Find<Button>("Buttons/Use")->Clicked.Add(this, [this, item] {
        // The use comes first, while the dialog and its OnUse callback still exist; the item gets
        // empty data and that callback.
        item->OnUse({}, OnUse);
        Dispose();
    });
}

void ItemDetailDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
