/*
 * Creates groups of units at random walkable points of a rectangle, equips them and reports them
 * to the level. Execute serves placed areas and endless waves alike: for each config it works out
 * a count, finds the places, has UnitFactory create the units, then adds rewards and draws
 * weapons. The script hears of the units last, when their total is known. OnStart runs this for
 * its own area and hands the result to the goals on the same object.
 */
#include "levels/scene/DeployUnitArea.h"

#include "battle/combat/WeaponSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "engine/core/Random.h"
#include "framework/debug/Log.h"
#include "levels/GoalComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/GameUtility.h"
#include "tables/units/WeaponDatabase.h"

#include <cmath>

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

constexpr double MostUnits = 1000; // of one kind at once; no level comes near it

int CountOf(const UnitDeployConfig& config, const std::optional<WaveGrowth>& growth) {
    // The number triples every five ranks: Number 4 at rank 5 with Extra 2 gives 3 * 4 + 2 = 14.
    // Fractions round up: 4 at rank 2 with Extra 1 is about 7.2 and becomes 8.
    const double count = growth ? std::ceil(std::pow(3.0, growth->Rank / 5.0) * config.Number + growth->Extra)
                                : static_cast<double>(config.Number);
    // Clamped while still a double, because converting one beyond the range of int is undefined.
    return static_cast<int>(std::clamp(count, 0.0, MostUnits));
}

Float3 FindPlace(Float2 center, Float2 size, Random& random) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const Float2 min = center - size / 2, max = center + size / 2;
    Float2 at;
    // After 1000 misses the last point is used although it isn't walkable, so the search ends on a
    // full map too and the caller still gets a place.
    for (int attempt = 0; attempt < 1000; ++attempt) {
        at = {random.Float(min.X, max.X), random.Float(min.Y, max.Y)};
        if (grid.GetGridObject(grid.GetXY(at)).IsWalkable) return {at.X, at.Y, 0};
    }
    Log::Error("该地区无法创建单位");
    return {at.X, at.Y, 0};
}

// Some weapons are rarer than others, and there are only so many of each. Whoever draws none keeps its own.
void HandOutWeapons(const std::vector<Entity>& units, const std::string& library, Random& random) {
    const auto& libraries = ConfigComponent::Get<WeaponDatabase>()->WeaponLibrary;
    const auto found = libraries.find(library);
    if (found == libraries.end()) return;
    // A copy, so that counting down Limit leaves the table as it is. The limits therefore hold for
    // one call, which is one config of a deployment.
    std::vector<WeaponDetail> weapons = found->second;
    int total = 0;
    for (const WeaponDetail& weapon : weapons) total += weapon.Weight;
    if (total <= 0) return;
    for (const Entity unit : units) {
        // A draw by weight: with weights 3 and 1, a draw of 2 drops below zero at the first
        // weapon, a draw of 3 at the second.
        int drawn = random.Int(0, total);
        for (WeaponDetail& weapon : weapons) {
            drawn -= weapon.Weight;
            if (drawn >= 0) continue;
            // Limit goes down even where Id is -1, an entry that gives nothing. A spent weapon
            // keeps its weight, so draws that hit it leave the unit as it was.
            if (weapon.Limit-- >= 1 && weapon.Id != -1) ArmUnit(unit, weapon.Id);
            break;
        }
    }
}

} // namespace

void ArmUnit(Entity unit, int weaponId) {
    // A unit without BoneData has no hand to put a weapon in, and then the pictorial book isn't
    // told either.
    const BoneData* bones = TryGet<BoneData>(unit);
    if (!bones) return;
    WeaponSystem::CreateWeapon(unit, weaponId, bones->LeftHandPos, WeaponSystem::Unlimited, false);
    if (GameUtility::IsPlayerEnemy(Get<TeamId>(unit).Value))
        Game::Goal->AddToPictorialBookParas({PictorialBookType::Weapon, weaponId});
}

void AddRewards(World& world, Entity unit, const std::vector<DestroyRewardData>& currencies,
                const std::vector<DestroyRewardItem>& items) {
    Buffer<DestroyRewardData> drops;
    for (const DestroyRewardData& drop : currencies) drops.Add(drop);
    if (!drops.Empty()) world.Add(unit, std::move(drops));
    Buffer<DestroyRewardItem> finds;
    for (const DestroyRewardItem& find : items) finds.Add(find);
    if (!finds.Empty()) world.Add(unit, std::move(finds));
}

void DeployUnitArea::OnStart() {
    const std::vector<Entity> units =
        Execute(Owner().WorldPosition(), Size, *this, {CustomBehavior.Get(), UnitLogicType});
    for (const AddToGoal* goal : Owner().GetAll<AddToGoal>())
        for (const Entity unit : units) goal->Invoke(unit);
}

std::vector<Entity> DeployUnitArea::Execute(Float3 center, Float2 size, const UnitDeployController& units,
                                            UnitScript script, std::optional<WaveGrowth> growth) {
    std::vector<Entity> all;
    if (!MapSystem::DataValid) return all; // the level has just ended
    World& world = World::Current();
    Random random(Random::Shared().Next());
    for (const UnitDeployConfig& config : units.UnitDeployConfigs) {
        std::vector<Float3> places(static_cast<size_t>(CountOf(config, growth)));
        for (Float3& place : places) place = FindPlace(center.Xy(), size, random);
        const std::vector<Entity> created =
            UnitFactory::SpawnUnitEntities(config.TeamId, config.Id, static_cast<int>(places.size()), places);
        for (const Entity unit : created) {
            AddRewards(world, unit, config.DestroyRewardDataList, config.DestroyRewardItemList);
        }
        HandOutWeapons(created, units.WeaponLibrary, random);
        if (GameUtility::IsPlayerEnemy(config.TeamId) && !created.empty()) Game::Goal->Meet(config.Id);
        all.insert(all.end(), created.begin(), created.end());
    }
    // Waits for all groups, since each unit's call carries the size of the whole deployment, not
    // of its own config.
    if (script.Behavior)
        for (const Entity unit : all)
            script.Behavior->DeployBehavior(world, unit, script.Logic, static_cast<int>(all.size()));
    return all;
}

} // namespace Dusktide
