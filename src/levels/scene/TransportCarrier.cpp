#include "battle/units/TransportCarrier.h"
#include "levels/CustomBehavior.h"
#include "tables/ComponentData.h"

namespace Dusktide {

// Beside a DeployVehicle: it has no motor and must be pushed.
class TransportCarrierAuthoring final : public Component, public ConvertsToEntity {
public:
    float Radius = 3;
    int MaxPushCount = 5;
    Ref<Dusktide::CustomBehavior> CustomBehavior; // the first point of its way

private:
    void Convert(Entity entity, World& world, const Conversion& conversion) override {
        const Entity point = CustomBehavior ? conversion.PrimaryEntity(&CustomBehavior->Owner()) : Entity();
        world.Add(entity, TransportCarrier{Radius, MaxPushCount, point});
    }
};
REFLECT_DERIVED(TransportCarrierAuthoring, Component, Radius, MaxPushCount, CustomBehavior)

// The same as the result of a goal.
struct TransportCarrierComponentData : ComponentDataBase<TransportCarrier> {
    std::string CustomBehavior; // the name of its object

    void Add(World& world, Entity entity) const override {
        const Object* object = FindInScene(CustomBehavior);
        const auto* behavior = object ? object->Get<Dusktide::CustomBehavior>() : nullptr;
        world.Add(entity, TransportCarrier{Value.Radius, Value.MaxPushCount, behavior ? behavior->Entity : Entity()});
    }
};
REFLECT_DERIVED(TransportCarrierComponentData, ComponentData, Value, CustomBehavior)

} // namespace Dusktide
