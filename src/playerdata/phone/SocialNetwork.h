#pragma once

#include "playerdata/SavedRecords.h"
#include "playerdata/phone/ApplicationData.h"

#include <map>

namespace Dusktide {

struct BlogConfig;
struct TrendingConfig;

struct SocialNetworkUser {
    int Id = 0; // a row of UserDatabase; 0: made up, of the parts that follow
    Dusktide::AvatarData AvatarData;
    int NameId = 0;

    struct UserInfo {
        std::string Avatar, Background, Name, Handle; // pictures by their names
    };
    UserInfo GetUserInfo() const;
};
REFLECT(SocialNetworkUser, Id, AvatarData, NameId)

struct Blog { // a post
    int Id = 0;
    Dusktide::SocialNetworkUser SocialNetworkUser;
    bool IsLike = false;
    int64_t CommentCount = 0, RepostCount = 0, LikeCount = 0;
};
REFLECT(Blog, Id, SocialNetworkUser, IsLike, CommentCount, RepostCount, LikeCount)

struct Trending { // a topic that many write about
    int Id = 0;
    float Heat = 0;
    int64_t ArticleCount = 0;
    bool IsNew = false;
};
REFLECT(Trending, Id, Heat, ArticleCount, IsNew)

struct SocialNetwork final : IApplicationData {
    std::vector<int> HomeBlogList;      // newest first
    std::vector<Trending> TrendingList; // hottest first
    std::map<int, Blog> BlogDic;        // all that were ever seen
    int Notification = 0;

    int NotificationCount() const override { return Notification; }

    void Begin();                                   // what is there on the first evening
    bool AddBlog(int id);                           // to the front of the home feed; false for one that no table knows
    bool AddToBlogDic(int id);                      // so that it can be shown
    void RemoveBlog(int id);                        // from the home feed
    void AddTrending(Trending topic, bool withNew); // one that is there already only takes the new heat
    void NewDay();                                  // topics cool down, others come up
    static Trending MakeTrending(const TrendingConfig& topic);

private:
    void AddAnyTopics(size_t count, bool withNew); // of those that tell nothing of the story
};
REFLECT_DERIVED(SocialNetwork, IApplicationData, HomeBlogList, TrendingList, BlogDic, Notification)

} // namespace Dusktide
