/*
 * Hands one map of hero states to the items of a page, and each item looks itself up there by its
 * BossId. The return button only hides the page, so it can be shown and refreshed again.
 */
#include "story/comics/HeroDataPanel.h"

#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void HeroStateItem::UpdateHeroState(const std::map<int, HeroStateData>& states) const {
    constexpr Color fallen{0.5f, 0.5f, 0.5f, 1};
    const auto state = states.find(BossId);
    if (state == states.end()) return;
    HeroIcon->Owner().SetActive(state->second.IsUnLock);
    HeroUnKnowIcon->Owner().SetActive(!state->second.IsUnLock);
    // The background and the icon turn grey together; for a hero who isn't dead both colours are
    // left as they are.
    if (state->second.IsDead) HeroBg->Color = HeroIcon->Color = fallen;
}

void HeroDataPanel::OnCreate() {
    ReturnBtn->Clicked.Add(this, [this] {
        Owner().SetActive(false);
        Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_OpenTrend);
    });
}

void HeroDataPanel::RefreshUI(const std::map<int, HeroStateData>& states) const {
    for (const Ref<HeroStateItem>& hero : HeroStates) hero->UpdateHeroState(states);
}

} // namespace Dusktide
