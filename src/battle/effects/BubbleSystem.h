#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/System.h"
#include "tables/sprites/Emoji.h"

#include <span>

namespace Dusktide {

using namespace Engine;

struct BubbleData {
    Entity Parent;     // the speaker
    float DisplayTime; // seconds left
    int BubbleSizeIndex;
    Float3 Offset; // from the speaker's head
    bool IsAlarm;  // is seen whoever speaks beside it
};
struct EmojiData {
    Dusktide::Emoji Emoji;
    Entity TargetFollow; // its bubble
    Float3 Offset;       // in it
};
struct LinkBubbleData { // on a speaker
    using Rare = void;
    Entity BubbleEntity;
};

// Speech bubbles over the heads of units. Each unit has one at a time; what it says meanwhile is lost.
class BubbleSystem final : public System {
public:
    struct CreateBubbleEvent {
        Engine::Entity Entity; // the speaker
        Dusktide::Emoji Emoji;
        float DisplayTime = 3;
    };
    // Call it anywhere, also in battle loops.
    static void CreateBubble(const CreateBubbleEvent& bubble);
    // Says one of several, chosen by any number. Nothing when there are none.
    static void CreateBubble(Entity speaker, std::span<const Emoji> emojis, int index, float displayTime = 3);

private:
    void OnUpdate() override;
    void CloseSurplus();
    void PlaceBubbles(float dt);
    void PlaceEmojis();
};

} // namespace Dusktide
