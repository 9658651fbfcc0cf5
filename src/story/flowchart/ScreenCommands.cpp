/*
 * Changes what the whole game shares: the battle's time, the screen's colour, sounds and story
 * pictures. Commands that alter time or the screen also leave an undo with the flowchart, so that
 * a conversation that ends early doesn't leave the battle frozen or the screen dark. Those that
 * wait look at IsSkipped as well, so that a skip lets them end.
 */
#include "story/flowchart/ScreenCommands.h"

#include "battle/world/TimeSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "story/flowchart/Flowchart.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"
#include "ui/widgets/ClickListener.h"

namespace Dusktide {

Routine ControlGameTime::Enter(Flowchart& flow) const {
    IsGamePause ? TimeSystem::Pause() : TimeSystem::Resume();
    flow.AtEnd(&TimeSystem::Resume);
    co_return;
}

Routine ControlTimeSystem::Enter(Flowchart& flow) const {
    TimeSystem::TimeScale = TimeScale;
    flow.AtEnd(&TimeSystem::Resume);
    co_return;
}

Routine FadeScreen::Enter(Flowchart& flow) const {
    HUDComponent& hud = *Game::HUD;
    flow.AtEnd([] { Game::HUD->FadeScreen(0, 0.5f); });
    // The present alpha is kept, so the colour changes at once but the fade starts from what is on
    // screen.
    const float alpha = hud.Screen->Color.W;
    hud.Screen->Color = {FadeColor.X, FadeColor.Y, FadeColor.Z, alpha};
    // Shared, because the fade may end after this routine has: without waiting, or when the player
    // skips.
    const auto isOver = std::make_shared<bool>(false);
    hud.FadeScreen(
        TargetAlpha, flow.IsSkipped ? 0 : Duration, [isOver] { *isOver = true; }, FadeTweenType);
    const auto isFaded = [&] { return *isOver || flow.IsSkipped; };
    if (WaitUntilFinished) co_await Until(isFaded);
}

Routine PlayAudio::Enter(Flowchart&) const {
    Game::Audio->PlaySound(SoundModuleType, AudioAsset, FadeInSeconds);
    co_return;
}

Routine ShowImage::Enter(Flowchart& flow) const {
    constexpr float fading = 0.5f;
    // Runs before the new picture is loaded, or it would fade that one out too.
    for (Object* last : Game::HUD->StoryRoot->Children())
        if (last->Name == "StoryImage") TweenAlpha(*last->Get<CanvasGroup>(), 0, fading);
    if (Image.empty()) co_return;
    const AssetHandle load = Assets::Instantiate("UI/StoryImage.prefab", *Game::HUD->StoryRoot);
    flow.AddReleaseDependency(load);
    co_await Completed(load);
    if (!load.Instance()) co_return;
    load.Instance()->SetSiblingIndex(0); // behind the words
    auto& picture = *load.Instance()->Find<Engine::Image>("Picture");
    picture.Sprite = SpriteAtlas::Find(Image);
    const Tween fade = TweenAlpha(*load.Instance()->Get<CanvasGroup>(), 1, fading);
    // Without WaitClick it counts as tapped from the start, and only the fade-in is waited for.
    const auto isTapped = std::make_shared<bool>(!WaitClick);
    load.Instance()->Get<ClickListener>()->ClickCallback.push_back([isTapped] { *isTapped = true; });
    const auto isSeen = [&] { return flow.IsSkipped || (*isTapped && !fade.IsRunning()); };
    co_await Until(isSeen);
    // Otherwise the picture stays behind the steps that follow.
    if (WaitClick) load.Release();
}

} // namespace Dusktide
