/*
 * Brings ammunition to shooters in two steps. The first system lists once per update who lacks
 * bullets, and each living medic with boxes left compares that list with its own position and
 * drops a box if somebody is near. The AmmoBox component on the dropped box hands over to the
 * second system, which gives AddAmmo to the guns of squad members around it.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/Landmine.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/AntiZombieSquad.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Leaves a box of ammunition where somebody's supply is no longer full.
struct LogisticsMedic {
    using Rare = void;
    float AmmoBoxRadius = 0; // how far it looks for such
    // Falls by one with each box; at 0 the medic drops no more.
    int AmmoBoxCount = 0;
};
REFLECT(LogisticsMedic, AmmoBoxRadius, AmmoBoxCount)

struct LogisticsMedicLogicVariable : UnitLogicVariable<LogisticsMedic> {};
REFLECT_DERIVED(LogisticsMedicLogicVariable, UnitLogicVariableBase, Value)

struct AmmoBox {
    float Radius = 0;
    int PerAmmoCount = 0; // bullets a second for each gun
};
REFLECT(AmmoBox, Radius, PerAmmoCount)

struct AmmoBoxLogicVariable : UnitLogicVariable<AmmoBox> {};
REFLECT_DERIVED(AmmoBoxLogicVariable, UnitLogicVariableBase, Value)

namespace {

// Gives the main weapon, or a default Entity for a unit without a weapon link.
Entity GunOf(Entity unit) {
    const LinkWeaponData* link = TryGet<LinkWeaponData>(unit);
    return link ? link->WeaponEntity : Entity();
}

} // namespace

class LogisticsMedicUnitSystem final : public System {
    void OnUpdate() override {
        // There are few of them, and medics would have to look at everybody around.
        struct Shooter {
            Engine::Entity Entity;
            Float3 At;
        };
        std::vector<Shooter> lacking;
        ForEachInOrder([&](Entity gun, const WeaponData& weapon, const TotalBullet& supply) {
            const Translation* at = TryGet<Translation>(weapon.Parent);
            // Comparing with GunOf leaves out a gun that isn't its owner's main weapon, so a
            // shooter is listed for that one alone. A supply of 29 out of 30 already counts as
            // lacking.
            if (at && supply.Count < supply.OriginalCount && GunOf(weapon.Parent) == gun && !Has<Dead>(weapon.Parent))
                lacking.push_back({weapon.Parent, at->Value});
        });
        ForEach(Without<Dead>, [&](Entity entity, LogisticsMedic& medic, const Translation& at) {
            const auto isNear = [&](const Shooter& other) {
                // A medic's own lack of bullets doesn't make it drop a box.
                return other.Entity != entity && Distance(other.At.Xy(), at.Value.Xy()) < medic.AmmoBoxRadius;
            };
            if (medic.AmmoBoxCount <= 0 || std::ranges::none_of(lacking, isNear)) return;
            --medic.AmmoBoxCount;
            const Entity box = SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::AmmoBox, .Position = at.Value});
            // A dropped box has fixed values, a radius of 6 and 10 bullets a second; the medic's
            // settings don't change them.
            Commands().Add(box, AmmoBox{6, 10});
        });
    }
};

class AmmoBoxLogicSystem final : public System {
    void OnUpdate() override {
        ForEach([](Entity entity, const AmmoBox& box, const Translation& at) {
            QuadrantSystem::VisitNear(at.Value, box.Radius, [&](const QuadrantData& near) {
                // The search may find the box itself, which would then count as its own visitor
                // and get LandmineBoom.
                if (near.Entity == entity) return;
                // A box that is a mine too goes off as soon as anybody comes for it.
                if (!Has<LandmineBoom>(entity)) Commands().Add(entity, LandmineBoom{});
                // A gun that already has AddAmmo is passed over, so boxes side by side don't add
                // up.
                const Entity gun = GunOf(near.Entity);
                if (Has<AntiZombieSquad>(near.Entity) && Has<TotalBullet>(gun) && !Has<AddAmmo>(gun))
                    Commands().Add(gun, AddAmmo{entity, 1, box.PerAmmoCount});
            });
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::LogisticsMedicUnitSystem)
SYSTEM(Dusktide::AmmoBoxLogicSystem)
