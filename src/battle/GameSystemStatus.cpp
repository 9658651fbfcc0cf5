#include "battle/GameSystemStatus.h"

#include "engine/ecs/Frame.h"
#include "engine/ecs/World.h"

namespace Dusktide {

using namespace Engine;

// clang-format off
static const Frame Fight{
    Step<class AttackSystem>(),
    Step<class PathFollowSystem>(),
    Step<class SurroundSystem>(),
    Step<class MoveSystem>(),
    Step<class EvaluateSystem>(),
    Step<class DamageSystem>(),
    Step<class ActionSystem>(),
    Step<class AStartPathSystem>(),
    Step<class WeaponSystem>(),
    Step<class GunSystem>(),
    Step<class CollisionSystem>(),
    Step<class ForceSystem>(),
    Step<class BubbleSystem>(),
    Step<class PlanActionSystem>(),
};
// clang-format on

void SetGameSystemStatus(bool enable) { World::Current().Enable(Fight, enable); }

} // namespace Dusktide
