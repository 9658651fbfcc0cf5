/*
 * Builds a message box from a TipParaData: Init sets the text and icon, then clones one button for
 * each BtnItem. A click runs the item's action first and closes the dialog after it, if the item
 * wants that.
 */
#include "ui/TipDialog.h"

#include "engine/ui/Button.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* ConfirmKey = "[TipParaData.38cf16f2204ffab8a6e0187070558721]";

TipParaData::TipParaData(Dusktide::TipType tipType, std::string content, std::function<void()> onClick)
    : TipType(tipType), Content(std::move(content)) {
    BtnItems.push_back({Words(ConfirmKey), std::move(onClick), true});
}

void TipDialog::Init(const std::any& userData) {
    // This form of any_cast gives null for data of another type, and then neither text nor buttons
    // are set.
    const auto* data = std::any_cast<TipParaData>(&userData);
    if (!data) return;
    Content->Content = data->Content;
    Icon->Sprite = SpriteAtlas::Find(data->TipType == TipType::Warning ? "icon_warning1" : "icon_warning2");
    // Whoever only closes the question is quieter than what it asks for.
    for (const BtnItem& item : data->BtnItems) AddButton(item, !item.OnClick && data->BtnItems.size() > 1);
}

void TipDialog::AddButton(const BtnItem& item, bool isQuiet) {
    Object& button = BtnPrefab->Clone(*BtnGroup);
    button.SetActive(true);
    button.Find<Text>("Text")->Content = item.Label;
    if (isQuiet) button.Get<Image>()->Sprite = SpriteAtlas::Find("button_grey");
    // The handler keeps its own copy of the item, since the reference needn't outlive Init.
    button.Get<Button>()->Clicked.Add(this, [this, item] {
        if (item.OnClick) item.OnClick();
        if (item.NeedDispose) Dispose();
        Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    });
}

void TipDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
