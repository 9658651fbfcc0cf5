/*
 * Gives a vehicle's entity its EightDir, made from five pictures that are looked up by guid.
 * BakeStaticUnitData must have run before, or no guid is found. All five are looked up before the
 * check, so each missing one is logged.
 */
#include "battle/render/EightDirAuthoring.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "framework/debug/Log.h"

namespace Dusktide {

using KorvaneFramework::Log;

namespace {

const SpriteUvScaleData* FindCar(const std::string& guid) {
    const auto car = ReadOnlySpriteData::StaticUnitGuidDic.find(guid);
    if (car != ReadOnlySpriteData::StaticUnitGuidDic.end())
        return &ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap[static_cast<size_t>(car->second)];
    Log::Error("There is no car {0}; the vehicle keeps its one picture", guid);
    return nullptr;
}

} // namespace

void EightDirAuthoring::Convert(Entity entity, Engine::World& world, const Engine::Conversion&) {
    const auto *down = FindCar(DownGuid), *up = FindCar(UpGuid), *left = FindCar(LeftGuid),
               *leftDown = FindCar(LeftDownGuid), *rightUp = FindCar(RightUpGuid);
    if (!down || !up || !left || !leftDown || !rightUp) return;
    // This picture faces right, so a width of 2 becomes -2; mirroring the whole vehicle then turns
    // it back.
    SpriteUvScaleData leftUp = *rightUp;
    leftUp.QuadScale.X = -leftUp.QuadScale.X;
    // Vehicles that drive to the right are mirrored as a whole.
    world.Add(entity, EightDir{*down, *up, *left, *left, *leftDown, *leftDown, leftUp, leftUp});
}

} // namespace Dusktide
