/*
 * Runs one phone call from dialling to hanging up. Begin switches the panel on and starts a
 * coroutine that fades the screen in, disturbs the picture, plays the flowchart and fades out
 * again, while OnUpdate counts the time independently of it. The handle of the flowchart is a
 * member, so that OnDestroy can let go of it in the middle of a talk.
 */
#include "story/phone/PhoneCallPanel.h"

#include "battle/effects/GlitchDigitalStripe.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "story/flowchart/Flowchart.h"
#include "story/flowchart/SayDialog.h"
#include "tables/Game.h"

namespace Dusktide {

void PhoneCallPanel::Begin(std::string flowchart) {
    SinceTime = 0;
    // Without this the panel could appear with the time of the previous call.
    RefreshTimeText();
    Owner().SetActive(true);
    SayDialog::Caller = Caller;
    Caller->Color = {}; // his number is withheld: nobody is seen before he speaks
    Start(PhoneCallCo(std::move(flowchart)));
}

void PhoneCallPanel::OnUpdate() {
    SinceTime += Time::Delta();
    RefreshTimeText();
}

void PhoneCallPanel::OnDestroy() {
    if (m_Talk.Data) m_Talk.Release(); // the phone is gone in the middle of a sentence
    KorvaneMonoBehavior::OnDestroy();
}

void PhoneCallPanel::RefreshTimeText() {
    // Cut, not rounded: 125.9 seconds become 125 and are shown as 02:05.
    const int seconds = static_cast<int>(SinceTime);
    TimeText->Content = Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

Routine PhoneCallPanel::PhoneCallCo(std::string flowchart) {
    constexpr Color dimmed{0.19f, 0.165f, 0.33f, 1};
    auto& screen = *Get<CanvasGroup>();
    Material& glitch = CallBackground->OwnMaterial();
    glitch.Textures["_NoiseTex"] = Get<GlitchDigitalStripe>()->NoiseTexture;
    glitch.Values["_Intensity"] = {0};
    screen.Alpha = 0;
    TweenAlpha(screen, 1, 0.8f);
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_Dial);
    co_await Seconds(2);

    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_GSMNoise);
    TweenMaterial(*CallBackground, "_Intensity", 0.7f, 1);
    co_await Seconds(1.2f);
    TweenMaterial(*CallBackground, "_Intensity", 0.05f, 0.6f);
    TweenField(*CallBackground, &Graphic::Color, dimmed, 0.6f);
    m_Talk = Flowchart::Play(std::move(flowchart));
    co_await Finished(m_Talk);

    TweenMaterial(*CallBackground, "_Intensity", 0, 0.4f);
    const Tween end = TweenAlpha(screen, 0, 0.6f);
    const auto isOver = [end] { return !end.IsRunning(); };
    // The panel is switched off only after the fade, or it would vanish at once.
    co_await Until(isOver);
    Owner().SetActive(false);
}

} // namespace Dusktide
