#pragma once

#include "story/phone/ApplicationPanel.h"
#include "story/records/MemorialDayPanel.h"
#include "story/records/PictorialBookPanel.h"

namespace Dusktide {

// All that is worth remembering: how much of it there is, what came last, and the ways to the lists.
class AchievementPanel final : public ApplicationPanel<Achievement> {
public:
    Ref<Text> TotalProgress;
    Ref<Image> TotalFill;
    std::vector<Ref<Object>> AchievementRecentlyItems;
    Ref<Object> NothingYet;
    Ref<Button> MemorialDayButton, CollectionButton, PictorialBookButton;
    Ref<Dusktide::MemorialDayPanel> MemorialDayPanel, CollectionPanel;
    Ref<Dusktide::PictorialBookPanel> PictorialBookPanel;

    void Init() override;
    void Show() override;

private:
    void ShowCounts(Button& button, const Achievement::Counts& counts);
};
REFLECT_DERIVED(AchievementPanel, ApplicationBasePanel, TotalProgress, TotalFill, AchievementRecentlyItems, NothingYet,
                MemorialDayButton, CollectionButton, PictorialBookButton, MemorialDayPanel, CollectionPanel,
                PictorialBookPanel)

} // namespace Dusktide
