/*
 * Lets two crowds fight on a small map without any level, and lays pictures of it side by side in
 * one PNG. main sets up a hidden window, a world and the tables, then the map, then the units, and
 * steps everything at 30 frames a second. The order counts: the crowds need the map, and Stage
 * paints the ground from the grid that MapSystem holds.
 */
#include "battle/map/MapData.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitFactory.h"
#include "engine/app/Application.h"
#include "engine/app/Window.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/Ground.h"
#include "engine/draw/Picture.h"
#include "engine/draw/WorldLayers.h"
#include "game/BattleFrame.h"
#include "game/CenterControlComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"

#include <cstdio>
#include <cstdlib>

using namespace Dusktide;

namespace {

constexpr const char* Usage = R"(usage: street FILE.png [UNITS [FROM [TO [SHOTS]]]]
Two crowds meet in a street with a gate. Shows them in a row of pictures, taken between two seconds of the game.
)";

// A gate between two houses, and a car to go round.
constexpr const char* Street = R"(-8,-14
................
................
................
................
................
................
................
................
####........####
####........####
####........####
####........####
#######..#######
#######..#######
####........####
####...oo...####
####...oo...####
####........####
####........####
................
................
................
................
................
................
................
................
................)";

constexpr Int2 ShotPixels{432, 768};

// Paints each cell as a square of side 1 from its lower corner, light where one can walk. It runs
// once, when Stage is made, so later changes to the grid wouldn't show.
void DrawCells(Ground& ground) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    for (int y = 0; y < grid.Height; ++y) {
        for (int x = 0; x < grid.Width; ++x) {
            const Float2 at = grid.GetWorldPosition(x, y).Xy();
            const Float2 corners[] = {at, at + Float2{1, 0}, at + Float2{1, 1}, at + Float2{0, 1}};
            const bool isStreet = grid.GetGridObject(x, y).IsWalkable;
            const Color color = isStreet ? Color{0.24f, 0.29f, 0.33f, 1} : Color{0.13f, 0.14f, 0.2f, 1};
            ground.Fill(corners, {&color, 1});
        }
    }
}

// The fixed seed gives the same crowds each time. Even numbers become humans and odd ones zombies,
// so 5 units are 3 against 2. Zombies get the mirrored height, and both bands, 6.5 to 13.5 from
// the middle, lie in the open rows beyond the houses.
void SendCrowds(int units) {
    Random random(3);
    for (int i = 0; i < units; ++i) {
        const bool isZombie = i % 2;
        const Float2 from{random.Float(-7.5f, 7.5f), random.Float(6.5f, 13.5f)};
        const Float3 at{from.X, isZombie ? -from.Y : from.Y, 0};
        UnitFactory::SpawnUnitEntity(isZombie ? Constant::PlayerZombieTeamId : Constant::HumanTeamId,
                                     isZombie ? 10000 : random.Int(0, 3), at);
    }
}

// The drawing callback holds this, so a Stage must live as long as frames are drawn. That is why
// main closes the application inside the block that holds it.
struct Stage : Tracked {
    Ground Street;

    Stage() {
        Object& view = Object::Root().AddChild("Camera");
        view.Tag = "MainCamera";
        view.Add<Camera>().OrthographicSize = 14.2f;
        DrawCells(Street);
        WorldLayers::Add(*this, WorldLayer::Ground,
                         [this](const Camera& camera) { Street.Draw(camera.ViewProjection()); });
    }
};

void PutBeside(Picture& row, int place, const Picture& shot) {
    for (int y = 0; y < shot.Size.Y; ++y)
        for (int x = 0; x < shot.Size.X; ++x) row.At(place * (shot.Size.X + 8) + x, y) = shot.At(x, y);
}

} // namespace

int main(int count, char** arguments) {
    const auto number = [&](int place, int usual) { return count > place ? std::atoi(arguments[place]) : usual; };
    const int units = number(2, 100), from = number(3, 0) * 30, to = number(4, 24) * 30, shots = number(5, 6);
    if (count < 2 || units <= 0 || from < 0 || to < from || shots <= 0) return std::fputs(Usage, stderr), 2;

    const Window window(Window::Kind::Hidden, ShotPixels);
    Time::StartScriptClock();
    World battle(BattleFrame());
    battle.Seed(1);
    Application::UpdateWorld.Add(nullptr, [&](float deltaTime) { battle.Update(deltaTime); });
    ConfigComponent::LoadNow();
    CenterControlComponent::LoadResource();
    UserData::Instance().InitStatValue();
    UserData::Instance().IncrementalUpdateSkinData();
    const MapData map = MapData::Read(Street);
    MapSystem::SetGrid(map.Grid, map.WallGrid);
    QuadrantSystem::InitMapSetting();
    SendCrowds(units);

    // Eight pixels separate the shots, with none after the last: six shots make 6 * 440 - 8 = 2632
    // pixels. PutBeside uses the same step of 440.
    Picture row({shots * (ShotPixels.X + 8) - 8, ShotPixels.Y});
    {
        const Stage stage;
        // Shots are spread evenly from the first second, and the last second itself isn't reached:
        // by default from is 0 and to 720, so they fall on frames 0, 120 and so on up to 600. A
        // frame gives at most one shot.
        for (int frame = 0, taken = 0; taken < shots; ++frame) {
            Application::Frame(1 / 30.0f);
            if (frame >= from + (to - from) * taken / shots) PutBeside(row, taken++, Device::Read(ShotPixels));
        }
        Application::Close();
    }
    return SavePng(row, arguments[1]) ? 0 : 1;
}
