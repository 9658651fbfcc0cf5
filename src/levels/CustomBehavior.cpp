/*
 * Turns the points of a scene script into entities and sends units to them. Creation joins
 * neighbouring points both ways, and conversion writes each point's links together with the data
 * of its one behaviour type. Deploying then marks a unit so that it starts from this point. Code
 * that holds the point may do this directly; component data finds the point by the name of its
 * object.
 */
#include "levels/CustomBehavior.h"

#include "battle/ai/BehaviorSystem.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/utility/MD5.h"
#include "tables/ComponentData.h"
#include "tables/Game.h"

namespace Dusktide {
namespace {

// The key is a fixed prefix plus the digest of the text itself, so changing a text also changes
// the key it is looked up by. Without a localization component the text is returned as written.
std::string Localized(const std::string& line) {
    using namespace KorvaneFramework::Runtime;
    const auto* texts = Game::Localization;
    return texts ? texts->GetString("CustomBehavior" + Utility::MD5::Encrypt(line)) : line;
}

} // namespace

void CustomBehavior::OnCreate() {
    // Links are written in one direction and walked in both.
    if (NextBehavior && !NextBehavior->LastBehavior) NextBehavior->LastBehavior = this;
    Owner().GetOrAdd<ConversionMarker>().Mode = ConversionMode::ConvertAndKeep;
}

void CustomBehavior::Convert(Engine::Entity entity, World& world, const Conversion& conversion) {
    Entity = entity;
    BehaviorLinks links{};
    // A missing neighbour leaves its entity and point at their defaults, which is how the two ends
    // of a script look.
    if (NextBehavior) {
        links.NextBehavior = conversion.PrimaryEntity(&NextBehavior->Owner());
        links.NextPoint = NextBehavior->Owner().WorldPosition().Xy();
    }
    if (LastBehavior) {
        links.LastBehavior = conversion.PrimaryEntity(&LastBehavior->Owner());
        links.LastPoint = LastBehavior->Owner().WorldPosition().Xy();
    }
    world.Add(entity, BehaviorTypeData{BehaviorType});
    switch (BehaviorType) {
    case Dusktide::BehaviorType::Idle:
        return world.Add(entity, IdleBehaviorData{links, Time});
    case Dusktide::BehaviorType::Chat:
        return world.Add(entity, ChatBehaviorData{links, FixedText::Of(Localized(Content))});
    case Dusktide::BehaviorType::ForceTranslation:
        return world.Add(entity, ForceTranslationBehaviorData{links});
    case Dusktide::BehaviorType::Exit:
        return world.Add(entity, ExitBehaviorData{links});
    }
}

void CustomBehavior::DeployBehavior(World& world, const Conversion& conversion, Engine::Entity unit,
                                    UnitLogicType logic) {
    // A unit may be converted before its point. The entity is then fetched here, because the
    // overload below copies it into the unit's data.
    if (!Entity) Entity = conversion.PrimaryEntity(&Owner());
    DeployBehavior(world, unit, logic);
}

void CustomBehavior::DeployBehavior(World& world, Engine::Entity unit, UnitLogicType logic, int crowd) const {
    if (logic == UnitLogicType::Stand) {
        if (auto* idle = world.Edit<IdleEvaluate>(unit)) idle->IsJustStand = true;
    } else if (logic == UnitLogicType::Patrol || logic == UnitLogicType::Follow) {
        constexpr float perRoot = 0.4f, farthest = 3;
        const Float2 at = Owner().WorldPosition().Xy();
        // The spread grows with the root of the crowd: 4 units give 0.8, 25 give 2, and from 57 on
        // it stays at 3.
        const float spread = std::min(perRoot * std::sqrt(static_cast<float>(crowd)), farthest);
        world.Add(unit, BehaviorEvaluate{0, Entity, at, BehaviorType, logic == UnitLogicType::Patrol, false, spread});
    }
}

// Sends an entity on a script of the scene: a goal's result may do so for its targets.
struct DeployBehaviorEvaluateComponentData : ComponentData {
    std::string CustomBehavior; // the name of its object
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::Follow;

    void Add(World& world, Entity entity) const override {
        const Object* object = FindInScene(CustomBehavior);
        const auto* behavior = object ? object->Get<Dusktide::CustomBehavior>() : nullptr;
        // A name that finds no object, or one without a behaviour, leaves the entity as it was.
        if (behavior) behavior->DeployBehavior(world, entity, UnitLogicType);
    }
    void Remove(World&, Entity) const override {}
};
REFLECT_DERIVED(DeployBehaviorEvaluateComponentData, ComponentData, CustomBehavior, UnitLogicType)

} // namespace Dusktide
