/*
 * Shows a spoken line over a unit: Show loads the bubble, Init fills and sizes it, and OnUpdate
 * keeps it above the speaker until its lifetime runs out or the speaker is gone.
 */
#include "battle/ai/ChatTextItem.h"

#include "battle/map/MapSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/assets/Assets.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/RectTransform.h"

namespace Dusktide {

void ChatTextItem::Show(Entity speaker, std::string_view content) {
    const AssetHandle line = Assets::Instantiate("Item/ChatItem.prefab", Object::Root());
    // Copied into a string, because the caller's text may be gone by the time the prefab has
    // loaded.
    line.OnComplete(nullptr, [speaker, content = std::string(content)](const AssetHandle& loaded) {
        Object* object = loaded.Instance();
        if (!object) return;
        // The speaker may have gone with its level while this was loading.
        if (auto* item = object->Get<ChatTextItem>(); item && Exists(speaker))
            item->Init(speaker, content);
        else
            object->Destroy();
    });
}

void ChatTextItem::Init(Entity parent, std::string_view content) {
    constexpr Float2 padding{44, 36};
    m_Parent = parent;
    Chat->Content = content;
    // The text must be set before it is measured. A line of 100 by 20 gets a bubble of 144 by 56.
    if (Owner().Rectangle) Owner().Rectangle->SetSize(Chat->PreferredSize() + padding);
    Follow();
}

void ChatTextItem::OnUpdate() {
    Lifetime -= TimeSystem::DeltaTime();
    if (Lifetime <= 0 || !Exists(m_Parent)) return Owner().Destroy();
    Follow();
}

void ChatTextItem::Follow() {
    constexpr float aboveFeet = 2.3f;
    if (const auto* at = TryGet<Translation>(m_Parent))
        Owner().SetWorldPosition({at->Value.X, at->Value.Y + aboveFeet, at->Value.Z - 10});
}

} // namespace Dusktide
