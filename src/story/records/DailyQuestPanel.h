#pragma once

#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {

// The quests of the day.
class DailyQuestPanel final : public ApplicationPanel<DailyQuest> {
public:
    Ref<Object> QuestItem; // prefab
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<Text> TimeLeft;

    void Show() override;

protected:
    void OnUpdate() override;

private:
    DateTime m_ShownDay; // the quests may change while they are looked at
};
REFLECT_DERIVED(DailyQuestPanel, ApplicationBasePanel, QuestItem, ScrollRect, TimeLeft)

} // namespace Dusktide
