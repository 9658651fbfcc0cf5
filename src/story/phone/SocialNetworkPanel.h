/*
 * Declares the panels of the social network as a tree: SocialNetworkPanel holds the two tabs with
 * their panels, and the trending panel holds the page of a single topic. Only SocialNetworkPanel
 * is an application with shared data; the others are plain components that are told from outside
 * when to fill themselves. A topic tapped on the home panel travels up through a callback, because
 * that panel has no reference to the trending one.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {

// The posts about one topic.
class SocialNetworkTrendingNowPanel final : public Component {
public:
    Ref<Button> Return;
    Ref<Image> TrendingImage;
    Ref<Text> Content, Info;
    Ref<Object> BlogPrefab;
    Ref<Dusktide::ScrollRect> ScrollRect;

    void Open(int topic);

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(SocialNetworkTrendingNowPanel, Component, Return, TrendingImage, Content, Info, BlogPrefab, ScrollRect)

// What everybody writes about, hottest first.
class SocialNetworkTrendingPanel final : public Component {
public:
    Ref<Object> TrendingPrefab;
    Ref<Dusktide::ScrollRect> ScrollRect;
    Ref<SocialNetworkTrendingNowPanel> TrendingNowPanel;

    void Refresh();
    void OpenTrendingNowPanel(int topic);
};
REFLECT_DERIVED(SocialNetworkTrendingPanel, Component, TrendingPrefab, ScrollRect, TrendingNowPanel)

// The hottest topics, and the posts that have reached the player.
class SocialNetworkHomePanel final : public Component {
public:
    Ref<Object> TopicsPrefab, TrendingPrefab, BlogPrefab;
    Ref<Dusktide::ScrollRect> ScrollRect;

    // The rows keep copies of openTopic, so whatever it captures has to live as long as they do.
    void Refresh(const std::function<void(int)>& openTopic);
};
REFLECT_DERIVED(SocialNetworkHomePanel, Component, TopicsPrefab, TrendingPrefab, BlogPrefab, ScrollRect)

// What the town writes.
class SocialNetworkPanel final : public ApplicationPanel<SocialNetwork> {
public:
    Ref<Toggle> Home, Trending;
    Ref<SocialNetworkHomePanel> HomePanel;
    Ref<SocialNetworkTrendingPanel> TrendingPanel;

    void Init() override;
    void Show() override;

private:
    void SetHomeActive(bool isActive);
    void SetTrendingActive(bool isActive);
};
REFLECT_DERIVED(SocialNetworkPanel, ApplicationBasePanel, Home, Trending, HomePanel, TrendingPanel)

} // namespace Dusktide
