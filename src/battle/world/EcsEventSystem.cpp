#include "battle/world/EcsEvent.h"
#include "engine/ecs/Step.h"

namespace Dusktide {
namespace {

std::vector<EcsEventTrigger*>& Triggers() {
    static std::vector<EcsEventTrigger*> triggers;
    return triggers;
}

} // namespace

EcsEventTrigger::EcsEventTrigger() : World(World::Current()) { Triggers().push_back(this); }
EcsEventTrigger::~EcsEventTrigger() { std::erase(Triggers(), this); }

// Lets the main thread act on what the frame's loops have reported, queue after queue in the order of their creation.
class EcsEventSystem final : public System {
    void OnUpdate() override;
};

void EcsEventSystem::OnUpdate() {
    // By index: an action may create further queues, whose turn comes in the same frame.
    for (size_t i = 0; i < Triggers().size(); ++i)
        if (&Triggers()[i]->World == &World()) Triggers()[i]->Trigger();
}

} // namespace Dusktide

SYSTEM(Dusktide::EcsEventSystem)
