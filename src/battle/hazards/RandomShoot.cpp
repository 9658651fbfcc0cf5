#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/StateAnimator.h"
#include "framework/utility/Random.h"
#include "tables/Constant.h"

namespace Dusktide {

// Somebody out of sight with a long rifle. His sight glides from one of the player's zombies to the next, which leaves
// time to see it coming.
class RandomShoot final : public Component {
public:
    float Interval = 5; // seconds from one shot to the next
    Ref<Object> Slight; // the sight
    Ref<StateAnimator> SlightAnimator;

private:
    void OnUpdate() override {
        constexpr float speed = 5, closeEnough = 0.1f;
        const float dt = TimeSystem::DeltaTime();
        if (!Slight || dt <= 0) return;
        if (!IsAlive(m_Target)) m_Target = GetRandomTarget();
        if (!m_Target) return;
        m_UntilShot -= dt;

        Float3 at = Slight->WorldPosition();
        const Float3 target = Engine::Get<Translation>(m_Target).Value;
        FlyTo(at, target, speed * dt);
        Slight->SetWorldPosition(at);
        if (Distance(at.Xy(), target.Xy()) >= closeEnough) return;
        if (m_UntilShot > 0) {
            m_Target = {}; // it looks at another one meanwhile
            return;
        }
        World::Current().Append(m_Target, DamageEvent{.Damage = static_cast<float>(Constant::MaxDamage)});
        if (SlightAnimator) SlightAnimator->Play("Shoot");
        m_UntilShot = Interval;
    }

    static bool IsAlive(Entity unit) { return Has<Translation>(unit) && !Has<Dead>(unit); }
    static Entity GetRandomTarget() {
        std::vector<Entity> targets;
        World::Current().ForEachInOrder(With<UnitData, HPData, Buffer<DamageEvent>, Translation>, Without<Dead>,
                                        [&](Entity unit, const TeamId& team) {
                                            if (team.Value == Constant::PlayerZombieTeamId) targets.push_back(unit);
                                        });
        if (targets.empty()) return {};
        return targets[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(targets.size())))];
    }

    Entity m_Target;
    float m_UntilShot = 0;
};
REFLECT_DERIVED(RandomShoot, Component, Interval, Slight, SlightAnimator)

} // namespace Dusktide
