#include "playerdata/save/SaveMigration.h"

#include "framework/debug/Log.h"
#include "framework/storage/SaveFile.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/ReferenceConstant.h"

namespace Dusktide {
namespace {

constexpr int Robot = 77;

void Compensate(UserData& player, int level, int item, MotherBaseAreaSwitchType area) {
    if (!player.GetCompleteLevelDetail(level) || player.HasItem(item)) return;
    player.ClaimItem(item, 1);
    player.EnableArea(area);
}

// Those who won these levels before they gave a blueprint.
void GiveBlueprints(UserData& player) {
    Compensate(player, 11, 4, MotherBaseAreaSwitchType::BrainBuilding);
    Compensate(player, 1009, 3, MotherBaseAreaSwitchType::EnergyBuilding);
}

void CompleteStoryOfLevel11(UserData& player) {
    if (player.CurrentChapterIndex != 0 || !player.LevelEventHasTrigger(11, TriggerTime::OnLevelComplete)) return;
    player.CompleteMainStory(std::string(ReferenceConstant::Chapter11MainStory));
}

void ContinueSecondChapter(UserData& player) {
    const MainStoryDetail* before = player.GetMainStoryDetail("2b7bbf58-459b-4c92-98dd-172cda1433e5");
    const std::string next = "5d42a0f4-95f6-4d94-8db2-f1035f79662f";
    if (player.CurrentChapterIndex != 1 || !before || !before->IsComplete || before->NotUnlock) return;
    if (!player.GetMainStoryDetail(next)) player.UnlockMainStory(next);
}

void OpenFourthChapter(UserData& player) {
    if (player.CurrentChapterIndex != 3) return;
    if (!std::ranges::count(player.UnlockLevelIds, 3000)) player.UnlockLevelIds.push_back(3000);
    for (const char* story : {"eb7581ac-e0a8-4e29-8adf-aae2f32e7148", "78d0e8a1-fd5f-46c8-a854-32af384d83c6"})
        if (!player.GetMainStoryDetail(story)) player.UnlockMainStory(story);
    player.DrawIdeaFragments.try_emplace(DrawIdeaPerson::Robot);
    player.SoulResearchs.try_emplace(DrawIdeaPerson::Robot);
    const MotherBaseFreePersonData person{Robot, {2.8f, -2.27f, 0}, 0.5f, ChatPersonStyle::Robot, false, {}};
    player.MotherBaseFreePersonChatDic.try_emplace(Robot, person);
}

// Those who got him from the step above never heard him.
void LetRobotTalk(UserData& player) {
    const auto robot = player.MotherBaseFreePersonChatDic.find(Robot);
    if (robot == player.MotherBaseFreePersonChatDic.end() || !robot->second.Guids.empty()) return;
    robot->second.Guids = ConfigComponent::Get<MotherBaseFreePersonChatDatabase>()->AllOf(ChatPersonStyle::Robot);
}

// It was lost when the game was closed right after the escape, and nobody can go back to the prison.
void GiveGuardsWhistle(UserData& player) {
    constexpr int whistle = 10;
    if (player.GetCompleteLevelDetail(Constant::PrologueLevel) && !player.HasItem(whistle))
        player.ClaimItem(whistle, 1);
}

// They followed the local clock, so that whoever flew far to the west lost a night's income.
void CountTimeAwayInUtc(UserData& player) {
    const TimeSpan zone = DateTime::Now() - DateTime::UtcNow();
    for (DateTime* time : {&player.LastSaveTime, &player.LeftAt, &player.OfflineSince})
        if (!time->IsNever()) *time = *time - zone;
}

} // namespace

void MigrateSave(UserData& player, int subVersion) {
    using KorvaneFramework::Log;
    constexpr int newest = KorvaneFramework::Runtime::SaveFile::SaveFileSubVersion;
    Log::Debug("prepare to update save,current save subVer:{0},want update to {1}", subVersion, newest);
    for (int version = subVersion; version < newest; ++version) {
        switch (version) { // fields that a version brought along have their defaults already
        case 9:
            GiveBlueprints(player);
            break;
        case 10:
            CompleteStoryOfLevel11(player);
            break;
        case 11:
            ContinueSecondChapter(player);
            break;
        case 16:
            OpenFourthChapter(player);
            break;
        case 19: // levels no longer quicken their defenders
            for (auto& [level, difficulty] : player.LevelDifficultyDic) difficulty = 0;
            break;
        case 20:
            LetRobotTalk(player);
            GiveGuardsWhistle(player);
            break;
        case 21:
            CountTimeAwayInUtc(player);
            break;
        }
        Log::Debug("update save to {0}", version + 1);
    }
}

} // namespace Dusktide
