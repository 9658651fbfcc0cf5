#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// What a guide says about an element of the screen: words beside it, and a hand on it.
class GuideHint final : public Component {
public:
    Ref<Image> Spot; // covers the element, and hands touches on to it
    Ref<RectTransform> Hand, Dialog;
    Ref<Text> Content;
    Ref<Button> Skip;
    float Distance = 0; // of the words, more than usual

    // What the hand drags to somewhere else can be touched as ever.
    Tween Show(Object& target, const std::string& text, float seconds, Object* dragTo = nullptr);

protected:
    void OnLateUpdate() override;

private:
    Ref<Object> m_Target, m_DragTo;
    float m_Way = 0; // of the hand, in seconds
};
REFLECT_DERIVED(GuideHint, Component, Spot, Hand, Dialog, Content, Skip)

} // namespace Dusktide
