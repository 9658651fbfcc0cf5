#pragma once

#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/System.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

using namespace Engine;

// What every timed buff has in common: weapons give it to those they hit. UpdateBuff is what it does to whoever has it.
// BuffTimeSystem takes it off again.
template <class T> class BuffSystem : public System {
protected:
    virtual void UpdateBuff(float /*dt*/) {}

private:
    // Whoever has the buff keeps it as it is: hits neither renew it nor add up.
    void OnUpdate() final {
        ForEach(With<BuffCreator>, [](const T& buff, const Buffer<ActingOnEntityBuffer>& hits) {
            for (const ActingOnEntityBuffer& hit : hits) {
                if (!Has<Translation>(hit.Value) || Has<T>(hit.Value) || Has<DestroyTag>(hit.Value)) continue;
                T given = buff;
                given.Creator = hit.Creator;
                Commands().Add(hit.Value, given);
            }
        });
        UpdateBuff(TimeSystem::DeltaTime());
    }
};

} // namespace Dusktide
