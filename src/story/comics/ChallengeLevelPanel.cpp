/*
 * Shows one comic with the player's best result, starts it, and hands out the daily reward of its
 * style. RefreshUI has to come first: it sets the level and the style that the buttons work with.
 * ComicReward holds the rule for the reward and reads it from the day's entries, one for each
 * style, which are made when a comic is loaded.
 */
#include "story/comics/ChallengeLevelPanel.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "levels/GoalComponent.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "story/comics/ChallengeLevel.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"
#include "ui/announcements/NewRewardDialog.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* WaveKey = "[ChallengeLevelPanel.ecc32a68aa07fd1825ad772dccfd1b7e]";
constexpr const char* EmptyHordeKey = "[LevelDialog.56da08c9b2e2bed018cf921fa1dff1f1]";

auto& Today() { return UserData::Instance().UserWorld.DailyReset.QvComicDailies; }

std::string ResultText(const ChallengeLevelState& state) {
    if (!state.HasResult()) return Words("[ChallengeLevelPanel.NoResult]");
    // The result is stored as text, and its meaning depends on the style: a number of waves for
    // endless comics, otherwise milliseconds, so that 83457 is shown as 83.457s.
    const int best = static_cast<int>(std::strtol(state.ChallengeProgress->Progress.c_str(), nullptr, 10));
    if (state.LevelStyle == ChallengeLevelStyle::EndLess) return Format(Words(WaveKey), best);
    return Format("{0}s", static_cast<float>(best) / 1000);
}

} // namespace

ComicReward::State ComicReward::Of(ChallengeLevelStyle style) {
    const auto today = Today().find(style);
    // No entry means that no comic of this style has been loaded yet today.
    if (today == Today().end()) return State::None;
    return today->second.HasGetReward ? State::Taken : State::Waiting;
}

bool ComicReward::Take(ChallengeLevelStyle style) {
    // Keeps a second press from paying twice, and the line below from creating an entry for a
    // style not yet played.
    if (Of(style) != State::Waiting) return false;
    Today()[style].HasGetReward = true;
    for (const GoalReward& reward : ConfigComponent::Get<ChallengeLevelDatabase>()->QvComicDailyReward.GoalRewards)
        GoalComponent::InvokeReward(reward);
    PlayerSave::SaveGame();
    return true;
}

void ChallengeLevelPanel::OnCreate() {
    ReturnBtn->Clicked.Add(this, [this] {
        Owner().SetActive(false);
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
    });
    StartLevelBtn->Clicked.Add(this, [this] {
        Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
        // An empty place in the team holds -1. A team with no places at all also counts as empty,
        // since all_of is true for an empty list.
        if (std::ranges::all_of(UserData::Instance().GetSelectTeam().UnitIds, [](int id) { return id == -1; }))
            return TipDialog::Show(TipType::Tip, Words(EmptyHordeKey));
        StartChallengeLevel(m_Level->LevelConfig, m_Style);
    });
    RewardBtn->Clicked.Add(this, [this] { TakeReward(); });
}

void ChallengeLevelPanel::RefreshUI(int levelId, const std::string& daysLeft) {
    m_Level = ConfigComponent::Get<ChallengeLevelDatabase>()->FindLevelDataConfig(levelId);
    if (!m_Level) return;
    // A level in the table must also have a state here, as at throws when there is none.
    const ChallengeLevelState& state = UserData::Instance().UserWorld.QvComics.ChallengeLevelDic.at(levelId);
    m_Style = state.LevelStyle;
    Owner().SetActive(true);
    LevelImage->Sprite = SpriteAtlas::Find(m_Level->LevelConfig.Thumbnail);
    LavelDays->Content = daysLeft;
    LevelName->Content = m_Level->LevelConfig.Name;
    LevelDesc->Content = m_Level->LevelConfig.Desc;
    Author->Content = m_Level->Author;
    Title->Content = m_Level->Title;
    LevelStyleDesc->Content = m_Level->StyleDesc;
    ComicDesc->Content = m_Level->Desc;
    ProgressDesc->Content = m_Level->ProgressDesc;
    LevelProgress->Content = ResultText(state);
    // Needs the style set above, since the reward belongs to the style and not to the single
    // comic.
    RefreshReward();
}

void ChallengeLevelPanel::RefreshReward() const {
    // In the order of ComicReward::State, whose value is the index: none, waiting, taken. A new
    // state needs a picture at the same place.
    constexpr const char* pictures[] = {"icon_comic_dailyReward3", "icon_comic_dailyReward4",
                                        "icon_comic_dailyReward5"};
    RewardBtn->Get<Image>()->Sprite = SpriteAtlas::Find(pictures[static_cast<int>(ComicReward::Of(m_Style))]);
}

void ChallengeLevelPanel::TakeReward() {
    if (!ComicReward::Take(m_Style)) return;
    const AttendanceRewardConfig& reward = ConfigComponent::Get<ChallengeLevelDatabase>()->QvComicDailyReward;
    Dialog::OpenDialog<NewRewardDialog>(
        NewRewardDialog::Data{SpriteAtlas::Find(reward.Icon), 1, reward.Name, reward.Desc});
    RefreshReward();
    // Raised last, when the reward is saved and the button already shows it as taken, so listeners
    // find the new state.
    OnRewardTaken.Raise();
}

} // namespace Dusktide
