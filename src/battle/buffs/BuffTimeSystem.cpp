#include "battle/buffs/Buffs.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

using namespace Engine;

// Takes off the buffs whose time is over. It comes first in a frame, so that whoever renews a buff just then does so
// after its removal.
class BuffTimeSystem final : public System {
    void OnUpdate() override {
        CountDown(&SlowDown::Time, &Sprint::Time, &AdjustAttackInterval::Time, &Dizziness::Time, &LockHp::ConfigTime,
                  &SOTRestraint::Time, &OnFire::Time, &Poison::Time, &ElectricShock::Time, &Stealth::Time,
                  &Blinding::Time, &Heal::Time, &AddAmmo::Time, &AbsorbDeadBody::Time, &AbsorbZombie::Time);
    }

    template <class... Buffs> void CountDown(float Buffs::*... times) {
        const float dt = TimeSystem::DeltaTime();
        (ForEach(Without<BuffCreator>,
                 [dt, times](Entity entity, Buffs& buff) {
                     float& time = buff.*times;
                     if (time == -1) return;
                     time -= dt;
                     if (time <= 0) Commands().Remove<Buffs>(entity);
                 }),
         ...);
    }
};

// The hits of a frame are told to buff creators at its end, after this.
class EndBuffSystem final : public System {
    void OnUpdate() override {
        ForEach([](Buffer<ActingOnEntityBuffer>& hits) { hits.Clear(); });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::BuffTimeSystem)
SYSTEM(Dusktide::EndBuffSystem)
