/*
 * Completes quests as events come in, and draws the grand prize by chance.
 */
#include "tables/player/QuestBase.h"

#include "framework/utility/Random.h"

namespace Dusktide {

void QuestBase::InitGrandPrize() {
    if (Difficult <= 0) return;
    // Grows with difficulty: 1 gives (2 * 3 * 0.5 + 2) / 100 = 5%, 3 gives 12%.
    const float chance = (static_cast<float>((Difficult + 1) * (Difficult + 2)) * 0.5f + 2) / 100;
    if (KorvaneFramework::Runtime::Utility::Random::GetRandomDouble() < static_cast<double>(chance))
        IsGrandPrize = true;
}

void CountQuest::Event(const std::string& what, int count) {
    if (what != CountQuestType || count == 0) return;
    Count += count;
    if (Count >= RequireCount) Status = QuestStatus::Complete;
}

void KeyQuest::Event(const std::string& what, int count) {
    // An event with a count doesn't complete it, even under the right name.
    if (what == Key && count == 0) Status = QuestStatus::Complete;
}

} // namespace Dusktide
