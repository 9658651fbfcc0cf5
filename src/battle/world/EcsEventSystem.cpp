#include "battle/world/EcsEventSystem.h"

#include "battle/world/EcsEvent.h"

namespace Dusktide {
namespace {

std::vector<EcsEventTrigger*>& Triggers() {
    static std::vector<EcsEventTrigger*> triggers;
    return triggers;
}

} // namespace

EcsEventTrigger::EcsEventTrigger() : World(World::Current()) { Triggers().push_back(this); }
EcsEventTrigger::~EcsEventTrigger() { std::erase(Triggers(), this); }

void EcsEventSystem::OnUpdate() {
    // By index: an action may create further queues, whose turn comes in the same frame.
    for (size_t i = 0; i < Triggers().size(); ++i)
        if (&Triggers()[i]->World == &World()) Triggers()[i]->Trigger();
}

} // namespace Dusktide
