#pragma once

#include "story/phone/ApplicationPanel.h"
#include "ui/UIObject.h"

namespace Dusktide {

// What the town writes about.
class SocialNetworkPanel final : public ApplicationPanel<SocialNetwork> {
public:
    Ref<Object> Content, BlogPrefab;

    void Show() override;
};
REFLECT_DERIVED(SocialNetworkPanel, ApplicationBasePanel, Content, BlogPrefab)

// A post; its value is the post's id.
class BlogItem final : public UIObject<int> {
public:
    void Init(const int& id, const std::any& userData = {}) override;

private:
    void SwitchLike();
    void Refresh();
};
REFLECT_DERIVED(BlogItem, UIObjectBase)

} // namespace Dusktide
