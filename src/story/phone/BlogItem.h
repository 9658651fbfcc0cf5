#pragma once

#include "ui/UIObject.h"

namespace Dusktide {

// A post in the social network; its value is the post's id.
class BlogItem final : public UIObject<int> {
public:
    void Init(const int& id, const std::any& userData = {}) override;

private:
    void SwitchLike();
    void Refresh();
};
REFLECT_DERIVED(BlogItem, UIObjectBase)

} // namespace Dusktide
