/*
 * Opens and closes a view of the battlefield in which the rest of the HUD is faded out. SetActive
 * works both ways and keeps the attempt's flag, the HUD lock, the time hold and the fades in step.
 * OnCreate wires the Exit button to it and the Mission button to the fade of the goals.
 */
#include "levels/hud/Observer.h"

#include "battle/world/LevelAttempt.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "levels/hud/Main.h"
#include "tables/Game.h"

namespace Dusktide {

void Observer::OnCreate() {
    const auto click = [] { Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_OpenTrend); };
    Exit->Clicked.Add(this, [this, click] {
        click();
        SetActive(false);
    });
    Mission->Clicked.Add(this, [this, click] {
        click();
        SwitchMissionPreview();
    });
}

void Observer::SetActive(bool active) {
    // The lock doubles as the open state: a second call with the same value does nothing, so the
    // goals aren't cloned twice.
    if (active == m_Lock.has_value()) return;
    LevelAttempt::Current().IsInObserver = active;
    Main& screen = *Game::MainHUD;
    active ? void(m_Lock.emplace(StoryLock::Hud)) : m_Lock.reset();
    TweenAlpha(*screen.Get<Engine::CanvasGroup>(), active ? 0 : 1, 0.2f);
    KillTweens(CanvasGroup.Get()); // one that was leaving stays
    Tween fade = TweenAlpha(*CanvasGroup, active ? 1 : 0, 0.2f);
    if (active) {
        Owner().SetActive(true);
        screen.GoalList->Clone(*MissionPreview);
        m_Hold.emplace();
    } else {
        MissionPreview->DestroyChildren();
        fade.OnComplete([this] { Owner().SetActive(false); });
        m_Hold.reset();
    }
}

void Observer::SwitchMissionPreview() {
    KillTweens(MissionPreviewCanvasGroup.Get(), true);
    TweenAlpha(*MissionPreviewCanvasGroup, IsMissionPreviewFade ? 1 : 0, 0.2f);
    IsMissionPreviewFade = !IsMissionPreviewFade;
}

} // namespace Dusktide
