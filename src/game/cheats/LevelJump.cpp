/*
 * Ends the running level and then, in the callback of that, moves the player's data forward to a
 * chosen point of the campaign. Jump does the shared work in a fixed order: win the earlier
 * levels, finish the earlier chapters, build at home, fill the team, save. Only then does it run
 * the last step, in which its three callers differ. Levels are captured by reference in these
 * callbacks, so the caller's objects must outlive them.
 */
#include "game/cheats/LevelJump.h"

#include "engine/core/Format.h"
#include "framework/core/MessageComponent.h"
#include "framework/utility/Coroutine.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/hud/Main.h"
#include "levels/map/LevelScene.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "skills/SkillBar.h"
#include "story/comics/ChallengeLevel.h"
#include "story/guides/GuideCommands.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Coroutine;

namespace {

const ChapterDatabase& Story() { return *ConfigComponent::Get<ChapterDatabase>(); }

// Runs the events of the kind Deed and passes over the others, as well as empty entries.
void Leave(const EventList& events) {
    for (const auto& event : events)
        if (event && event->Kind() == EventKind::Deed) Coroutine::Run(event->Invoke());
}

void Claim(const std::vector<GoalReward>& rewards) {
    for (const GoalReward& reward : rewards)
        if (reward.Type == GoalRewardType::Item) // without the card that shows it
            UserData::Instance().ClaimItem(std::get<int>(reward.Para), 1);
        else
            GoalComponent::InvokeReward(reward);
}

void Win(const LevelDataConfig& level) {
    constexpr int silver = 1, withFirstSkills = 5; // they are handed over in a talk, which nobody hears here
    UserData& player = UserData::Instance();
    Claim(level.GoalRewards);
    if (level.SliverStage) Claim(level.SliverStage->GoalRewards);
    BattleFlow::OpenWays(level);
    // A level without a SliverStage is recorded with a time of 0.
    player.CompleteLevel(level, level.SliverStage ? level.SliverStage->Time : 0, silver);
    for (const EventList* events :
         {&level.OnSelectLevelEvents, &level.OnEnterEvents, &level.OnLevelFirstCompleteEvents,
          &level.OnLevelCompleteEvents, &level.OnExitEvents, &level.OnLevelCompleteExitEvents})
        Leave(*events);
    if (level.Id == withFirstSkills) FirstUseSkill::Give();
    // Marks every trigger time of the level as done, whether or not it has events for it.
    for (const TriggerTime time : EnumValues<TriggerTime>()) player.LevelEventCompleteTrigger(level.Id, time);
    player.UserWorld.ModifyDateTime(TimeSpan::Days(1));
}

// The place in the story from which on it can be played. Raids and the like have none of their own.
int OrderOf(const LevelDataConfig& level) {
    if (level.Order > 0) return level.Order;
    // A level without a positive order comes right after the latest level that unlocks it:
    // unlocked by levels of order 4 and 7, it gets 8. If no level unlocks it the result is 0, and
    // WinAllBefore then finds nothing to win.
    int order = 0;
    for (const ChapterConfig& chapter : Story().ChapterConfigs)
        for (const LevelDataConfig& before : chapter.Levels)
            if (std::ranges::count(before.UnlockLevel, level.Id)) order = std::max(order, before.Order + 1);
    return order;
}

// Levels that are already completed are left out, so their rewards aren't handed out a second
// time.
void WinAllBefore(const LevelDataConfig& goal) {
    std::vector<const LevelDataConfig*> levels;
    for (const ChapterConfig& chapter : Story().ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.IsOfCampaign() && level.Order > 0 && level.Order < OrderOf(goal) &&
                !UserData::Instance().GetCompleteLevelDetail(level.Id))
                levels.push_back(&level);
    // The loops above collect by chapter and place in the chapter; Win has to run in the order of
    // the story.
    std::ranges::sort(levels, {}, &LevelDataConfig::Order);
    for (const LevelDataConfig* level : levels) Win(*level);
}

void EnterChapterOf(const LevelDataConfig& level) {
    UserData& player = UserData::Instance();
    const auto& chapters = Story().ChapterConfigs;
    const auto holds = [&](const ChapterConfig& chapter) {
        return std::ranges::any_of(chapter.Levels, [&](const auto& other) { return other.Id == level.Id; });
    };
    // The level must be listed in one of the chapters, since the end that find_if returns
    // otherwise would count as an index past the last.
    const auto index = static_cast<int>(std::ranges::find_if(chapters, holds) - chapters.begin());
    // The loop variable is a reference to the player's own index, so counting it up is what moves
    // the player on. From index 0 to 2 it reports CompleteChapter1 and CompleteChapter2. A player
    // who is already at the chapter or further stays there.
    for (int& chapter = player.CurrentChapterIndex; chapter < index;) {
        for (const MainStory& story : Story().ChapterStories.at(chapter).MainStories) {
            player.UnlockMainStory(story.Id);
            player.CompleteMainStory(story.Id);
        }
        Leave(Story().ChapterStories.at(chapter).OnMainStoriesComplete);
        // The index is raised only here, after both uses of it above, which need the chapter being
        // left.
        player.AnalyzeData.EventKey(Format("CompleteChapter{0}", ++chapter), true);
    }
    Game::Message->SendUIMessage("RefreshChapterStory");
}

void BuildAllSites() {
    UserData& player = UserData::Instance();
    for (const auto& [building, config] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables) {
        if (!std::ranges::count(player.MotherBaseAreaEnableList, AreaOf(building))) continue;
        // Skipping finished buildings keeps their completion events from running twice.
        if (player.IsBuildingConstructionComplete(building)) continue;
        player.ConstructionComplete(building);
        Leave(config.OnConstructCompleteEvents);
    }
}

// As far as there is room.
void TakeAlongWhatWasWon() {
    UserData& player = UserData::Instance();
    std::vector<int>& team = player.GetSelectTeam().UnitIds;
    // Each zombie that isn't in the team yet takes the first place that holds -1. A team of {3,
    // -1, -1} with 3 and 5 owned becomes {3, 5, -1}; without a free place nothing changes.
    for (const auto& [id, zombie] : player.ZombieDetailDic)
        if (const auto free = std::ranges::find(team, -1); free != team.end() && !std::ranges::count(team, id))
            *free = id;
    Game::MainHUD->RefreshTeam(player.GetSelectTeam());
    if (SkillBar::Current) SkillBar::Current->RefreshSkill();
}

void Jump(const LevelDataConfig& level, std::function<void()> then) {
    Coroutine::StopAll("LevelEvent");
    BattleFlow::EndLevel([&level, then = std::move(then)] {
        const HUDComponent& hud = *Game::HUD;
        for (StateAnimator* film : hud.DialogRoot->GetAllInChildren<StateAnimator>())
            film->Finished.RemoveAll(); // the opening would lead on to the prison
        hud.DialogRoot->DestroyChildren();
        hud.StoryRoot->DestroyChildren();
        LevelScene::SetLevelMapVisible(false);
        UserData& player = UserData::Instance();
        player.HasSawOpening = true;
        WinAllBefore(level);
        // Added only if it is missing, so that the id doesn't stand in the list twice.
        if (level.IsOfCampaign() && !std::ranges::count(player.UnlockLevelIds, level.Id))
            player.UnlockLevelIds.push_back(level.Id);
        EnterChapterOf(level);
        BuildAllSites();
        player.Update();
        TakeAlongWhatWasWon();
        // Saved before the last step, so the save is asked for while the player still stands
        // before the level.
        PlayerSave::SaveGame();
        then();
    });
}

} // namespace

void LevelJump::GoHomeBefore(const LevelDataConfig& level) {
    Jump(level, [] { LevelSystem::EnterMotherBase(); });
}

void LevelJump::Play(const LevelDataConfig& level) {
    Jump(level, [&level] { LevelSystem::StartLevel(level); });
}

void LevelJump::PlayComic(const LevelDataConfig& level, ChallengeLevelStyle style) {
    constexpr int firstFromHome = 2;
    // Jumps to an early level and not to the comic's own. Who is further already loses nothing by
    // it: won levels are skipped and the chapter index isn't lowered.
    Jump(*Story().FindLevelDataConfig(firstFromHome), [&level, style] {
        UserData::Instance().UserWorld.QvComics.OfferAll();
        StartChallengeLevel(level, style);
    });
}

} // namespace Dusktide
