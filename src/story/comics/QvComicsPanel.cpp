/*
 * Shows the comics on offer and keeps that offer up to date with the server's list. Show and the
 * retry button lead to Ask; the answer goes into the player's data, and RefreshList rebuilds the
 * cards from there. OfferMeanwhile does the same with the data at hand when the answer is late, so
 * one visit can build the list twice. A tap on a card hands its id and its remaining time to
 * ChallengeLevelPanel.
 */
#include "story/comics/QvComicsPanel.h"

#include "engine/assets/Json.h"
#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/net/Patiently.h"
#include "framework/net/ServerComponent.h"
#include "story/comics/ChallengeLevel.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::Patiently;

namespace {

// An answer that can't be read becomes an empty list, which Ask treats just like a failed request.
std::vector<QvComicsSeverData> Published(const std::string& answer) {
    try {
        return FromJson<std::vector<QvComicsSeverData>>(answer, JsonOrigin::Outside);
    } catch (const std::exception& mistake) {
        KorvaneFramework::Log::Warning("The list of comics can't be read: {0}", std::string(mistake.what()));
        return {};
    }
}

} // namespace

void QvComicsPanel::Init() {
    ApplicationPanel::Init();
    OpenHeroDataPanelBtn->Clicked.Add(this, [this] {
        HeroDataPanel->Owner().SetActive(true);
        HeroDataPanel->RefreshUI(Data().HeroStateDic);
        Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
    });
    Offline->Retry->Clicked.Add(this, [this] { Ask(); });
    // The reward icon is chosen while a card is built, so a reward that was taken needs new cards.
    ChallengeLevelPanel->OnRewardTaken.Add(this, [this] { RefreshList(); });
}

void QvComicsPanel::Show() {
    for (const Ref<HeroStateItem>& hero : HeroStates) hero->UpdateHeroState(Data().HeroStateDic);
    for (const auto& comic : Data().ChallengeLevelDic) TakeWaves(comic.first); // before a new list takes their place
    Ask();
}

void QvComicsPanel::Ask() {
    Offline->Say("[QvComicsPanel.Asking]", false);
    const HttpRequest request = Patiently([] { return Game::Server->Get("getQvComics"); });
    request.OnComplete(this, [this](const HttpReply& reply) {
        if (ChallengeLevelPanel->Owner().IsActive()) return; // he has chosen meanwhile, and would lose his result
        const auto published = reply.Failed() ? std::vector<QvComicsSeverData>() : Published(reply.Body);
        Data().CheckDicNeedUpdate(published);
        // Everything is offered when there is no usable answer, and also when the check against a
        // good one has left no level to show.
        if (published.empty() || Data().ChallengeLevelDic.empty()) Data().OfferAll();
        RefreshList();
    });
    Start(OfferMeanwhile(request));
}

// Whoever can't wait for a far server, or a silent one, would begin the wait anew with each visit.
Routine QvComicsPanel::OfferMeanwhile(HttpRequest request) {
    constexpr float patience = 3;
    co_await RealSeconds(patience);
    if (request.IsDone()) co_return;
    if (Data().ChallengeLevelDic.empty()) Data().OfferAll();
    RefreshList();
}

// The days left are worked out while a card is built, so a new day needs new cards. The server
// isn't asked again for this.
void QvComicsPanel::OnNewDay() {
    RefreshList();
    ChallengeLevelPanel->RefreshReward();
}

void QvComicsPanel::RefreshList() {
    Object& list = ScrollRect->Content()->Owner();
    list.DestroyChildren();
    // The message comes before the levels, because AddLevel hides it again with the first level it
    // knows. It stays only if the list ends up without a card.
    Offline->Say("[QvComicsPanel.Unknown]");
    for (const auto& [id, state] : Data().ChallengeLevelDic) AddLevel(list, id, state);
}

void QvComicsPanel::AddLevel(Object& list, int id, const ChallengeLevelState& state) {
    const ChallengeLevelData* level = ConfigComponent::Get<ChallengeLevelDatabase>()->FindLevelDataConfig(id);
    if (!level) return; // a newer game knows it
    Offline->Hide();
    const bool isAlways = state.LevelEndTime.empty();
    // For a comic without an end the 1 isn't a count of days; it keeps the card from being taken
    // for an expired one at the check for 0 below.
    const int days = isAlways ? 1 : QvComics::GetContinueDay(state.LevelEndTime, Game::Server->NetworkTime());
    const std::string left = Format(Words(isAlways ? "[QvComicsPanel.Always]" : "[QvComicsPanel.DaysLeft]"), days);
    Object& item = LevelItem->Clone(list);
    item.SetActive(true);
    item.Name = std::to_string(id);
    item.Find<Text>("LevelName")->Content = level->LevelConfig.Name;
    item.Find<Text>("LevelDays")->Content = left;
    item.Find<Image>("LevelImage")->Sprite = SpriteAtlas::Find(level->LevelConfig.Thumbnail);
    const ComicReward::State reward = ComicReward::Of(state.LevelStyle);
    auto* icon = item.Find<Image>("RewardIcon");
    icon->Owner().SetActive(reward != ComicReward::State::None);
    icon->Sprite =
        SpriteAtlas::Find(reward == ComicReward::State::Taken ? "icon_comic_dailyReward2" : "icon_comic_dailyReward1");
    // A comic with no day left keeps its card but gets no handler, so a tap doesn't open it.
    if (days == 0) return;
    item.Get<Button>()->Clicked.Add(this, [this, id, left] {
        ChallengeLevelPanel->RefreshUI(id, left);
        Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
    });
}

} // namespace Dusktide
