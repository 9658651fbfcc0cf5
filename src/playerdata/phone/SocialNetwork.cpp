/*
 * Fills the feed and the trending topics of the social network from the tables. AddBlog goes
 * through AddToBlogDic, which makes each post once, so that its writer and counts stay the same,
 * while the home feed holds only ids. Topics pass through MakeTrending, which rolls their heat, to
 * AddTrending, which keeps the list sorted and within its limit.
 */
#include "playerdata/phone/SocialNetwork.h"

#include "framework/utility/Random.h"
#include "tables/ConfigComponent.h"
#include "tables/player/BlogDatabase.h"
#include "tables/player/UserDatabase.h"

#include <algorithm>

namespace Dusktide {

namespace Random = KorvaneFramework::Runtime::Utility::Random;

namespace {

constexpr size_t TopicsShown = 10;

template <class Config> const Config* FindById(const std::vector<Config>& rows, int id) {
    const auto found = std::ranges::find(rows, id, &Config::Id);
    return found == rows.end() ? nullptr : &*found;
}

// 0 stands for no pick when the table has no rows.
template <class List> int AnyId(const List& rows) { return rows.empty() ? 0 : Random::GetRandom(rows).Id; }

// A post without a writer gets one, who then stays.
SocialNetworkUser WriterOf(const BlogConfig& config) {
    // A writer from the table is kept as an id only and looked up at each showing. A made-up one
    // has Id 0 and keeps the ids of its parts, or it would be somebody else each time.
    if (config.UserId != 0) return {config.UserId, {}, 0};
    const UserDatabase& users = *ConfigComponent::Get<UserDatabase>();
    return {0, {AnyId(users.AvatarConfigs), AnyId(users.AvatarBackgroundConfigs)}, AnyId(users.UserNameConfigs)};
}

} // namespace

SocialNetworkUser::UserInfo SocialNetworkUser::GetUserInfo() const {
    const UserDatabase& users = *ConfigComponent::Get<UserDatabase>();
    UserInfo info;
    // Writers from the table have no background; a row that is gone leaves all fields empty.
    if (Id != 0) {
        if (const UserConfig* user = FindById(users.Configs, Id))
            info = {user->Avatar, "", user->UserName, user->UserId};
        return info;
    }
    if (const auto* avatar = FindById(users.AvatarConfigs, AvatarData.AvatarId)) info.Avatar = avatar->Value;
    if (const auto* background = FindById(users.AvatarBackgroundConfigs, AvatarData.AvatarBackgroundId))
        info.Background = background->Value;
    if (const auto* name = FindById(users.UserNameConfigs, NameId)) {
        info.Name = name->UserName;
        info.Handle = name->UserId;
    }
    return info;
}

void SocialNetwork::Begin() {
    if (!ConfigComponent::Get<BlogDatabase>()) return;
    AddAnyTopics(TopicsShown, false);
    // Each post goes to the front, so 45 ends above 40.
    for (int firstEvening = 40; firstEvening <= 45; ++firstEvening) AddBlog(firstEvening);
}

void SocialNetwork::NewDay() {
    constexpr size_t newTopics = 2;
    // Cooling comes before the new topics, which would otherwise lose heat and their IsNew mark at
    // once.
    for (Trending& topic : TrendingList) {
        topic.Heat -= static_cast<float>(Random::GetRandom(100, 200));
        topic.IsNew = false;
    }
    AddAnyTopics(newTopics, true);
}

void SocialNetwork::AddAnyTopics(size_t count, bool withNew) {
    // A copy, since shuffling and cutting must not touch the table.
    std::vector<TrendingConfig> topics = ConfigComponent::Get<BlogDatabase>()->InvalidTrendingConfig;
    Random::RealRandomList(topics);
    // Without the min, a short table would be padded with blank topics.
    topics.resize(std::min(topics.size(), count));
    for (const TrendingConfig& topic : topics) AddTrending(MakeTrending(topic), withNew);
}

Trending SocialNetwork::MakeTrending(const TrendingConfig& topic) {
    return {topic.Id, Random::GetRandomInRange(topic.HeatRange.X, topic.HeatRange.Y), topic.ArticleCount, false};
}

bool SocialNetwork::AddBlog(int id) {
    if (!AddToBlogDic(id)) return false;
    // A post already in the feed keeps its place; a removed one comes back in front with its old
    // writer, as BlogDic still has it.
    if (!std::ranges::count(HomeBlogList, id)) HomeBlogList.insert(HomeBlogList.begin(), id);
    return true;
}

bool SocialNetwork::AddToBlogDic(int id) {
    if (BlogDic.contains(id)) return true;
    const BlogConfig* config = ConfigComponent::Get<BlogDatabase>()->FindBlogConfig(id);
    if (!config) return false;
    BlogDic[id] = {id, WriterOf(*config), false, config->CommentCount, config->RepostCount, config->LikeCount};
    return true;
}

void SocialNetwork::RemoveBlog(int id) { std::erase(HomeBlogList, id); }

void SocialNetwork::AddTrending(Trending topic, bool withNew) {
    topic.IsNew = withNew;
    const auto known = std::ranges::find(TrendingList, topic.Id, &Trending::Id);
    if (known == TrendingList.end())
        TrendingList.push_back(topic);
    else
        known->Heat = topic.Heat;
    // At equal heat the earlier entry stays ahead: if the coolest of ten has 300, a newcomer with
    // 300 comes eleventh and is cut off.
    std::ranges::stable_sort(TrendingList, std::greater(), &Trending::Heat);
    if (TrendingList.size() > TopicsShown) TrendingList.resize(TopicsShown);
}

} // namespace Dusktide
