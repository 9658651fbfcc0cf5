/*
 * Turns things from StaticUnitDatabase into entities with a picture, a box and hit points.
 * DeployStaticUnit::Convert runs first for plain things and doors alike, then calls HandleConvert,
 * where a door moves its entity to the place of attack. Houses and cars use AddStaticUnit
 * directly. A door's cells come from ReleasePos or from the path finding grid, and both
 * JoinBuilding and WayThrough rely on them.
 */
#include "levels/scene/DeployStaticUnit.h"

#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/EffectOnDestroyData.h"
#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/StaticUnit.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "tables/ConfigComponent.h"
#include "tables/units/StaticUnitDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

void AddStaticUnit(World& world, Entity entity, const StaticUnitDataConfig& thing) {
    const auto id = [](const std::string& guid) {
        const auto found = ReadOnlySpriteData::StaticUnitGuidDic.find(guid);
        return found == ReadOnlySpriteData::StaticUnitGuidDic.end() ? -1 : found->second;
    };
    SpriteUv picture =
        ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap.at(static_cast<size_t>(id(thing.StaticUnitGuid)));
    const Scale* scale = world.TryGet<Scale>(entity);
    // A negative X scale means that the designer has flipped the thing; its effect on destruction
    // then has to change sides too.
    const bool isMirrored = scale && scale->Value.X < 0;
    if (!scale) world.Add(entity, Scale{Constant::Float3One});
    world.Add(entity, StaticUnit{});
    world.Add(entity, HPData{Value(static_cast<float>(thing.Hp))});
    world.Add(entity, picture);
    world.Add(entity, SpriteMatrix{});
    world.Add(entity, SpriteColor{});
    world.Add(entity, SpriteTransform{});

    // Only the lowest unit of a tall picture can be hit: one of 3 by 4 gets a box of 3 by 1,
    // standing on its foot. What rises above it is just drawn.
    const Float2 box{picture.QuadScale.X, std::min(picture.QuadScale.Y, 1.0f)};
    world.Add(entity, BoundsData{BoundsType::Box, 0, box, {0.5f, 0}});
    SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(
        world, entity, ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator(thing.SpriteSheetAnimator));
    if (const auto& effect = thing.EffectOnDestroy; effect && effect->GetParticleId() != NoParticle)
        world.Add(entity, EffectOnDestroyData{effect->ParticleType, effect->GetParticleId(),
                                              isMirrored ? -effect->PosOffset : effect->PosOffset});
    // Without a known broken picture there is no BrokenData.
    if (const int broken = id(thing.BrokenStaticUnitGuid); broken != -1) world.Add(entity, BrokenData{broken});
}

void DeployStaticUnit::Convert(Entity entity, World& world, const Conversion&) {
    const StaticUnitDataConfig* thing = ConfigComponent::Get<StaticUnitDatabase>()->Find(AssetGuid);
    if (!thing) return Log::Error("There is no thing \"{0}\" for {1}", AssetGuid, Owner().Path());
    AddStaticUnit(world, entity, *thing);
    PutInDepth(world, entity, ZOffset);
    world.Add(entity, Dusktide::TeamId{TeamId});
    // Needs the BoundsData from AddStaticUnit. Bounds left at zero keep the box of the picture.
    if (Bounds != Float2()) world.Edit<BoundsData>(entity)->Size = Bounds;
    // The buffer is what lets damage reach it, so only targets of goals get one here.
    if (InvokeAddToGoal(entity)) world.Add(entity, Buffer<DamageEvent>());
    // Comes last, as a door edits the position, box and effect that were added above.
    HandleConvert(entity, world, *thing);
}

void DeployStaticUnit::HandleConvert(Entity, World&, const StaticUnitDataConfig&) {}

// The entity stands where it is attacked; its picture stays where it was placed.
void DeployDoor::HandleConvert(Entity entity, World& world, const StaticUnitDataConfig&) {
    // Done after PutInDepth, so the depth was reckoned from the door and not from its attackers.
    // With the usual offset a door at Y 5 has its entity at 4.4 and its picture 0.6 above that.
    world.Edit<Translation>(entity)->Value += AttackPosOffSet;
    world.Edit<SpriteTransform>(entity)->OriginalPosOffset = -AttackPosOffSet;
    auto* bounds = world.Edit<BoundsData>(entity);
    // The box now lies around the place of attack instead of standing on the foot.
    bounds->Pivot = {0.5f, 0.5f};
    bounds->Through = WayThrough();
    world.Add(entity, Buffer<DamageEvent>());
    // Shifted back like the picture, so that the effect still appears at the door.
    if (auto* effect = world.Edit<EffectOnDestroyData>(entity)) effect->PositionOffset -= AttackPosOffSet;
    // A barricade has no house to join it, so it joins with an empty one and still gets its cells.
    if (!world.Has<DoorData>(entity)) JoinBuilding(world, entity, {});
}

void DeployDoor::JoinBuilding(World& world, Entity door, Entity building) const {
    world.Add(door, DoorData{building, AttackPos()});
    Buffer<ReleasePosBuffer> cells;
    for (const Int2 cell : Cells()) cells.Add({cell});
    world.Add(door, std::move(cells));
}

// The back lies as far beyond the cells as the front lies before them.
Float2 DeployDoor::WayThrough() const {
    const std::vector<Int2> cells = Cells();
    // Also keeps the division below from meeting a zero.
    if (cells.empty()) return {};
    Float2 way;
    for (const Int2 cell : cells) way += MapSystem::PathFindingGrid.GetCenter(cell) - AttackPos().Xy();
    // Twice the average way to the cells. From an attack place at (5, 4.4) to centres at (4.5,
    // 5.5) and (5.5, 5.5) the average is (0, 1.1), which makes (0, 2.2).
    way = way * (2 / static_cast<float>(cells.size()));
    // Only the longer axis is kept, so the way never runs aslant; equal lengths go to Y.
    return std::abs(way.X) > std::abs(way.Y) ? Float2{way.X, 0} : Float2{0, way.Y};
}

std::vector<Int2> DeployDoor::Cells() const {
    if (!ReleasePos.empty()) return ReleasePos;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const StaticUnitDataConfig* thing = ConfigComponent::Get<StaticUnitDatabase>()->Find(AssetGuid);
    // Bounds come first, then the picture's width, and 1 if the thing is not in the table.
    const float width = Bounds.X > 0 ? Bounds.X : thing ? ReadOnlySpriteData::Find(thing->Sprite).QuadScale.X : 1;
    const Float2 foot = Owner().WorldPosition().Xy();
    const Int2 from = grid.GetXY(foot - Float2{width / 2, 0}), to = grid.GetXY(foot + Float2{width / 2, 0});
    std::vector<Int2> cells;
    for (int x = from.X; x <= to.X; ++x)
        for (int y = from.Y; y <= from.Y + 1; ++y) {
            const GridNode node = grid.GetGridObject(x, y);
            // A door's cell is closed yet costs less than BlockCost, which tells it from a wall.
            // Once it is walkable it no longer counts, so the cells must be gathered while the
            // door is shut.
            if (!node.IsWalkable && node.Cost > 0 && node.Cost < Constant::BlockCost) cells.push_back({x, y});
        }
    return cells;
}

} // namespace Dusktide
