#pragma once

#include "tables/sprites/EffectDeployConfig.h"
#include "tables/sprites/SpriteSheetDatabase.h"

namespace Dusktide {

// Something that stands in a level: a car, a door, a wall. Scenes name it by its guid.
struct StaticUnitDataConfig {
    std::string Sprite; // of the battle atlas
    std::string StaticUnitGuid;
    std::string Name;
    int Hp = 0;
    std::string SpriteSheetAnimator;  // by name; empty: it doesn't move
    std::string BrokenStaticUnitGuid; // what is left of it; empty: nothing
    std::optional<EffectDeployConfig> EffectOnDestroy;
    Int2 Cells{1, 1};        // that it takes of a map; 0,0: one can walk past it
    bool BlocksView = false; // and shots
    float Light = 0;         // how far it lights the ground
    Color LightColor{1, 210.0f / 255, 122.0f / 255, 1};
    bool IsFlat = false; // only painted on the ground, around the middle of its cell
};
REFLECT(StaticUnitDataConfig, Sprite, StaticUnitGuid, Name, Hp, SpriteSheetAnimator, BrokenStaticUnitGuid,
        EffectOnDestroy, Cells, BlocksView, Light, LightColor, IsFlat)

struct StaticUnitDatabase {
    std::vector<StaticUnitDataConfig> CarUnitDataConfigs, DoorUnitDataConfigs, ItemUnitDataConfigs, WallUnitDataConfigs,
        TreeUnitDataConfigs;

    // The kinds as scenes name them, in the order in which their rows are numbered.
    using Folder = std::pair<std::string_view, const std::vector<StaticUnitDataConfig>*>;
    std::vector<Folder> GetFolderConfig() const {
        return {{"Car", &CarUnitDataConfigs},
                {"Door", &DoorUnitDataConfigs},
                {"Item", &ItemUnitDataConfigs},
                {"Wall", &WallUnitDataConfigs},
                {"Tree", &TreeUnitDataConfigs}};
    }
    const StaticUnitDataConfig* Find(std::string_view guid) const;
};
REFLECT(StaticUnitDatabase, CarUnitDataConfigs, DoorUnitDataConfigs, ItemUnitDataConfigs, WallUnitDataConfigs,
        TreeUnitDataConfigs)

} // namespace Dusktide
