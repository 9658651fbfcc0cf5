#pragma once

#include "engine/ecs/Entity.h"
#include "engine/scene/Component.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// A spoken line above a unit's head.
class ChatTextItem final : public Component {
public:
    float Lifetime = 4; // seconds left on the battle clock
    Ref<Text> Chat;     // in the bubble

    static void Show(Entity speaker, std::string_view content);

protected:
    void OnUpdate() override;

private:
    void Init(Entity parent, std::string_view content);
    void Follow();

    Entity m_Parent;
};
REFLECT_DERIVED(ChatTextItem, Component, Lifetime, Chat)

} // namespace Dusktide
