#pragma once

#include "ui/UIObject.h"

namespace Dusktide {

// The row of a topic; its value is the topic's id, its user data the rank, from 1.
class TrendingItem final : public UIObject<int> {
public:
    void SetClickAction(std::function<void()> action) { m_ClickAction = std::move(action); }
    void Init(const int& id, const std::any& userData) override;

private:
    void Click();

    std::function<void()> m_ClickAction; // of topics that somebody has written about
    bool m_HasPosts = false;
};
REFLECT_DERIVED(TrendingItem, UIObjectBase)

} // namespace Dusktide
