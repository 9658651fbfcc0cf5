#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

struct BlogConfig {
    int Id = 0;
    int UserId = 0; // 0: somebody made up
    std::string Content, Image;
    int64_t CommentCount = 0, RepostCount = 0, LikeCount = 0;
};
REFLECT(BlogConfig, Id, UserId, Content, Image, CommentCount, RepostCount, LikeCount)

struct TrendingConfig {
    int Id = 0;
    std::string Image, Content;
    int64_t ArticleCount = 0;
    Float2 HeatRange;
    std::vector<int> LinkBlogList; // posts about it

    std::string StandardContent() const { return "#" + Content; }
};
REFLECT(TrendingConfig, Id, Image, Content, ArticleCount, HeatRange, LinkBlogList)

// What is written in the social network. Ids from FirstInvalid on are fillers, which fit any day of the story.
struct BlogDatabase {
    static constexpr int FirstInvalid = 100000;
    std::vector<BlogConfig> StoryBlogConfig, InvalidBlogConfig;
    std::vector<TrendingConfig> StoryTrendingConfig, InvalidTrendingConfig;

    const BlogConfig* FindBlogConfig(int id) const;
    const TrendingConfig* FindTrendingConfig(int id) const;
};
REFLECT(BlogDatabase, StoryBlogConfig, InvalidBlogConfig, StoryTrendingConfig, InvalidTrendingConfig)

} // namespace Dusktide
