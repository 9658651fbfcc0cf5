/*
 * Builds the visible level from the letters of its map. ThingsOf turns letters into things with a
 * corner and a size. OnCreate paints the ground first, then lays flat things and lights on it, and
 * makes an entity for each standing thing, whose cells Block closes for path finding. Both random
 * generators have fixed seeds, so a map looks the same in every game.
 */
#include "levels/scene/Scenery.h"

#include "battle/map/Map.h"
#include "battle/map/MapSystem.h"
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldLayers.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "levels/scene/DeployStaticUnit.h"
#include "levels/scene/GroundPainter.h"
#include "tables/ConfigComponent.h"
#include "tables/units/StaticUnitDatabase.h"

#include <set>

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

// A thing found on the map; Corner is its lower left cell, and the other cells lie to the right of
// it and above.
struct Standing {
    const StaticUnitDataConfig* Thing;
    Int2 Corner, Size; // in cells
};

// A size of 0 still takes one cell here, so the thing has a place to stand. Block reads the raw
// Cells instead and leaves such a thing passable.
Int2 SizeOf(const StaticUnitDataConfig& thing) { return {std::max(thing.Cells.X, 1), std::max(thing.Cells.Y, 1)}; }

// Reads the letters from the lower left to the right and up: each begins a thing, unless one covers it already.
std::vector<Standing> ThingsOf(const MapData& map) {
    const auto& table = *ConfigComponent::Get<StaticUnitDatabase>();
    std::vector<Standing> standing;
    std::set<std::pair<int, int>> covered;
    Random random(7); // the same look every time
    // Marks cells while it checks them, column by column. If a 2 × 2 thing at 3, 5 fails at 4, 5,
    // then 3, 5 and 3, 6 stay covered and begin nothing more.
    const auto cover = [&](const Standing& thing, char sign) {
        for (int x = thing.Corner.X; x < thing.Corner.X + thing.Size.X; ++x)
            for (int y = thing.Corner.Y; y < thing.Corner.Y + thing.Size.Y; ++y) {
                if (map.SignAt({x, y}) != sign) return false;
                covered.insert({x, y});
            }
        return true;
    };
    for (int y = 0; y < map.Grid.Height; ++y)
        for (int x = 0; x < map.Grid.Width; ++x) {
            const char sign = map.SignAt({x, y});
            const auto names = map.Things.find(sign);
            if (names == map.Things.end() || covered.contains({x, y})) continue;
            // Each letter that begins a thing takes one number, even if the thing then fails. A
            // letter added near the bottom of a map can thus change the choices for those after
            // it.
            const int choice = random.Int(0, static_cast<int>(names->second.size()));
            const std::string& name = names->second[static_cast<size_t>(choice)];
            const StaticUnitDataConfig* thing = table.Find(name);
            if (!thing)
                Log::Error("A map has a \"{0}\", which doesn't exist", name);
            else if (const Standing found{thing, {x, y}, SizeOf(*thing)}; cover(found, sign))
                standing.push_back(found);
            else
                Log::Error("A map draws a \"{0}\" smaller than its {1} × {2} cells", name, found.Size.X, found.Size.Y);
        }
    return standing;
}

// Closes the thing's cells to walkers, and to views as well if it blocks them.
void Block(const Standing& thing) {
    if (thing.Thing->Cells.X <= 0) return;
    for (int x = thing.Corner.X; x < thing.Corner.X + thing.Size.X; ++x)
        for (int y = thing.Corner.Y; y < thing.Corner.Y + thing.Size.Y; ++y) {
            MapSystem::PathFindingGrid.SetGridObject(x, y, {false, Constant::BlockCost});
            if (thing.Thing->BlocksView) MapSystem::WallGrid.SetGridObject(x, y, {false, 0});
        }
}

} // namespace

// The night closes in on the screen's edges, below everybody who stands there. The corners are at 1, 1.
void Scenery::DarkenEdges() {
    // A ring of 32 quads, from 0.7 to 1.5 around the middle. The corners of the screen are about
    // 1.41 away, so the ring reaches past them; the darkness there is about 0.58, and about 0.24
    // at the middle of an edge.
    constexpr int pieces = 32;
    constexpr float clear = 0.7f, outside = 1.5f;
    // Both have the same hue and differ only in alpha, so the fade brings in no other colour.
    constexpr Color night{0.055f, 0.063f, 0.19f, 0}, dark{night.X, night.Y, night.Z, 0.65f};
    const auto around = [](int piece) {
        const float angle = 2 * Pi * static_cast<float>(piece) / pieces;
        return Float2{std::cos(angle), std::sin(angle)};
    };
    for (int piece = 0; piece < pieces; ++piece) {
        const Float2 from = around(piece), to = around(piece + 1);
        const Float2 corners[] = {from * clear, from * outside, to * outside, to * clear};
        const Color colors[] = {night, dark, dark, night};
        m_Edges.Fill(corners, colors);
    }
}

void Scenery::OnCreate() {
    const Map* map = Get<Map>();
    if (!map || !map->MapData) return;
    GroundPainter painter(*map->MapData, m_Ground);
    painter.Paint();
    // The ground moves with the camera; the edges are drawn without its matrix and stay fixed to
    // the screen.
    WorldLayers::Add(*this, WorldLayer::Ground, [this](const Camera& camera) {
        m_Ground.Draw(camera.ViewProjection());
        m_Edges.Draw({});
    });
    DarkenEdges();

    World& world = World::Current();
    Random random(11);
    for (const Standing& thing : ThingsOf(*map->MapData)) {
        if (thing.Thing->IsFlat) {
            if (map->MapData->GroundAt(thing.Corner) == '~') // what lies on the water doesn't bridge it
                MapSystem::PathFindingGrid.SetGridObject(thing.Corner.X, thing.Corner.Y, {false, Constant::BlockCost});
            const Float2 middle = map->MapData->Grid.GetCenter(thing.Corner);
            // A flat thing with light is only a glow on the ground: its sprite isn't placed.
            if (thing.Thing->Light > 0)
                painter.AddLight(middle, thing.Thing->Light, thing.Thing->LightColor);
            else
                painter.Place(thing.Thing->Sprite.c_str(), middle);
            continue;
        }
        Block(thing);
        // Wider things are never mirrored and, as the size is tested first, take no number from
        // the generator.
        const bool isMirrored = thing.Size.X == 1 && random.Coin();
        // Half the width leads to the middle of the thing: 1.5 for one that is three cells wide.
        const Float2 foot = MapSystem::PathFindingGrid.GetWorldPosition(thing.Corner.X, thing.Corner.Y).Xy() +
                            Float2{static_cast<float>(thing.Size.X) / 2, 0.1f};
        // Depth follows from the height of the foot, as for the other things, so that what stands
        // lower and what stands higher are sorted by where they touch the ground.
        const Entity entity =
            world.Create(Translation{{foot.X, foot.Y, foot.Y * Constant::YRatio}}, Rotation{},
                         Scale{{isMirrored ? -ThingScale : ThingScale, ThingScale, 1}}, LocalToWorld{});
        AddStaticUnit(world, entity, *thing.Thing);
        if (thing.Thing->Light > 0) painter.AddLight(foot, thing.Thing->Light, thing.Thing->LightColor);
    }
}

} // namespace Dusktide
