#include "levels/scene/Scenery.h"

#include "battle/world/Map.h"
#include "battle/world/MapSystem.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldLayers.h"
#include "engine/ecs/Transform.h"
#include "levels/scene/DeployStaticUnit.h"
#include "levels/scene/GroundPainter.h"
#include "shell/config/ConfigComponent.h"
#include "shell/config/StaticUnitDatabase.h"

#include <set>

namespace Dusktide {
namespace {

void Block(Int2 from, Int2 size, bool isHigh) {
    for (int x = from.X; x < from.X + size.X; ++x)
        for (int y = from.Y; y < from.Y + size.Y; ++y) {
            MapSystem::PathFindingGrid.SetGridObject(x, y, {false, Constant::BlockCost});
            if (isHigh) MapSystem::WallGrid.SetGridObject(x, y, {false, 0});
        }
}

void Stand(const StaticUnitDataConfig& thing, Float2 foot, bool isMirrored) {
    World& world = World::Current();
    const Entity entity = world.Create(Translation{{foot.X, foot.Y, foot.Y * Constant::YRatio}}, Rotation{},
                                       Scale{{isMirrored ? -1.0f : 1.0f, 1, 1}}, LocalToWorld{});
    AddStaticUnit(world, entity, thing);
}

} // namespace

void Scenery::OnCreate() {
    const Map* map = Get<Map>();
    if (!map || !map->MapData) return;
    const MapData& drawn = *map->MapData;
    GroundPainter painter(drawn, m_Ground);
    painter.Paint();

    const auto& things = *ConfigComponent::Get<StaticUnitDatabase>();
    std::set<std::pair<int, int>> taken; // by things larger than a cell
    Random random(7);
    for (int y = 0; y < drawn.Grid.Height; ++y)
        for (int x = 0; x < drawn.Grid.Width; ++x) {
            const char sign = drawn.SignAt({x, y});
            const auto names = drawn.Things.find(sign);
            if (names == drawn.Things.end() || taken.contains({x, y})) continue;
            const std::string& name =
                names->second[static_cast<size_t>(random.Int(0, static_cast<int>(names->second.size())))];
            const StaticUnitDataConfig* thing = things.Find(name);
            if (!thing) {
                EngineLog::Error("The map of " + Owner().Path() + " has a \"" + name + "\", which doesn't exist");
                continue;
            }
            if (thing->IsFlat) {
                painter.Place(thing->Sprite.c_str(), drawn.Grid.GetCenter({x, y}));
                continue;
            }
            const Int2 size{std::max(thing->Cells.X, 1), std::max(thing->Cells.Y, 1)};
            for (int dx = 0; dx < size.X; ++dx)
                for (int dy = 0; dy < size.Y; ++dy) {
                    if (drawn.SignAt({x + dx, y + dy}) != sign)
                        EngineLog::Warning("\"" + name + "\" takes " + std::to_string(size.X) + " × " +
                                           std::to_string(size.Y) + " cells, but less is drawn at " +
                                           std::to_string(x) + "," + std::to_string(y));
                    taken.insert({x + dx, y + dy});
                }
            if (thing->Cells.X > 0) Block({x, y}, size, thing->BlocksView);
            const Float2 foot = drawn.Grid.GetWorldPosition(x, y).Xy() + Float2{static_cast<float>(size.X) / 2, 0.1f};
            Stand(*thing, foot, size.X == 1 && random.Coin());
            if (thing->Light > 0) painter.AddLight(foot, thing->Light);
        }
    WorldLayers::Add(*this, WorldLayer::Ground,
                     [this](const Camera& camera) { m_Ground.Draw(camera.ViewProjection()); });
}

} // namespace Dusktide
