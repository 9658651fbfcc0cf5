/*
 * Finds posts and trending topics by id, with FirstInvalid choosing which of two lists is
 * searched.
 */
#include "tables/player/BlogDatabase.h"

#include <algorithm>

namespace Dusktide {
namespace {

template <class Config> const Config* FindById(const std::vector<Config>& configs, int id) {
    const auto found = std::ranges::find(configs, id, &Config::Id);
    return found == configs.end() ? nullptr : &*found;
}

} // namespace

const BlogConfig* BlogDatabase::FindBlogConfig(int id) const {
    // 99999 is looked up among the story's posts, 100000 among the fillers. A row in the wrong
    // list is never found.
    return FindById(id < FirstInvalid ? StoryBlogConfig : InvalidBlogConfig, id);
}

const TrendingConfig* BlogDatabase::FindTrendingConfig(int id) const {
    return FindById(id < FirstInvalid ? StoryTrendingConfig : InvalidTrendingConfig, id);
}

} // namespace Dusktide
