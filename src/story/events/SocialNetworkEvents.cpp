/*
 * Adds blogs and trending topics to the social network in the player's data. Both blog events
 * share Post, while the trending events look their topic up in the BlogDatabase and do nothing if
 * it isn't found.
 */
#include "story/events/SocialNetworkEvents.h"

#include "framework/audio/AudioComponent.h"
#include "framework/utility/Random.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/BlogDatabase.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

SocialNetwork& Network() { return UserData::Instance().UserWorld.SocialNetwork; }

void Post(int id) {
    // When AddBlog returns false, neither the notification count nor the sound follows.
    if (!Network().AddBlog(id)) return;
    ++Network().Notification;
    if (auto* audio = Game::Audio) audio->PlayUISound(AudioEnum::UISound_NewMessage);
}

} // namespace

Routine AddStoryBlog::Invoke() const {
    Post(Blog);
    co_return;
}

Routine AddInvalidBlog::Invoke() const {
    Post(Blog);
    co_return;
}

Routine AddStoryTrendingEvent::Invoke() const {
    const TrendingConfig* topic = ConfigComponent::Get<BlogDatabase>()->FindTrendingConfig(Trending);
    if (!topic) co_return;
    auto added = SocialNetwork::MakeTrending(*topic);
    // Replaces the heat that MakeTrending has set by a random one between 700 and 1000.
    // AddInvalidTrendingEvent keeps the first.
    added.Heat = static_cast<float>(KorvaneFramework::Runtime::Utility::Random::GetRandom(700, 1000));
    Network().AddTrending(added, true);
}

Routine AddInvalidTrendingEvent::Invoke() const {
    const TrendingConfig* topic = ConfigComponent::Get<BlogDatabase>()->FindTrendingConfig(Trending);
    if (topic) Network().AddTrending(SocialNetwork::MakeTrending(*topic), true);
    co_return;
}

} // namespace Dusktide
