/*
 * Fills the social network: a home tab with the first three topics and the player's posts, a tab
 * with the whole list of topics, and a page with the posts of one topic. The lists are emptied and
 * built anew from the tables and the shared SocialNetwork data whenever they are refreshed. A tap
 * on a topic runs through the callback given to AddTopics: the trending tab opens the page
 * directly, the home tab switches to the other tab first.
 */
#include "story/phone/SocialNetworkPanel.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "story/phone/BlogItem.h"
#include "story/phone/TrendingItem.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/BlogDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* OpinionsKey = "[SocialNetworkTrendingNowPanel.be75f07330adaae7b10eec6ebf5ff81b]";

SocialNetwork& Network() { return SocialNetworkPanel::Data(); }

Object& EmptyList(const ScrollRect& list) {
    Object& content = list.Content()->Owner();
    content.DestroyChildren();
    return content;
}

void AddPost(const Object& prefab, Object& list, int id) {
    if (!ConfigComponent::Get<BlogDatabase>()->FindBlogConfig(id)) return; // the tables have forgotten it
    // A post needs an entry in the player's data as well as one in the tables; without either no
    // clone is made.
    if (!Network().BlogDic.contains(id)) return;
    Object& post = prefab.Clone(list);
    post.SetActive(true);
    post.Get<BlogItem>()->Init(id);
}

void AddTopics(const Object& prefab, Object& list, size_t most, const std::function<void(int)>& open) {
    const auto& topics = Network().TrendingList;
    // A short list ends early: with most at 3 and two topics there are two rows, ranked 1 and 2.
    for (size_t i = 0; i < std::min(most, topics.size()); ++i) {
        Object& row = prefab.Clone(list);
        row.SetActive(true);
        auto& item = *row.Get<TrendingItem>();
        // The action is in place before Init makes the row clickable. The id is copied, because
        // the list of topics may change while the row exists.
        item.SetClickAction([open, id = topics[i].Id] { open(id); });
        item.Init(topics[i].Id, static_cast<int>(i) + 1);
    }
}

} // namespace

void SocialNetworkPanel::Init() {
    ApplicationPanel::Init();
    // Show is called for a tab that goes off too, since its page has to be hidden. Only the one
    // that goes on makes a sound, so a change of tabs is heard once.
    const auto listen = [this](Toggle& tab, void (SocialNetworkPanel::*show)(bool)) {
        tab.Changed.Add(this, [this, show](bool isOn) {
            if (isOn) Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
            (this->*show)(isOn);
        });
    };
    listen(*Home, &SocialNetworkPanel::SetHomeActive);
    listen(*Trending, &SocialNetworkPanel::SetTrendingActive);
}

void SocialNetworkPanel::Show() {
    // Brings both pages in line with the tabs as they stand, including the one that is off.
    SetHomeActive(Home->IsOn);
    SetTrendingActive(Trending->IsOn);
    Network().Notification = 0;
}

void SocialNetworkPanel::SetHomeActive(bool isActive) {
    HomePanel->Owner().SetActive(isActive);
    if (!isActive) return;
    HomePanel->Refresh([this](int topic) {
        // The order matters: SetTrendingActive hides the page of a topic, so the tab has to be
        // switched before the page is opened.
        Trending->SetOn(true);
        TrendingPanel->OpenTrendingNowPanel(topic);
    });
}

void SocialNetworkPanel::SetTrendingActive(bool isActive) {
    TrendingPanel->Owner().SetActive(isActive);
    // Whoever comes to this tab starts at the list, not at the topic that was open last.
    TrendingPanel->TrendingNowPanel->Owner().SetActive(false);
    if (isActive) TrendingPanel->Refresh();
}

void SocialNetworkHomePanel::Refresh(const std::function<void(int)>& openTopic) {
    constexpr size_t hottest = 3;
    Object& list = EmptyList(*ScrollRect);
    Object& topics = TopicsPrefab->Clone(list);
    topics.SetActive(true);
    AddTopics(*TrendingPrefab, topics, hottest, openTopic);
    for (const TrendingItem* row : topics.GetAllInChildren<TrendingItem>())
        row->Get<Image>()->SetAlpha(0); // on one card
    for (const int id : Network().HomeBlogList) AddPost(*BlogPrefab, list, id);
}

void SocialNetworkTrendingPanel::Refresh() {
    AddTopics(*TrendingPrefab, EmptyList(*ScrollRect), Network().TrendingList.size(),
              [this](int topic) { OpenTrendingNowPanel(topic); });
}

void SocialNetworkTrendingPanel::OpenTrendingNowPanel(int topic) {
    TrendingNowPanel->Owner().SetActive(true);
    TrendingNowPanel->Open(topic);
}

void SocialNetworkTrendingNowPanel::OnCreate() {
    Return->Clicked.Add(this, [this] {
        Owner().SetActive(false);
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
    });
}

void SocialNetworkTrendingNowPanel::Open(int topic) {
    // Emptied before the topic is looked up, so an unknown one doesn't leave the posts of another
    // on the page.
    Object& list = EmptyList(*ScrollRect);
    const TrendingConfig* config = ConfigComponent::Get<BlogDatabase>()->FindTrendingConfig(topic);
    if (!config) return;
    TrendingImage->Sprite = SpriteAtlas::Find(config->Image.empty() ? "twitter_terndingNow_photo" : config->Image);
    Content->Content = config->StandardContent();
    Info->Content = Format(Words(OpinionsKey), FormatValue(config->ArticleCount).ToString("##,###"));
    // AddPost skips ids that aren't in BlogDic, so AddToBlogDic has to come first.
    for (const int id : config->LinkBlogList)
        if (Network().AddToBlogDic(id)) AddPost(*BlogPrefab, list, id);
}

} // namespace Dusktide
