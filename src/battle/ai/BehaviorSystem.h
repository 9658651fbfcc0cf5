#pragma once

#include "battle/ai/BehaviorEvaluate.h"
#include "battle/ai/FixedText.h"
#include "battle/world/EcsEvent.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// A point of a script, as an entity: what to do there, and the points before and after it.
struct BehaviorTypeData {
    BehaviorType Value;
};
struct BehaviorLinks {
    Entity NextBehavior;
    Float2 NextPoint;
    Entity LastBehavior;
    Float2 LastPoint;
};
struct IdleBehaviorData : BehaviorLinks {
    float Time; // to wait there
};
struct ChatBehaviorData : BehaviorLinks {
    FixedText Content;
};
struct ForceTranslationBehaviorData : BehaviorLinks {};
struct ExitBehaviorData : BehaviorLinks {};

// Leads units through the scripts that the level has given them, whenever nothing else matters more to them.
class BehaviorSystem final : public System {
public:
    struct CreateChatText {
        Entity Creator;
        FixedText Content;
        void Action() const;
    };

private:
    void OnUpdate() override;
    void Walk(float dt);
    void Push(float dt);
    void Act(float dt);

    EcsEvent<CreateChatText> m_OnCreateChatTextEvents;
};

} // namespace Dusktide
