/*
 * Fills one row of the list of topics from the tables and the player's network data, and reacts to
 * a tap on it. Init looks up both entries by id and hides the row if one is missing. Click looks
 * the topic up again, takes away its mark as new, and runs the stored action if the topic has
 * posts.
 */
#include "story/phone/TrendingItem.h"

#include "engine/core/Format.h"
#include "engine/core/Utf8.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "story/phone/ApplicationPanel.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/BlogDatabase.h"

#include <algorithm>

namespace Dusktide {

namespace {

constexpr const char* PostsKey = "[TrendingItem.be75f07330adaae7b10eec6ebf5ff81b]";

// The result points into TrendingList, so it is looked up afresh each time and not kept across
// changes of the list.
Trending* FindTopic(int id) {
    auto& topics = ApplicationPanel<SocialNetwork>::Data().TrendingList;
    const auto found = std::ranges::find(topics, id, &Trending::Id);
    return found == topics.end() ? nullptr : &*found;
}

Color ColorOfRank(int rank) {
    constexpr Color first{0.66f, 0.29f, 0.27f, 1}, second{0.86f, 0.65f, 0.4f, 1}, third{0.42f, 0.62f, 0.8f, 1},
        others{0.61f, 0.65f, 0.64f, 1};
    return rank == 1 ? first : rank == 2 ? second : rank == 3 ? third : others;
}

// A title of 12 characters stays whole; one of 13 becomes its first 12 and three dots.
std::string Shortened(const std::string& title) {
    const std::string start = FirstCharacters(title, 12);
    return start == title ? title : start + "...";
}

} // namespace

void TrendingItem::Init(const int& id, const std::any& userData) {
    UIObject::Init(id, userData);
    const TrendingConfig* config = ConfigComponent::Get<BlogDatabase>()->FindTrendingConfig(id);
    const Trending* topic = FindTopic(id);
    Owner().SetActive(config && topic); // the tables may have forgotten it
    if (!config || !topic) return;
    m_HasPosts = !config->LinkBlogList.empty();
    // The cast throws if the rank isn't exactly an int, hence the conversion from size_t in
    // AddTopics.
    const int rank = std::any_cast<int>(userData);
    Owner().Find<Image>("Rank")->Color = ColorOfRank(rank);
    Owner().Find<Text>("Rank/Text")->Content = std::to_string(rank);
    Owner().Find<Text>("Title")->Content = Shortened(config->StandardContent());
    Owner().Find<Text>("Count")->Content = Format(Words(PostsKey), FormatValue(topic->ArticleCount).ToString("##,###"));
    Owner().Find("NewTag")->SetActive(topic->IsNew && m_HasPosts);
    Owner().Find("More")->SetActive(m_HasPosts);
    Get<Button>()->Clicked.Add(this, [this] { Click(); });
}

void TrendingItem::Click() {
    if (Trending* topic = FindTopic(Value)) topic->IsNew = false;
    Owner().Find("NewTag")->SetActive(false);
    if (!m_HasPosts) return;
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_OpenTrend);
    // An action must have been set by now, since an empty std::function throws when it is called.
    m_ClickAction();
}

} // namespace Dusktide
