#pragma once

#include "engine/ui/Button.h"
#include "playerdata/phone/DailyQuest.h"
#include "ui/RewardRow.h"

namespace Dusktide {

// A quest of the day: a ticket whose stub is torn off and paid.
class DailyQuestItem final : public UIObject<std::shared_ptr<QuestBase>> {
public:
    Ref<Image> Background, Icon, Fill;
    Ref<Text> Title, Desc, ProgressText, ClaimBtnText;
    Ref<Button> ClaimBtn;
    Ref<Object> GrandPrize;
    Ref<RewardRow> Rewards;

    void Init(const std::shared_ptr<QuestBase>& quest, const std::any& place) override; // place: int, its colour
    void Refresh();

protected:
    void OnUpdate() override; // what is paid for one quest may bring another one further

private:
    void Claim();
    void TearOff();

    int m_Place = 0;
    int m_ShownCount = 0;
};
REFLECT_DERIVED(DailyQuestItem, UIObjectBase, Background, Icon, Fill, Title, Desc, ProgressText, ClaimBtnText, ClaimBtn,
                GrandPrize, Rewards)

} // namespace Dusktide
