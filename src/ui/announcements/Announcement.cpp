/*
 * Fills a card and times its entrance: a stamp shrinks onto it, the card shakes, and the button to
 * close it fades in. The parts are looked up by name, so the template must have them under these
 * names.
 */
#include "ui/announcements/Announcement.h"

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void Announcement::Announce(const SpritePtr& icon, const std::string& name, const std::string& desc) {
    Object& card = *Owner().Find("Dialog");
    card.Find<Image>("Icon")->Sprite = icon;
    card.Find<Text>("Name")->Content = name;
    card.Find<Text>("Desc")->Content = desc;

    auto* button = card.Find<Button>("Continue");
    auto* group = button->Get<CanvasGroup>();
    group->Alpha = 0;
    // Stays off until the fade is done, after 0.7 + 0.2 = 0.9 seconds. The stamp's 0.6 seconds are
    // over by then, so an early tap doesn't close the card.
    group->Interactable = false;
    button->Clicked.Add(this, [this] {
        Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
        Dispose();
    });
    TweenAlpha(*group, 1, 0.2f).SetDelay(0.7f).OnComplete([group] { group->Interactable = true; });

    Object& stamp = *card.Find("Stamp");
    stamp.LocalScale = {10, 10, 10};
    // InQuart starts slowly and ends fast: halfway through, the scale is still 10 - 9 * 0.0625,
    // about 9.4.
    TweenScale(stamp, {1, 1, 1}, 0.6f)
        .SetEase(Ease::InQuart)
        .OnStart([] { Game::Audio->PlayUISound(AudioEnum::UISound_Stamp); })
        .OnComplete([&card] {
            ShakeRotation(card, 1, {4.5f, 15, 0}, 4, 90);
        });
}

void Announcement::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
