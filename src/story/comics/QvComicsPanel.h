#pragma once

#include "engine/net/Http.h"
#include "engine/ui/ScrollRect.h"
#include "story/comics/ChallengeLevelPanel.h"
#include "story/comics/HeroDataPanel.h"
#include "story/phone/ApplicationPanel.h"
#include "ui/widgets/RetryCard.h"

namespace Dusktide {

// The comics that are published now, and the heroes who play in them.
class QvComicsPanel final : public ApplicationPanel<QvComics> {
public:
    Ref<Object> LevelItem; // of the list
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<RetryCard> Offline;
    std::vector<Ref<HeroStateItem>> HeroStates; // small ones, on the button
    Ref<Button> OpenHeroDataPanelBtn;
    Ref<Dusktide::HeroDataPanel> HeroDataPanel;
    Ref<Dusktide::ChallengeLevelPanel> ChallengeLevelPanel;

    void Init() override;
    void Show() override;
    void OnNewDay() override;

private:
    void Ask();
    Routine OfferMeanwhile(HttpRequest request);
    void RefreshList();
    void AddLevel(Object& list, int id, const ChallengeLevelState& state);
};
REFLECT_DERIVED(QvComicsPanel, ApplicationBasePanel, LevelItem, ScrollRect, Offline, HeroStates, OpenHeroDataPanelBtn,
                HeroDataPanel, ChallengeLevelPanel)

} // namespace Dusktide
