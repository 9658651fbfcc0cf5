#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "playerdata/phone/QvComics.h"

namespace Dusktide {

using namespace Engine;

// One of the heroes of the living, as far as the player knows him. Without a record it stays as its template is.
class HeroStateItem final : public Component {
public:
    int BossId = 0;
    Ref<Image> HeroBg, HeroIcon, HeroUnKnowIcon;

    void UpdateHeroState(const std::map<int, HeroStateData>& states) const;
};
REFLECT_DERIVED(HeroStateItem, Component, BossId, HeroBg, HeroIcon, HeroUnKnowIcon)

// All of them on one page of the comics.
class HeroDataPanel final : public Component {
public:
    Ref<Button> ReturnBtn;
    std::vector<Ref<HeroStateItem>> HeroStates;

    void RefreshUI(const std::map<int, HeroStateData>& states) const;

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(HeroDataPanel, Component, ReturnBtn, HeroStates)

} // namespace Dusktide
