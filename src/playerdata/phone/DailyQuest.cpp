/*
 * Draws the quests of a day, passes the player's deeds on to them and prepares their rewards.
 * UpdateData leads to RefreshQuest, which decides by network time whether Refresh draws a new set.
 * Deeds reported while there are no quests wait in DoneBefore, and Refresh replays them to the new
 * ones. A quest goes from NotComplete to Complete in Event and on to Claim in Claim.
 */
#include "playerdata/phone/DailyQuest.h"

#include "framework/debug/Log.h"
#include "framework/net/ServerComponent.h"
#include "framework/utility/Random.h"
#include "playerdata/DailyReset.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/QuestDatabase.h"

#include <algorithm>

namespace Dusktide {

namespace Random = KorvaneFramework::Runtime::Utility::Random;

namespace {

using QuestConfigs = std::vector<std::shared_ptr<QuestConfigBase>>;

// Difficulties up to 3 are easy, from 4 on hard.
constexpr int LastEasy = 3;
bool IsHard(const std::shared_ptr<QuestConfigBase>& quest) { return quest->Difficult > LastEasy; }

// Skills come late in the first chapter, and the last upgrades take days. A quest for them would spoil the whole day.
bool IsOutOfReach(const std::shared_ptr<QuestConfigBase>& quest) {
    const auto* count = dynamic_cast<const CountQuestConfig*>(quest.get());
    // Only count quests can be out of reach; other kinds always stay.
    if (!count) return false;
    if (count->CountQuestType == "UseSkill") return UserData::Instance().CharacterSkills.empty();
    // With 2 upgrades left for a day, a quest for 3 is dropped and one for 2 stays.
    return count->CountQuestType == "UpgradeCharacter" && UpgradeOffer::LeftForADay() < count->RequireCount;
}

QuestConfigs Filter(const QuestConfigs& quests, bool hard) {
    QuestConfigs some;
    std::ranges::copy_if(quests, std::back_inserter(some), [=](const auto& quest) { return IsHard(quest) == hard; });
    return some;
}

// The day begins with something small, and has one or two quests that take the evening.
QuestConfigs Choice(const QuestConfigs& quests, bool isFirst, int hardOnes) {
    if (isFirst) {
        const auto simplest = std::ranges::find(quests, 1, &QuestConfigBase::Difficult);
        // Without a quest of difficulty 1 the first group offers all it has.
        return simplest == quests.end() ? quests : QuestConfigs{*simplest};
    }
    // With no hard quest so far only hard ones are offered, if the group has some; after one,
    // everything; after two, only easy ones. That last choice can be empty, in which case Draw
    // returns nothing.
    if (hardOnes > 1) return Filter(quests, false);
    const QuestConfigs hard = Filter(quests, true);
    return hardOnes == 0 && !hard.empty() ? hard : quests;
}

std::shared_ptr<QuestBase> Draw(const QuestGroupConfig& group, const QuestConfigs& choice) {
    if (!choice.empty()) return Random::GetRandom(choice)->Convert(group.Guid);
    KorvaneFramework::Log::Error("No quest of the group {0} can be drawn; the day has one less.", group.Label);
    return nullptr;
}

} // namespace

void DailyQuest::Event(const std::string& what, int count) {
    // A count of 0 still creates the key, so such a deed is replayed too.
    if (Quests.empty()) DoneBefore[what] += count;
    // CountDeed and the listeners of Completed run inside this loop. The copy keeps it valid, and
    // the quests alive, even if one of them changes Quests.
    const auto quests = Quests;
    for (const auto& quest : quests) {
        if (quest->Status != QuestStatus::NotComplete) continue;
        quest->Event(what, count);
        if (quest->Status != QuestStatus::Complete) continue;
        UserData::Instance().CountDeed("CompleteDailyQuest");
        Completed.Raise(quest);
        UserData::Instance().AnalyzeData.EventKey("HonorLevel", quest->Difficult);
    }
}

void DailyQuest::RefreshQuest() {
    const auto* server = Game::Server;
    if (!server || !server->HasSynchronizeWebTime()) return;
    const Engine::DateTime now = server->NetworkTime();
    // On the same day new quests are drawn only if there are none and the last refresh lies before
    // now.
    if (!DailyReset::IsNewDay(LastTaskRefreshTime, now) && (LastTaskRefreshTime >= now || !Quests.empty())) return;
    Refresh();
    // Set before saving, so that the save has the new quests together with their time.
    LastTaskRefreshTime = now;
    PlayerSave::SaveGame();
}

void DailyQuest::Refresh() {
    // A copy, because groups and their quests are removed below and the table has to stay whole.
    std::vector<QuestGroupConfig> groups = ConfigComponent::Get<QuestDatabase>()->Values;
    std::vector<std::shared_ptr<QuestBase>> drawn;
    std::shared_ptr<QuestBase> wholeDay;
    if (!groups.empty()) {
        wholeDay = Draw(groups[0], groups[0].QuestConfigs);
        groups.erase(groups.begin());
    }
    if (wholeDay) drawn.push_back(wholeDay);

    // Done before the cut to five, so that a group with nothing left doesn't take a place. The
    // first group, already drawn from, isn't filtered.
    for (QuestGroupConfig& group : groups) std::erase_if(group.QuestConfigs, IsOutOfReach);
    std::erase_if(groups, [](const QuestGroupConfig& group) { return group.QuestConfigs.empty(); });

    constexpr size_t aDay = 5;
    Random::RealRandomList(groups);
    groups.resize(std::min(groups.size(), aDay));
    // Puts the group with the fewest quests first, and that is the one Choice treats as the start
    // of the day.
    std::ranges::stable_sort(groups, {}, [](const QuestGroupConfig& group) { return group.QuestConfigs.size(); });
    int hardOnes = 0, grandPrizes = 0;
    for (const QuestGroupConfig& group : groups) {
        const auto quest = Draw(group, Choice(group.QuestConfigs, &group == &groups[0], hardOnes));
        if (!quest) continue;
        quest->InitGrandPrize();
        grandPrizes += quest->IsGrandPrize;
        hardOnes += quest->Difficult > LastEasy;
        drawn.push_back(quest);
    }
    if (wholeDay) {
        wholeDay->IsAllCompleteQuest = true;
        // Has to wait for the loop, as each grand prize among the others adds 10: with two of them
        // the value is 35.
        wholeDay->IsGrandPrize = Random::Probability(15 + 10 * grandPrizes);
    }
    // Quests must be in place before the events, or Event would only put them into DoneBefore.
    Quests = std::move(drawn);
    Event("Login");
    // The map is emptied before the replay, so whatever Event stores while there are no quests
    // can't disturb this loop.
    for (const auto& [deed, count] : std::exchange(DoneBefore, {})) Event(deed, count);
}

void DailyQuest::Claim(QuestBase& quest) {
    // The status changes even if no reward is found below.
    quest.Status = QuestStatus::Claim;
    const QuestDatabase& table = *ConfigComponent::Get<QuestDatabase>();
    const QuestConfigBase* config = table.FindQuestConfigBase(quest);
    if (!config || config->RewardList.empty())
        return KorvaneFramework::Log::Error("{0}没有奖励", config ? config->Title : quest.Guid);
    const auto rewards =
        std::ranges::find(table.QuestRewardConfigs, Random::GetRandom(config->RewardList), &QuestRewardConfig::Guid);
    if (rewards != table.QuestRewardConfigs.end()) quest.QuestRewards = rewards->GoalRewards;
    if (!quest.IsGrandPrize) return;
    for (GoalReward& reward : quest.QuestRewards) reward.Ratio(1.5f);
    // Added after the scaling, so the 3 or 1 Inspiration isn't multiplied by 1.5.
    quest.QuestRewards.push_back(
        GoalReward::GetGoalReward(CurrencyType::Inspiration, int64_t{quest.IsAllCompleteQuest ? 3 : 1}));
}

int DailyQuest::NotificationCount() const {
    return static_cast<int>(std::ranges::count(Quests, QuestStatus::Complete, &QuestBase::Status));
}

void DailyQuest::UpdateData() {
    // Nobody has quests before he has the phone that shows them.
    if (UserData::Instance().AnalyzeData.GetBool("HasMotherBase")) RefreshQuest();
}

} // namespace Dusktide
