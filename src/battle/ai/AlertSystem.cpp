/*
 * Watches the shared AlertStatus and, once it reaches 2 while some living human attacks, lets a
 * random attacker call a police car to a random PoliceCarPoint. When the car has loaded, it is
 * turned into an entity whose passengers are marked to leave, which ActionSystem then sees to.
 * ResetAlert sets the value and allows a new call.
 */
#include "battle/ai/AlertSystem.h"

#include "battle/ai/Action.h"
#include "battle/ai/ActionSystem.h"
#include "battle/combat/Dead.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/map/Map.h"
#include "battle/units/UnitData.h"
#include "engine/assets/Assets.h"
#include "engine/ecs/Conversion.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

void AlertSystem::OnUpdate() {
    if (AlertStatus.Value < 2 || AlertStatus.IsExecuteLevel2Action) return;
    const std::vector<Entity> attackers = World().Entities(With<HumanData, AttackAction>, Without<Dead>);
    if (attackers.empty()) return;
    // Set before the map is looked at, so a level without a usable point isn't tried again in
    // every frame.
    AlertStatus.IsExecuteLevel2Action = true;

    const Entity caller = attackers[Generator().Int(0, static_cast<int>(attackers.size()))];
    const Map* map = FindInScene<Map>();
    if (!map || map->PoliceCarPoint.empty()) return;
    const auto point = map->PoliceCarPoint[Generator().Int(0, static_cast<int>(map->PoliceCarPoint.size()))];
    if (!point) return;
    SendPoliceCar(*point);
    BubbleSystem::CreateBubble({caller, Emoji::callingSecurity, 3});
}

// The point goes with its level, and the car with the point.
void AlertSystem::SendPoliceCar(Object& point) {
    const AssetHandle car = Assets::Instantiate("Vehicle/PoliceCar.prefab", point);
    car.OnComplete(&point, [at = Ref(&point)](const AssetHandle& loaded) {
        Object* object = loaded.Instance();
        if (!object) return;
        Engine::World& world = World::Current();
        const Float3 position = at->WorldPosition();
        const Entity model = Conversion::ToTemplate(world, *object);
        // The template serves for a single clone. It and the loaded object are both destroyed, and
        // the car lives on as an entity.
        const Entity vehicle = world.Clone(model);
        world.Destroy(model);
        object->Destroy();
        world.Set(vehicle, Translation{position});
        if (auto* passengers = world.Edit<Buffer<Passenger>>(vehicle))
            for (Passenger& passenger : *passengers) passenger.Deploy = true;
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::AlertSystem)
